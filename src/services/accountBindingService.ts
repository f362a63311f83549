/** Linking and changing the phone number and the e-mail address of the account. */
import { apiClient } from './base/apiClient'
import { buildApiError } from './base/apiError'
import type { ApiResponse } from './base/unwrap'

const PHONE = '/serv/api/v1/auth/phone-change'
const EMAIL = '/serv/api/v1/auth/email'

export interface PhoneChangeState {
  /** "bind": the account has no number yet. */
  mode: string
  can_change: boolean
  /** The error key that says why the number can't be changed. */
  reason?: string
  phone_mask: string
  /** When the number can be changed again, in seconds since 1970. */
  next_change_at?: number | null
}

interface SentCode {
  /** Seconds until another code can be requested. */
  retry_after?: number
}

export interface NewPhone {
  phone: string
  country_code?: string
  /** The ticket from `verifyOldPhone`; empty if the account has no number yet. */
  ticket: string
}

/** Returns the data. These endpoints refuse with an HTTP status, so an answer with data is a success. */
async function dataOf<T>(request: Promise<ApiResponse<T | null>>): Promise<T> {
  const answer = await request
  if (!answer?.data) throw buildApiError({ data: answer })
  return answer.data as T
}

export const normalizeEmail = (text: string): string => text.trim().toLowerCase()

export const accountBindingService = {
  getPhoneChangeState: () =>
    dataOf(apiClient.get<PhoneChangeState | null>(PHONE, {}, { dedupe: false })),
  sendOldPhoneCode: () => dataOf(apiClient.post<SentCode | null>(`${PHONE}/send-old-code`, {})),
  verifyOldPhone: (code: string) =>
    dataOf(apiClient.post<{ ticket: string } | null>(`${PHONE}/verify-old`, { code })),
  sendNewPhoneCode: (phone: NewPhone) =>
    dataOf(apiClient.post<SentCode | null>(`${PHONE}/send-new-code`, { ...phone })),
  confirmPhoneChange: (phone: NewPhone, code: string) =>
    dataOf(apiClient.post<{ phone_mask: string } | null>(`${PHONE}/confirm`, { ...phone, code })),

  getEmailBinding: () =>
    dataOf(apiClient.get<{ email: string } | null>(EMAIL, {}, { dedupe: false })),
  sendEmailBindCode: (email: string) =>
    dataOf(apiClient.post<SentCode | null>(`${EMAIL}/send-code`, { email: normalizeEmail(email) })),
  bindEmail: (email: string, code: string) =>
    dataOf(
      apiClient.post<{ email?: string } | null>(`${EMAIL}/bind`, {
        email: normalizeEmail(email),
        code,
      }),
    ),
}
