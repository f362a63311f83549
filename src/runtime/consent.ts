/** Whether the user has agreed to the terms and the privacy policy on this phone. */

/** Undefined: the phone cannot tell; callers count that as given. */
export function getPrivacyConsent(): boolean | undefined {
  return undefined
}
export function setPrivacyConsent(_agreed: boolean): void {}
