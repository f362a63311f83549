/** Tells whether the user has agreed to the terms. Phone facts, SDKs and remote logs have to wait for that. */
import { getPrivacyConsent, setPrivacyConsent } from '@/runtime/consent'
import { storage } from '@/runtime/storage'
import { readAuthToken } from './authToken'

const AGREED_KEY = 'qova_app_privacy_agreed'

/** Signed-in users have accepted the terms at their sign-in. */
const hasAgreedInApp = () => storage.get(AGREED_KEY) === '1' || readAuthToken() !== ''

function rememberInApp(): void {
  if (storage.get(AGREED_KEY) !== '1') storage.keep(AGREED_KEY, '1')
}

export function isPrivacyAgreed(): boolean {
  const onPhone = getPrivacyConsent()
  if (onPhone) rememberInApp()
  if (onPhone !== false) return true // a phone that can't tell counts as agreed
  if (!hasAgreedInApp()) return false
  setPrivacyConsent(true)
  return true
}

export function agreePrivacy(): void {
  rememberInApp()
  setPrivacyConsent(true)
}
