/** The checks of a login form before it asks the server. */

export type AccountType = 'phone' | 'email'

export const SHORTEST_CODE = 4
export const SHORTEST_PASSWORD = 6

export const withoutBlanks = (text: string): string => text.replace(/\s/g, '')

export function normalizeLoginAccount(text: string): string {
  return text.includes('@') ? text.trim() : withoutBlanks(text)
}

export function isLoginAccount(account: string, type: AccountType): boolean {
  return type === 'email'
    ? /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(account)
    : /^\+?\d{1,15}$/.test(account)
}

/** Spaces at the ends of a password aren't sent, so they don't count. */
export const isLongEnough = (password: string): boolean =>
  password.trim().length >= SHORTEST_PASSWORD
