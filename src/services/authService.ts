/** The account on the server, with all ways to sign in. */
import { readAuthToken } from '@/utils/authToken'
import { getCurrentUser, savePreferredLanguage, updateProfile } from './auth/currentUser'
import { getOpenInBrowserToken, restoreSessionFromOpenToken } from './auth/openToken'
import { clearToken, getToken, isAuthenticated, saveToken } from './auth/session'
import type { Body } from './auth/signInContext'
import {
  resolveResponseUserId,
  type SignInAnswer,
  trackAuthConversions,
} from './auth/signInReports'
import { apiClient } from './base/apiClient'
import { type ApiResponse, isSuccess } from './base/unwrap'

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

/** Stores the token of a successful sign-in. The caller gets the whole answer and decides what to show. */
async function signIn(
  path: string,
  body: Body,
  source: string,
  isNewUser = false,
): Promise<ApiResponse<SignInAnswer>> {
  const answer = await apiClient.post<SignInAnswer>(`${AUTH}/${path}`, body)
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
  async register(body: PhoneCode) {
    return signIn('register', await withDevice({ ...body }), 'phone_register', true)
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
  deleteAccount: () => apiClient.post(`${AUTH}/delete-account`),

  /** Tells the server that the user signs out. Reads the token first, as callers clear it at once. */
  async logout() {
    const token = readAuthToken()
    const { buildDeviceContextPayload } = await signInContext()
    const body = await buildDeviceContextPayload({ logout_at: new Date().toISOString() })
    return apiClient.post(`${AUTH}/logout`, body, {
      skipToken: true,
      clearTokenOnUnauthorized: false,
      header: token ? { Authorization: `Bearer ${token}` } : {},
    })
  },

  getOpenInBrowserToken,
  restoreSessionFromOpenToken,
}
