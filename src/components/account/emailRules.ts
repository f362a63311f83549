/** Rules for e-mail addresses that can be linked to an account. */

export const LONGEST_EMAIL = 254

/** Expects an address from `normalizeEmail`. */
export function isEmailAddress(address: string): boolean {
  return (
    address.length <= LONGEST_EMAIL &&
    /^[\x21-\x7e]+$/.test(address) &&
    /^[^@\s]+@[^@\s]+\.[^@\s]+$/.test(address)
  )
}
