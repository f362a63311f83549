/** One-time tokens that carry the sign-in between the app and the pages of the web site. */
import { storage } from '@/runtime/storage'
import { syncLogUserId } from '@/utils/logUserIds'
import { apiClient } from '../base/apiClient'
import type { ApiError } from '../base/apiError'
import { isSuccess, unwrap } from '../base/unwrap'
import { saveToken } from './session'
import { resolveResponseUserId, type SignInAnswer } from './signInReports'

const REQUESTED_AT_KEY = 'open_token_time'
const LIFETIME = 900_000

const refusals = {
  signIn: '请先登录后再获取下载链接',
  tooOften: '请求过于频繁，请稍后再试',
}
export type TokenRefusal = keyof typeof refusals

export class OpenTokenError extends Error {
  constructor(
    readonly reason: TokenRefusal,
    cause: unknown,
  ) {
    super(refusals[reason], { cause })
  }
}

function randomText(): string {
  return Array.from(crypto.getRandomValues(new Uint8Array(9)), (byte) =>
    (byte % 36).toString(36),
  ).join('')
}

/**
 * Returns null if there is no token. The caller then opens the plain link. Rejects with an `OpenTokenError` if the user
 * has to sign in or has asked too often.
 */
export async function getOpenInBrowserToken(songId?: number | string): Promise<string | null> {
  const timestamp = Date.now()
  try {
    const answer = await apiClient.post<{ token?: string } | null>(
      '/serv/api/v1/auth/open-in-browser-token',
      { song_id: songId, timestamp, nonce: randomText() },
    )
    const token = unwrap(answer)?.token
    if (!token) throw new Error('There is no token in the answer')
    storage.keep(REQUESTED_AT_KEY, timestamp)
    return token
  } catch (error) {
    const { status, message = '' } = error as Partial<ApiError>
    // Refusals inside a 2xx answer are only told apart by the server's words.
    if (status === 401 || message.includes('登录')) throw new OpenTokenError('signIn', error)
    if (status === 429 || message.includes('频繁')) throw new OpenTokenError('tooOften', error)
    console.warn('[Auth] the plain link is used, without an open token', error)
    return null
  }
}

export async function restoreSessionFromOpenToken(openToken?: string): Promise<boolean> {
  if (!openToken || openToken.length < 10) {
    console.warn('[Auth] Invalid open token format')
    return false
  }
  try {
    if (Date.now() - Number(storage.get(REQUESTED_AT_KEY) ?? 0) > LIFETIME) {
      console.warn('[Auth] Open token may have expired')
    }
    const answer = await apiClient.post<SignInAnswer>(
      '/serv/api/v1/auth/restore-from-open-token',
      { open_token: openToken },
      { skipToken: true },
    )
    if (!isSuccess(answer) || !answer.data?.token) {
      if (answer.status === 400) console.warn('[Auth] Invalid or expired open token')
      if (answer.status === 429) console.warn('[Auth] Too many restoration attempts')
      return false
    }
    const userId = resolveResponseUserId(answer)
    saveToken(answer.data.token, userId)
    if (userId) syncLogUserId(userId)
    storage.remove(REQUESTED_AT_KEY)
    return true
  } catch (error) {
    console.warn('[Auth] the session was not restored', error)
    return false
  }
}
