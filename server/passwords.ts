/*
 * Hashes passwords with scrypt and a random salt, stored together in hex as "salt:hash", and
 * checks a password by hashing it again with the stored salt.
 */
import { randomBytes, scryptSync, timingSafeEqual } from 'node:crypto'

export function hashPassword(password: string): string {
  const salt = randomBytes(16)
  return `${salt.toString('hex')}:${scryptSync(password, salt, 32).toString('hex')}`
}

export function passwordFits(password: string, stored: string): boolean {
  const [salt, hash] = stored.split(':').map((part) => Buffer.from(part, 'hex'))
  return Boolean(salt && hash?.length && timingSafeEqual(scryptSync(password, salt, 32), hash))
}
