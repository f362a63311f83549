/** Reads the signed-in user from the server, and keeps the language of account and app the same. */
import { normalizeLocale, setLocalePreference } from '@/locales/translate'
import { clearLogUserIds, syncLogUserId } from '@/utils/logUserIds'
import { asRecord } from '@/utils/serverFields'
import { apiClient } from '../base/apiClient'
import { type ApiError } from '../base/apiError'
import { isSuccess, unwrap } from '../base/unwrap'
import { clearToken, getToken } from './session'
import { normalizeUser, type UserRecord } from './userRecord'

/** Counts choices of a language, so that an older answer of the server never undoes one. */
let languageSaveRevision = 0
let pendingLanguageSave: { token: string } | undefined
let languageSaveQueue: Promise<unknown> = Promise.resolve()

export const updateProfile = (fields: Record<string, unknown>) =>
  apiClient.post('/serv/api/v1/auth/update', fields, { repeatable: true })

function normalizeLanguage(value: unknown): string | undefined {
  const text = typeof value === 'string' ? value.trim() : ''
  if (!text) return undefined
  if (text.toLowerCase() === 'system') return 'system'
  return text.length > 35 ? 'en' : normalizeLocale(text)
}

function applyLanguage(language: string): void {
  try {
    setLocalePreference(language)
  } catch (error) {
    console.warn('[Auth] the language of the account was not stored', error)
  }
}

/** Resolves with null for guests, and after every failure. */
export async function getCurrentUser(): Promise<UserRecord | null> {
  const token = getToken()
  if (!token) {
    clearLogUserIds()
    return null
  }
  const revision = languageSaveRevision
  const wasSaving = pendingLanguageSave?.token === token
  try {
    const [answer, { normalizeCountryCode, canonicalTimeZone }] = await Promise.all([
      apiClient.get('/serv/api/v1/auth/me', {}, { dedupe: false }),
      import('@/utils/localeProfile'), // brings long lists, which guests don't need
    ])
    const user = normalizeUser(unwrap(answer))
    if (getToken() !== token || !user) return null
    user.locale_country = normalizeCountryCode(user.locale_country)
    user.timezone = canonicalTimeZone(user.timezone)
    const language = normalizeLanguage(user.preferred_language)
    if (language) {
      user.preferred_language = language
      if (!wasSaving && languageSaveRevision === revision) applyLanguage(language)
    }
    syncLogUserId(user.id)
    return user
  } catch (error) {
    if ((asRecord(error) as Partial<ApiError>).status === 401 && getToken() === token) clearToken()
    return null
  }
}

/** Saves run one after another; the app changes its language once the account has. */
export async function savePreferredLanguage(locale: string): Promise<void> {
  const token = getToken()
  if (!token) return setLocalePreference(locale)
  languageSaveRevision++
  const save = { token }
  pendingLanguageSave = save

  const job = languageSaveQueue.then(async () => {
    try {
      if (getToken() !== token) return
      const answer = await updateProfile({ preferred_language: locale })
      if (!isSuccess(answer)) throw new Error('Account language update failed')
      if (getToken() === token) setLocalePreference(locale)
    } finally {
      if (pendingLanguageSave === save) pendingLanguageSave = undefined
    }
  })
  languageSaveQueue = job.catch(() => {})
  return job
}
