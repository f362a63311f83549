/**
 * Turns with the creation agent: a message and its reply. A turn has an id. If the app sends the same id again, over
 * the socket or the stream, it joins the running turn or gets the same reply. A turn goes on while nobody listens, and
 * its reply is stored once it is complete.
 */
import { setTimeout as wait } from 'node:timers/promises'
import type { ChatExtension, QuotedSongPayload } from '@/utils/chat/types'
import type { ChatAttachment } from '@/utils/chatAttachment'
import { answerTurn } from '../agent'
import { replyText, speak } from '../agent/speak'
import type { AgentReply, Senses } from '../agent/types'
import { readyVoices } from '../areas/userVoices'
import { areaState } from '../areaState'
import type { Fields } from '../fields'
import { guarded } from '../guard'
import type { Local } from '../local'
import { takeRule } from '../rules'
import type { User } from '../world/types'
import { continueDraft, sourcesOf, takeReference, tellReceipt } from './continuation'
import { startMelody } from './melodies'
import { sensesOf } from './senses'
import { addMessage, nameSession, openSession, type Session, type StoredMessage } from './sessions'

export interface TurnListener {
  onPiece(text: string): void
  /** Also called after a failure: see `hasFailed` of the turn. */
  onEnd(): void
}

export interface Turn {
  id: string
  session: Session
  /** The reply so far. */
  said: string
  isOver: boolean
  isCancelled: boolean
  /** Set after an error. If the app then sends the same id again, it starts a new attempt. */
  hasFailed: boolean
  listeners: Set<TurnListener>
  /** The conversation's source before this turn changed it. */
  earlierSource?: Session['source']
}

const turns = areaState(() => new Map<string, Turn>())

const keyOf = (session: Session, chatId: string) => `${session.id} ${chatId}`

/** Finds a running or failed turn, or rebuilds an earlier one from its stored reply. */
export function findTurn(local: Local, session: Session, chatId: string): Turn | undefined {
  const known = turns(local).get(keyOf(session, chatId))
  if (known) return known
  const reply = session.messages.find(
    ({ role, requestId }) => role === 'assistant' && requestId === chatId,
  )
  return reply && { ...newTurn(session, chatId), said: reply.content, isOver: true }
}

const newTurn = (session: Session, id: string): Turn => ({
  id,
  session,
  said: '',
  isOver: false,
  isCancelled: false,
  hasFailed: false,
  listeners: new Set(),
})

/** Starts or joins a turn, for the socket and the stream alike. */
export function takeTurn(local: Local, user: User, request: Fields): Turn {
  const session = openSession(local, user, request.text('session_id'))
  const chatId = request.text('chat_id')
  const known = findTurn(local, session, chatId)
  if (known && !known.hasFailed) return known
  const turn = newTurn(session, chatId)
  turns(local).set(keyOf(session, chatId), turn)

  const asked = session.messages.find(({ requestId }) => requestId === chatId)
  const question =
    asked ??
    addMessage(local, session, {
      role: 'user',
      content: request.text('message'),
      requestId: chatId,
      ext: request.has('ext') ? (request.raw('ext') as ChatExtension) : undefined,
      attachments: attachmentsIn(request),
      quotedSong: request.has('referenced_song')
        ? (request.raw('referenced_song') as Record<string, unknown>)
        : undefined,
    })
  nameSession(session, question.content)
  guarded(
    local,
    'A turn with the agent',
    () => run(local, turn, question, request.text('cover_type')),
    () => fail(local, turn),
  )
  return turn
}

const lists = {
  image_url: 'image',
  audio_url: 'audio',
  video_url: 'video',
  doc_url: 'file',
  link_url: 'link',
} as const

function attachmentsIn(request: Fields): ChatAttachment[] {
  return Object.entries(lists).flatMap(([list, type]) =>
    request.list(list).map((url) => ({ url: String(url), type, name: nameIn(String(url)) })),
  )
}

function nameIn(url: string): string {
  const name = url.split(/[?#]/)[0]!.split('/').at(-1)!
  try {
    return decodeURIComponent(name)
  } catch {
    return name
  }
}

/** Turns of a conversation run one after the other, so that each sees the changes of the last. */
async function run(
  local: Local,
  turn: Turn,
  question: StoredMessage,
  coverType: string,
): Promise<void> {
  const { session } = turn
  const before = [...turns(local).values()].filter(
    (other) => other !== turn && other.session === session && !other.isOver,
  )
  await Promise.all(before.map(ended))
  if (turn.isCancelled) return
  tellReceipt(session, turn.id, 'running')
  const number = session.messages.filter(({ role }) => role === 'user').length
  if (takeRule(local, 'JOB', `/${session.id}/turn/${number}`)) throw new Error('by a rule')
  const senses = await sensesOf(local, session.userId, question.attachments)
  if (turn.isCancelled) return
  turn.earlierSource = session.source
  const reply = replyTo(local, session, question, { coverType, senses })
  for (const { text, pauseMs } of speak(reply.text)) {
    if (local.pace > 0) await wait(pauseMs * local.pace)
    if (turn.isCancelled) return
    turn.said += text
    for (const listener of turn.listeners) listener.onPiece(text)
  }
  session.memory = reply.memory
  addMessage(local, session, { role: 'assistant', content: reply.text, requestId: turn.id })
  tellReceipt(session, turn.id, 'completed')
  end(local, turn)
}

function replyTo(
  local: Local,
  session: Session,
  { content, ext, attachments, quotedSong, requestId }: StoredMessage,
  { coverType, senses }: { coverType: string; senses: Senses },
): AgentReply {
  const hint = ext?.payload?.continuation as { expected_flow_version?: number } | undefined
  const isContinued = hint?.expected_flow_version === 1
  if (isContinued) takeReference(local, session, { attachments, quotedSong }, coverType)
  const reply = answerTurn(session.memory, {
    ...senses,
    text: content,
    voices: readyVoices(local, local.world.users.get(session.userId)!),
    ext,
    attachments,
    quotedSong: quotedSong && completed(local, session, quotedSong),
    coverType: coverType || undefined,
    sources: isContinued ? sourcesOf(local, session) : undefined,
  })
  if (reply.melody) startMelody(local, session, reply.melody)
  if (!isContinued || !reply.draft) return reply
  const draft = { ...continueDraft(session, reply.draft, requestId), tpl: 'lyrics_viewer' as const }
  const { prose, questions, memory } = reply
  return {
    ...reply,
    memory: { ...memory, draft },
    card: draft,
    draft,
    text: replyText({ prose, card: draft, questions }),
  }
}

/** Completes the record of a quoted song. Its lyrics are only added if the user may see them. */
function completed(
  local: Local,
  { userId }: Session,
  quoted: QuotedSongPayload,
): QuotedSongPayload {
  const song = local.world.songs.get(Number(quoted.songId))
  if (!song || song.deletedAt || (!song.isPublic && song.userId !== userId)) return quoted
  return {
    ...quoted,
    title: quoted.title || song.title,
    lyrics: quoted.lyrics || song.lyrics,
    styles: quoted.styles || song.styleText,
  }
}

function end(local: Local, turn: Turn): void {
  turn.isOver = true
  turns(local).delete(keyOf(turn.session, turn.id))
  for (const listener of turn.listeners) listener.onEnd()
  turn.listeners.clear()
}

/** Ends a turn as failed, but keeps it for phones that ask for it later. */
function fail(local: Local, turn: Turn): void {
  turn.hasFailed = true
  turn.said = ''
  tellReceipt(turn.session, turn.id, 'failed')
  end(local, turn)
  turns(local).set(keyOf(turn.session, turn.id), turn)
}

function ended(turn: Turn): Promise<void> {
  return new Promise((resolve) => {
    if (turn.isOver) resolve()
    else turn.listeners.add({ onPiece: () => {}, onEnd: resolve })
  })
}

/** Stops a running turn. Removes its question, and brings back the draft and the source from before it. */
export function cancelTurn(local: Local, turn: Turn): void {
  if (turn.isOver) return
  turn.isCancelled = true
  const { messages } = turn.session
  const at = messages.findIndex(({ requestId }) => requestId === turn.id)
  if (at >= 0) messages.splice(at, 1)
  if (turn.earlierSource) {
    turn.session.source = { ...turn.earlierSource, revision: turn.session.source.revision }
  }
  tellReceipt(turn.session, turn.id, 'failed')
  end(local, turn)
}
