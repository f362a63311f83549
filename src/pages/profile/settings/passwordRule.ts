import { utf8Bytes } from '@/runtime/digest'

export const LONGEST_PASSWORD = 32
const SHORTEST_PASSWORD = 6

/** The server counts bytes, so a password with special characters can be too long. */
export function isGoodPassword(password: string): boolean {
  if (/\p{Surrogate}/u.test(password)) return false // half a character can't be sent
  const { length } = utf8Bytes(password)
  return length >= SHORTEST_PASSWORD && length <= LONGEST_PASSWORD
}
