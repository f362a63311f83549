/** Stores whether the user has accepted the terms and the privacy policy on this phone. */
import { getDeviceProfile } from './device'

/** Doesn't begin with the app's own prefix, so that it stays when the app clears its storage. */
const KEY = 'qova-phone/consent'
let answer: boolean | undefined

function readAnswer(): boolean | undefined {
  try {
    const text = localStorage.getItem(KEY)
    return text === null ? undefined : text === 'given'
  } catch {
    return undefined
  }
}

/** Undefined if the phone can't tell. */
export function getPrivacyConsent(): boolean | undefined {
  if (answer !== undefined) return answer
  const { consent, os } = getDeviceProfile()
  if (consent !== 'ask') return consent === 'given'
  return readAnswer() ?? (os === 'other' ? undefined : false)
}

export function setPrivacyConsent(agreed: boolean): void {
  answer = agreed
  try {
    localStorage.setItem(KEY, agreed ? 'given' : 'refused')
  } catch {
    // The answer holds until the app is closed.
  }
}

export function resetConsent(): void {
  answer = undefined
  try {
    localStorage.removeItem(KEY)
  } catch {
    // This browser stores nothing.
  }
}

/** True on Android until the user has agreed. The app then asks before its first page and before any plugin. */
export function isConsentDue(): boolean {
  const { os, consent } = getDeviceProfile()
  return os === 'android' && consent === 'ask' && !getPrivacyConsent()
}
