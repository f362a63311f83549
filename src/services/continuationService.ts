/** The source that a conversation's next song builds on, and the draft that the server keeps for it. */
import { translate } from '@/locales/translate'
import type {
  ContinuationAudio,
  ContinuationContext,
  ContinuationIntent,
  ContinuationState,
  DraftReference,
  LyricsDraft,
  ReferencePreset,
  SelectionChoice,
} from '@/utils/chat/types'
import { apiClient } from './base/apiClient'
import { settle } from './base/surely'
import { type ApiResponse, unwrapLoosely } from './base/unwrap'

type Id = number | string
type Fields = Record<string, unknown>

export interface ContinuationAccess {
  /** 1: the account has the continuation flow. */
  flow_version: number
}

export interface ContinuationDraft {
  document: LyricsDraft
  /** Set once songs are being made from the draft. */
  generation_task_id?: Id
}

/** A new version of a continuation's draft, or of the reference strength of any draft. */
export type ContinuationEdit = { request_id: string; document: LyricsDraft } & (
  | { draft_id: string; revision: number }
  | { reference_preset: ReferencePreset; draft_reference: DraftReference }
)

export interface ContinuationSelection {
  state: Pick<ContinuationState, 'revision'>
  intent: ContinuationIntent
  sourceSongId?: Id
  /** Clears the draft's content. */
  resetDraft?: boolean
  referenceKind?: string
  sourceAudio?: Pick<ContinuationAudio, 'media_id' | 'cover_type'>
  melodyReferenceId?: string
  /** The user's choice on a card. The server then checks the card's revision instead of the state's. */
  choice?: SelectionChoice
}

const pathOf = (sessionId: string, part = '') =>
  `/serv/api/v1/sessions/${encodeURIComponent(sessionId)}/continuation${part}`

async function unwrapContinuationResponse<T>(pendingAnswer: Promise<ApiResponse<T>>): Promise<T> {
  const fallback = translate('ui.music_continuation.the_creation_status_cannot_be_read')
  return unwrapLoosely(await pendingAnswer, [0], fallback)
}

const read = <T>(path: string, query?: Fields) =>
  unwrapContinuationResponse(apiClient.get<T>(path, query))

/** A request with an id can be repeated, as the server carries out each id only once. */
const send = <T>(path: string, body: Fields, requestId?: string) =>
  unwrapContinuationResponse(apiClient.post<T>(path, body, { repeatable: requestId !== undefined }))

export const getMusicContinuationAccess = () =>
  read<ContinuationAccess>('/serv/api/v1/music-continuation/access', { protocol: 1 })

export const getSessionContinuation = (sessionId: string) =>
  read<ContinuationContext>(pathOf(sessionId), { score_protocol: 2 })

export const getContinuationDraft = (sessionId: string, draftId: string) =>
  read<ContinuationDraft>(pathOf(sessionId, `/drafts/${encodeURIComponent(draftId)}`))

export const restoreContinuationDraft = (
  sessionId: string,
  body: { revision: number; draft_id: string },
) =>
  settle(
    `restore a draft ${sessionId} ${body.revision} ${body.draft_id}`,
    () => send(pathOf(sessionId, '/restore'), body),
    async () => {
      const { draft } = await getSessionContinuation(sessionId)
      return draft?.id === body.draft_id ? {} : undefined
    },
  )

export const editContinuationDraft = (sessionId: string, body: ContinuationEdit) =>
  send<{ document: LyricsDraft }>(pathOf(sessionId, '/edit'), body, body.request_id)

/** Starts a conversation that builds on a finished song, but only one for the same request id. */
export const forkContinuation = (sessionId: string, taskId: Id, requestId: string) =>
  send<{ session_id: string }>(
    pathOf(sessionId, '/fork'),
    { task_id: taskId, request_id: requestId },
    requestId,
  )

/** Reads a draft's reference strength from the server. */
export const getContinuationReference = (
  sessionId: string,
  query: Pick<DraftReference, 'message_id' | 'request_id'>,
) => read<DraftReference>(pathOf(sessionId, '/reference'), query)

export const selectContinuationSource = (sessionId: string, selection: ContinuationSelection) => {
  const { state, intent, sourceAudio, choice, resetDraft = false } = selection
  const body = {
    revision: choice?.card_revision ?? state.revision,
    intent,
    source_song_id: selection.sourceSongId,
    reset_draft: resetDraft,
    preserve_content: !resetDraft,
    reference_kind: selection.referenceKind ?? 'style',
    source_audio_id: sourceAudio?.media_id,
    audio_cover_type: sourceAudio?.cover_type,
    melody_reference_id: selection.melodyReferenceId,
    choice,
  }
  return settle(
    `choose a source ${sessionId} ${JSON.stringify(body)}`,
    () => send<ContinuationState>(pathOf(sessionId, '/select'), body, choice?.request_id),
    async () => {
      const { state: now } = await getSessionContinuation(sessionId)
      return now?.revision === state.revision + 1 && now.intent === intent ? now : undefined
    },
  )
}
