/** The source of a conversation's next song (a song, recording or melody that it builds on), and its drafts. */
import { randomUUID } from 'node:crypto'
import type {
  ContinuationAudio,
  ContinuationContext,
  ContinuationIntent,
  ContinuationSong,
  ContinuationState,
  LyricsDraft,
  SelectionChoice,
  SelectionReceipt,
} from '@/utils/chat/types'
import type { ChatAttachment } from '@/utils/chatAttachment'
import type { AgentSources, Reference } from '../agent/types'
import { type OwnRefusal, Refusal } from '../answers'
import type { Local } from '../local'
import { mediaItemsOf } from '../mediaItems'
import type { Song } from '../world/types'
import { audioUrl, canOpen, clockText } from '../world/views'
import { newId } from '../world/world'
import { melodiesOf } from './melodies'
import type { Session, StoredDraft, StoredMessage } from './sessions'
import { tasksOf } from './tasks'
import { texts } from '../texts'

export function sourceSong(song: Song, taskId?: number): ContinuationSong {
  return {
    song_id: song.id,
    task_id: taskId,
    version: song.generationVersion,
    title: song.title,
    style: song.styleText,
    duration: clockText(song.arrangement.duration),
    cover_url: song.coverUrl,
    audio_url: audioUrl(song),
  }
}

/** Songs of this conversation, newest first. */
export function candidatesOf(local: Local, session: Session): ContinuationSong[] {
  return tasksOf(local, session)
    .flatMap(({ id, songs }) => songs.map((song) => ({ song, id })))
    .filter(({ song }) => !song.deletedAt)
    .map(({ song, id }) => sourceSong(song, id))
    .toReversed()
}

function currentDraft({ source, drafts }: Session): StoredDraft | undefined {
  return source.draft_id ? drafts.get(source.draft_id) : undefined
}

/** Sources among which the agent lets the user choose. Undefined until songs are ordered from the current draft. */
export function sourcesOf(local: Local, session: Session): AgentSources | undefined {
  if (!currentDraft(session)?.taskId) return undefined
  return {
    revision: session.source.revision,
    songs: candidatesOf(local, session),
    audios: session.source.audio_references ?? [],
    melodies: melodiesOf(local, session),
  }
}

/** Makes a turn's recording or quoted song the source of the next song, until another is chosen. */
export function takeReference(
  local: Local,
  session: Session,
  { attachments, quotedSong }: Pick<StoredMessage, 'attachments' | 'quotedSong'>,
  coverType: string,
): void {
  takeRecording(local, session, attachments)
  const songId = Number(quotedSong?.songId)
  if (!coverType || !songId) return
  const song = local.world.songs.get(songId)
  session.source = {
    revision: session.source.revision + 1,
    audio_references: session.source.audio_references,
    intent: 'reference',
    reference_song_id: songId,
    reference_kind: coverType,
    ...(canOpen(song, local.world.users.get(session.userId)) && { source: sourceSong(song) }),
  }
}

function takeRecording(
  local: Local,
  session: Session,
  attachments: readonly ChatAttachment[] = [],
): void {
  const { source, userId } = session
  const known = source.audio_references ?? []
  const brought = attachments
    .filter(({ type }) => type === 'audio')
    .map(({ url, name }): ContinuationAudio => {
      const item = mediaItemsOf(local, userId).find((one) => one.url === url)
      return (
        known.find(({ audio_url }) => audio_url === url) ?? {
          media_id: item?.id ?? newId(local.world),
          title: (item?.name ?? name).replace(/\.\w+$/, ''),
          duration: item?.duration ? clockText(Math.round(item.duration)) : undefined,
          audio_url: url,
        }
      )
    })
  if (brought.length === 0) return
  session.source = {
    revision: source.revision + 1,
    intent: 'auto',
    audio_references: [...known.filter((one) => !brought.includes(one)), ...brought],
    source_audio: { ...brought[0]!, cover_type: 'upload_cover' }, // the agent uses the first recording, too
  }
}

/** Stores a draft by the agent and makes it the session's current one. */
export function continueDraft(
  session: Session,
  draft: LyricsDraft,
  requestId: string,
): LyricsDraft {
  const id = randomUUID()
  const { source } = session
  const { cover_type: coverType, lyrics, ...rest } = draft
  const document: LyricsDraft = {
    ...rest,
    // "none" would say that the song has no source, but it has one.
    ...(source.source_song_id && coverType === 'none' ? {} : { cover_type: coverType }),
    continuation: {
      intent: source.intent,
      source: source.source,
      flow_version: 1,
      session_id: session.id,
      draft_id: id,
      source_audio: source.source_audio,
      source_song_id: source.source_song_id,
      reference_song_id: source.reference_song_id,
      reference_kind: source.reference_kind,
      melody_reference_id: draft.melody_reference_id ?? source.melody_reference_id,
    },
    draft_reference: { request_id: requestId, revision: 0 },
    lyrics, // last, because it is the longest: the app shows the card while it streams
  }
  session.drafts.set(id, { id, document })
  session.source = {
    ...source,
    revision: source.revision + 1,
    draft_id: id,
    melody_reference_id: draft.melody_reference_id ?? source.melody_reference_id,
  }
  return document
}

/** Updates the receipt of the user's choice of a source, if this turn carries it out. */
export function tellReceipt(
  session: Session,
  requestId: string,
  status: SelectionReceipt['status'],
): void {
  const receipt = session.source.selection_receipt
  if (receipt?.request_id !== requestId) return
  session.source = { ...session.source, selection_receipt: { ...receipt, status } }
}

export function contextOf(local: Local, session: Session): ContinuationContext {
  const draft = currentDraft(session)
  return {
    state: session.source,
    phase: draft ? 'draft' : 'editing',
    draft: draft && { id: draft.id, document: draft.document },
    candidates: candidatesOf(local, session),
    audio_candidates: session.source.audio_references ?? [],
    melody_references: melodiesOf(local, session),
    audio_url_origins: { 'media.qova.example': 'media', 'store.qova.example': 'store' },
    ...(session.parentId ? { branch: { parent_session_id: session.parentId } } : {}),
  }
}

export interface Selection {
  intent: ContinuationIntent
  songId: number
  referenceKind: string
  audioId: number
  audioCoverType: string
  melodyId: string
  resetsDraft: boolean
  choice?: SelectionChoice
}

const unknownSource: OwnRefusal = [
  'CONTINUATION_SOURCE_MISSING',
  texts(
    'This source is no longer there. Please choose another',
    '该来源已不可用，请重新选择',
    'Diese Vorlage gibt es nicht mehr. Bitte wähle eine andere',
    'لم يعد هذا المصدر موجودًا. اختر غيره',
  ),
]

/** Replaces the source by the chosen one. Going back to a song also brings back its draft. */
export function selectSource(
  local: Local,
  session: Session,
  selection: Selection,
): ContinuationState {
  const { intent, songId, referenceKind, audioId, melodyId, choice } = selection
  const task = tasksOf(local, session).find(({ songs }) => songs.some(({ id }) => id === songId))
  const song = songId ? local.world.songs.get(songId) : undefined
  const audio = session.source.audio_references?.find(
    ({ media_id }) => Number(media_id) === audioId,
  )
  if ((songId && song?.userId !== session.userId) || (audioId && !audio)) {
    throw new Refusal(unknownSource, { http: 409 })
  }
  const isReference = intent === 'reference'
  const source = {
    intent,
    ...(song && { source: sourceSong(song, task?.id) }),
    ...(song && (isReference ? { reference_song_id: songId } : { source_song_id: songId })),
    ...(isReference && { reference_kind: referenceKind }),
    ...(audio && { source_audio: { ...audio, cover_type: selection.audioCoverType } }),
    ...(melodyId && { melody_reference_id: melodyId }),
  }
  const revision = session.source.revision + 1
  session.source = {
    revision,
    audio_references: session.source.audio_references,
    ...source,
    ...(choice && { selection_receipt: { ...choice, ...source, revision, status: 'selected' } }),
  }
  const { memory } = session
  session.memory = {
    ...memory,
    reference: referenceAfter(memory.reference, selection, task?.draft, audio),
    draft: selection.resetsDraft ? undefined : (task?.draft ?? memory.draft),
  }
  return session.source
}

/**
 * The reference that the agent works with after a choice. Earlier files are dropped. The user's own lyrics are kept,
 * unless the chosen song is itself based on another one.
 */
function referenceAfter(
  before: Reference | undefined,
  { audioCoverType, melodyId }: Selection,
  remade: LyricsDraft | undefined,
  audio: ContinuationAudio | undefined,
): Reference {
  const words = before?.fields.qova_song_id ? undefined : before?.lyrics
  if (melodyId) {
    return { lyrics: words, fields: { cover_type: 'upload_cover', melody_reference_id: melodyId } }
  }
  if (audio) {
    return { lyrics: words, fields: { cover_type: audioCoverType, audio_url: audio.audio_url } }
  }
  if (!remade?.qova_song_id) return { lyrics: words, fields: {} }
  const { cover_type, qova_song_id, lyrics_edit_mode } = remade
  return { fields: { cover_type, qova_song_id, lyrics_edit_mode } }
}
