/** Short-lived credentials of the log service. They go to the transport only: never stored, never logged. */
import { getInstallId } from '@/utils/installId'
import { asRecord } from '@/utils/serverFields'
import { apiClient } from '../base/apiClient'
import { ApiError } from '../base/apiError'

export interface LogCredentials {
  environment: 'testing' | 'production'
  endpoint: string
  topicId: string
  credentials: { tmpSecretId: string; tmpSecretKey: string; sessionToken: string }
  /** In seconds since 1970, like `expiredTime`. */
  refreshAfter: number
  expiredTime: number
}

const isText = (value: unknown) => typeof value === 'string' && value !== ''

/**
 * Vouches for the whole type, so each field is checked, including the nested keys.
 * `Number.isFinite` converts nothing, so times sent as text are refused. Both times must lie ahead
 * by the phone's clock and in order: at second 1000, a `refreshAfter` of 1000 fails, while 1001
 * with an `expiredTime` of 1002 passes.
 */
function isWhole(data: unknown): data is LogCredentials {
  const { environment, endpoint, topicId, credentials, refreshAfter, expiredTime } = asRecord(data)
  const { tmpSecretId, tmpSecretKey, sessionToken } = asRecord(credentials)
  return (
    (environment === 'testing' || environment === 'production') &&
    [endpoint, topicId, tmpSecretId, tmpSecretKey, sessionToken].every(isText) &&
    Number.isFinite(refreshAfter) &&
    Number.isFinite(expiredTime) &&
    refreshAfter > Math.floor(Date.now() / 1000) &&
    expiredTime > refreshAfter
  )
}

export class CredentialError extends Error {
  constructor(
    message: string,
    readonly status?: number,
    /** The wait in ms that the server has asked for. */
    readonly retryAfterMs?: number,
  ) {
    super(message)
  }
}

/** Reads the Retry-After header, which contains seconds or a date. Returns the wait in ms. */
function readRetryAfter(error: unknown): number | undefined {
  // Only an `ApiError` carries the server's response; for other errors there is no header to read
  // and the result is undefined.
  const { headers } = asRecord(error instanceof ApiError ? error.response : undefined)
  const text = headers instanceof Headers ? headers.get('retry-after')?.trim() : undefined
  if (!text) return undefined
  const seconds = Number(text)
  // "120" gives 120,000 ms. A date isn't a number, so it is parsed and the present time
  // subtracted. Zero, a past date and unreadable text all end as undefined on the next line.
  const wait = Number.isNaN(seconds) ? Date.parse(text) - Date.now() : seconds * 1000
  return Number.isFinite(wait) && wait > 0 ? wait : undefined
}

export async function requestLogCredentials(platform: 'android' | 'ios'): Promise<LogCredentials> {
  const answer = await apiClient
    .post(
      '/serv/api/v1/client-logs/credentials',
      { platform, install_id: getInstallId() },
      {
        timeout: 8000,
        clearTokenOnUnauthorized: false,
        skipCommonParams: true,
      },
    )
    .catch((error: unknown) => {
      const { status } = asRecord(error)
      // Passes on just the status and the wait, without the original error or its response.
      throw new CredentialError(
        'CLS 临时凭证请求失败',
        typeof status === 'number' ? status : undefined,
        readRetryAfter(error),
      )
    })
  // The envelope's own status isn't looked at here. An answer whose data lacks a field is thrown
  // without status or wait, which tells it apart from a request that failed with a status.
  if (!isWhole(answer.data)) throw new CredentialError('CLS 临时凭证响应不完整')
  return answer.data
}
