/** Which field of a sign-in form a refusal is shown at. */
export type FormField = 'account' | 'code' | 'password'

export interface FormError {
  field: FormField
  text: string
}

const fieldsByKey: Record<string, FormField> = {
  INVALID_PHONE: 'account',
  PHONE_COUNTRY_UNSUPPORTED: 'account',
  PHONE_REGISTERED: 'account',
  EMAIL_NOT_FOUND: 'account',
  INVALID_PHONE_CODE: 'code',
  PHONE_RATE_LIMITED: 'code',
  CODE_LOCKED: 'code',
  INVALID_PASSWORD: 'password',
}

/**
 * Looks up the field by the server's key: CODE_LOCKED leads to 'code'. A key that isn't in the
 * table falls back to the field that the caller names, and the text passes unchanged.
 */
export function formError(errorKey: string, text: string, otherwise: FormField): FormError {
  return { field: fieldsByKey[errorKey] ?? otherwise, text }
}
