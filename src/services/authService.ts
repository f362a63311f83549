/** The account on the server, with all ways to sign in. */
import { readAuthToken } from '@/utils/authToken'
import { getCurrentUser, savePreferredLanguage, updateProfile } from './auth/currentUser'
import { getOpenInBrowserToken, restoreSessionFromOpenToken } from './auth/openToken'
import { clearToken, getToken, isAuthenticated, saveToken } from './auth/session'
import type { Body } from './auth/signInContext'
import { endLeftSessions, endSession } from './auth/signOut'
import {
  resolveResponseUserId,
  type SignInAnswer,
  trackAuthConversions,
} from './auth/signInReports'
import { apiClient } from './base/apiClient'
import { asksForLogin } from './base/refusal'
import { settle, surely } from './base/surely'
import { type ApiResponse, isSuccess, unwrap } from './base/unwrap'

const AUTH = '/serv/api/v1/auth'

interface PhoneCode {
  phone: string
  country_code: string
  code: string
  password: string
  invite_uid?: string
}

/** Loaded with the first sign-in, as it brings long lists of countries and time zones. */
const signInContext = () => import('./auth/signInContext')

async function withDevice(body: Body): Promise<Body> {
  const { appendRegistrationDevice } = await signInContext()
  return appendRegistrationDevice(body)
}

/** Sign-ins with a code from a message, which works only once. */
const USES_CODE = new Set(['login-code', 'register'])

/** Stores the token of a successful sign-in. The caller gets the whole answer and decides what to show. */
async function signIn(
  path: string,
  body: Body,
  source: string,
  isNewUser = false,
): Promise<ApiResponse<SignInAnswer>> {
  const repeatable = !USES_CODE.has(path)
  const answer = await apiClient.post<SignInAnswer>(`${AUTH}/${path}`, body, { repeatable })
  if (isSuccess(answer) && answer.data?.token) {
    saveToken(answer.data.token, resolveResponseUserId(answer))
    trackAuthConversions(answer, source, isNewUser)
  }
  return answer
}

export const authService = {
  getToken,
  isAuthenticated,
  saveToken,
  clearToken,

  async login(body: { account: string; password: string; country_code?: string }) {
    const source = body.account.includes('@') ? 'email_login' : 'phone_login'
    const { appendSource } = await signInContext()
    return signIn('login', appendSource(body), source)
  },
  async loginByCode(body: PhoneCode) {
    return signIn('login-code', await withDevice({ ...body }), 'phone_code_login')
  },
  /** If the answer is lost, the user signs in with the new password. */
  async register(body: PhoneCode): Promise<ApiResponse<SignInAnswer>> {
    const { phone: account, country_code, password } = body
    const { appendSource } = await signInContext()
    const enter = (path: string, sent: Body) => signIn(path, sent, 'phone_register', true)
    return settle(
      `register ${country_code} ${account}`,
      async () => enter('register', await withDevice({ ...body })),
      async () => {
        const answer = await enter('login', appendSource({ account, country_code, password }))
        return isSuccess(answer) ? answer : undefined
      },
    )
  },
  async appleLogin(body: { identity_token: string; invite_uid?: string }) {
    return signIn('apple-login', await withDevice(body), 'apple_login')
  },
  async univerifyLogin(body: { openid: string; access_token: string; invite_uid?: string }) {
    return signIn('univerify-login', await withDevice(body), 'univerify_login')
  },

  sendCode: (body: { phone: string; country_code: string }) =>
    apiClient.post(`${AUTH}/send-code`, body),
  getPasswordRecipient: () =>
    apiClient.get<{ channel: 'sms' | 'email' | ''; recipient_mask: string }>(
      `${AUTH}/password-recipient`,
    ),
  sendPasswordCode: () => apiClient.post(`${AUTH}/send-password-code`),
  setPassword: (body: { code: string; password: string }) =>
    apiClient.post(`${AUTH}/set-password`, body),

  getCurrentUser,
  savePreferredLanguage,
  updateProfile,
  getQovaIdPolicy: () =>
    apiClient.get<{ cooldown_days: number; can_change: boolean; next_change_date?: string | null }>(
      `${AUTH}/qova-id-policy`,
    ),
  getNicknamePolicy: () => apiClient.get<unknown>(`${AUTH}/nickname-policy`, {}, { dedupe: false }),
  /** If the answer is lost, the end of the session tells that the account is deleted. */
  deleteAccount: (): Promise<unknown> =>
    surely(
      'delete the account',
      () => apiClient.post(`${AUTH}/delete-account`),
      async () => {
        try {
          unwrap(await apiClient.get(`${AUTH}/me`, {}, { dedupe: false }))
          return undefined
        } catch (error) {
          if (asksForLogin(error)) return {}
          throw error
        }
      },
    ),

  /** Tells the server that the user signs out. Reads the token at once, as callers clear it. */
  logout: () => endSession(readAuthToken()),
  endLeftSessions,

  getOpenInBrowserToken,
  restoreSessionFromOpenToken,
}
