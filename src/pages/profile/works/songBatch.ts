/** Runs an action on many songs, one after the other. */
import type { PlainMessageKey } from '@/locales/translate'
import { ApiError } from '@/services/base/apiError'
import { failureText } from '@/services/base/refusal'

export interface SongBatch {
  successIds: number[]
  failures: { songId: number; message: string }[]
}

/** True when the server didn't answer: the next requests would each wait as long. */
const hadNoAnswer = (error: unknown) => error instanceof ApiError && error.statusCode === undefined

/** Never rejects. After a request without an answer, the rest count as failed too. */
export async function runSongBatch(
  ids: number[],
  action: (id: number) => Promise<unknown>,
  fallbackKey: PlainMessageKey,
): Promise<SongBatch> {
  const result: SongBatch = { successIds: [], failures: [] }
  const wanted = [...new Set(ids)].filter((id) => Number.isSafeInteger(id) && id > 0)
  for (const [place, songId] of wanted.entries()) {
    try {
      await action(songId)
      result.successIds.push(songId)
    } catch (error) {
      const message = failureText(error, fallbackKey)
      const failed = hadNoAnswer(error) ? wanted.slice(place) : [songId]
      result.failures.push(...failed.map((id) => ({ songId: id, message })))
      if (failed.length > 1) break
    }
  }
  return result
}
