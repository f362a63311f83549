/** Melodies that the server reads from a score or a recording, for songs to follow. */
import { translate } from '@/locales/translate'
import type { MelodyGeneration, MelodyReference } from '@/utils/chat/types'
import { apiClient } from './base/apiClient'
import { type ApiResponse, unwrapLoosely } from './base/unwrap'

type Id = number | string

const PROTOCOL = { protocol: 2 }

const referencePath = (id: Id, part = '') =>
  `/serv/api/v1/melody-references/${encodeURIComponent(id)}${part}`

async function unwrapMelodyResponse<T>(pendingAnswer: Promise<ApiResponse<T>>): Promise<T> {
  const fallback = translate('chat.melody_preview.failed_connect_just_now_try_again')
  return unwrapLoosely(await pendingAnswer, [0, 200], fallback)
}

export const getMelodyReference = (id: Id): Promise<MelodyReference> =>
  unwrapMelodyResponse(apiClient.get<MelodyReference>(referencePath(id), PROTOCOL))

/** Chooses one of the candidates; the version tells which analysis they came from. */
export const resolveMelodyReference = (
  id: Id,
  choiceId: string,
  analysisVersion: Id | undefined,
): Promise<MelodyReference> =>
  unwrapMelodyResponse(
    apiClient.post<MelodyReference>(
      referencePath(id, '/resolve'),
      { choice_id: choiceId, analysis_version: analysisVersion },
      { repeatable: true },
    ),
  )

/** Returns how far the melody of a confirmed draft is. Its songs are made after that. */
export const getMelodyGeneration = (preparationId: Id): Promise<MelodyGeneration> =>
  unwrapMelodyResponse(
    apiClient.get<MelodyGeneration>(
      `/serv/api/v1/melody-generations/${encodeURIComponent(preparationId)}`,
      PROTOCOL,
    ),
  )
