/** The demo account's conversations at the start, each about one of its songs. */
import type { ChatExtension, CreationPlan, LyricsDraft } from '@/utils/chat/types'
import { answerTurn } from '../agent'
import { replyText } from '../agent/speak'
import { areaState } from '../areaState'
import type { Local } from '../local'
import { demoAccount } from '../seed/people'
import type { Song, User } from '../world/types'
import { personNamed } from '../world/world'
import { addMessage, nameSession, openSession, type Session } from './sessions'
import { keepTask, tellTask } from './tasks'

const DAY = 86_400_000
/** Number of messages in the longest conversation, enough for several pages. */
const LONG_TALK = 300

const done = areaState(() => ({ isDone: false }))

/** Creates the conversations when they are first needed, to keep the server's start fast. */
export function demoConversations(local: Local): void {
  // Does its work once for each `local`. The flag is set before the work starts, so a call made
  // while the conversations are being built returns at once.
  const state = done(local)
  if (state.isDone) return
  state.isDone = true
  const user = personNamed(local.world, demoAccount.person)
  // Takes songs with lyrics that were there when the world started. Songs made later get no past
  // conversation.
  const songs = [...local.world.songs.values()].filter(
    ({ userId, lyrics, createdAt }) =>
      userId === user.id && lyrics && createdAt <= local.world.startedAt,
  )
  // The first three songs get a conversation each, and the third conversation also uses the
  // remaining songs. With fewer than three songs there is no long one.
  for (const [index, song] of songs.slice(0, 3).entries()) {
    const session = talkAbout(local, user, song)
    if (index === 2) goOn(local, session, songs.slice(3))
    // Has to follow the last message, because `addMessage` sets this time to now. For the second
    // song, a creation five days ago gives five days ago, and one an hour ago gives one day ago.
    session.lastActiveAt = Math.min(song.createdAt, local.now() - index * DAY)
  }
}

const button = (intent: string, payload: Record<string, unknown>): ChatExtension => ({
  schema: 'qova.chat.extensions.v1',
  source: 'tpl_button',
  intent,
  fields: [],
  payload,
})

/** Adds a past turn: the user's message and the agent's reply. */
function say(local: Local, session: Session, text: string, ext?: ChatExtension, own?: LyricsDraft) {
  // The message count tells the turns apart: the first id ends in 0, the next in 2.
  const requestId = `seed-${session.id}-${session.messages.length}`
  addMessage(local, session, { role: 'user', content: text, requestId, ext })
  const reply = answerTurn(session.memory, { text, ext })
  // `own` only replaces parts of a draft that the agent did write. Fields that it lacks keep the
  // agent's values.
  const draft = reply.draft && own ? { ...reply.draft, ...own } : reply.draft
  const { prose, questions } = reply
  // A draft takes the place of the agent's card, and the text is built from it below, so that the
  // message and the memory hold the same lyrics.
  const card = draft ? { ...draft, tpl: 'lyrics_viewer' as const } : reply.card
  session.memory = draft ? { ...reply.memory, draft } : reply.memory
  const content = replyText({ prose, card, questions })
  addMessage(local, session, { role: 'assistant', content, requestId })
  return { card, draft }
}

function talkAbout(local: Local, user: User, song: Song): Session {
  const session = openSession(local, user, song.sessionId)
  nameSession(session, song.title)
  const { card } = say(local, session, `A song called “${song.title}”. ${song.prompt}`)
  const plan = card && 'plans' in card ? card.plans?.[0] : undefined
  if (plan) {
    const chosen: CreationPlan = { ...plan, title: song.title }
    say(local, session, `I like “${plan.name}”`, button('select_plan', { selected_plan: chosen }))
  }
  const title = { title: song.title, isOriginal: true }
  const { draft } = say(
    local,
    session,
    song.title,
    button('select_title', { selected_title: title }),
    draftBehind(song),
  )
  if (draft) sing(local, session, song, draft)
  return session
}

/**
 * Labels the stanzas, which are split at blank lines. If the arrangement has lines, four stanzas
 * become Verse, Chorus, Verse, Chorus; otherwise each one is a Verse.
 */
const draftBehind = ({ title, lyrics, styleText, tags, arrangement }: Song): LyricsDraft => ({
  title,
  lyrics: lyrics
    .split('\n\n')
    .map(
      (stanza, index) =>
        `[${arrangement.lines.length > 0 && index % 2 ? 'Chorus' : 'Verse'}]\n${stanza}`,
    )
    .join('\n\n'),
  styles: styleText,
  tags,
})

function sing(local: Local, session: Session, song: Song, draft: LyricsDraft): void {
  const task = keepTask(local, session, draft, [song])
  tellTask(local, session, task, {
    requestId: `seed-task-${task.id}`,
    ext: {
      schema: 'qova.chat.extensions.v1',
      source: 'draft_confirm',
      intent: 'confirm_lyrics_generate_music',
      fields: ['title', 'styles', 'lyrics'].map((key, order) => ({
        key,
        label: key,
        value: draft[key as 'title'] ?? '',
        value_type: key === 'lyrics' ? 'lyrics' : 'text',
        display: { visible: true, order },
      })),
      payload: { message_presentation: 'lyrics_reference_card_v1' },
    },
  })
}

const wishes = [
  'A little slower',
  'Sadder, please',
  'Shorter',
  'Another chorus',
  'Brighter',
  'Faster',
]

/** Fills a conversation with changes to a song, up to `LONG_TALK` messages. */
function goOn(local: Local, session: Session, songs: Song[]): void {
  while (session.messages.length < LONG_TALK) {
    const turn = session.messages.length
    // Two messages make a turn, so 6 messages give index 3, and 12 start the list again.
    const { draft } = say(local, session, wishes[((turn / 2) % wishes.length) | 0]!)
    // A song is due at 40, 80, 120 messages and so on. With three songs these take index 1, 2 and
    // 0. An empty list gives undefined, and the talk goes on without songs.
    const song = turn % 40 < 2 ? songs[Math.floor(turn / 40) % (songs.length || 1)] : undefined
    if (draft && song) sing(local, session, song, draft)
  }
}
