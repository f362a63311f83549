/** The privacy gate: device facts, outside kits and remote logs wait until the user has agreed. */
import { getPrivacyConsent, setPrivacyConsent } from '@/runtime/consent'
import { storage } from '@/runtime/storage'
import { readAuthToken } from './authToken'

const AGREED_KEY = 'qova_app_privacy_agreed'

/** Whoever is signed in has accepted the terms on the way there. */
const hasAgreedInApp = () => storage.get(AGREED_KEY) === '1' || readAuthToken() !== ''

function rememberInApp(): void {
  if (storage.get(AGREED_KEY) !== '1') storage.keep(AGREED_KEY, '1')
}

export function isPrivacyAgreed(): boolean {
  try {
    const onPhone = getPrivacyConsent()
    if (onPhone === undefined) return true
    if (onPhone) {
      rememberInApp()
      return true
    }
    if (!hasAgreedInApp()) return false
    setPrivacyConsent(true)
    return true
  } catch (error) {
    console.warn('[Privacy] the phone does not tell its consent', error)
    return hasAgreedInApp()
  }
}

export function agreePrivacy(): void {
  rememberInApp()
  try {
    setPrivacyConsent(true)
  } catch (error) {
    console.warn('[Privacy] the phone did not record the consent', error)
  }
}
