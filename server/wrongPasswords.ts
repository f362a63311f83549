/** Limits the number of wrong passwords, so that nobody can try them all. */
import { Refusal } from './answers'
import { areaState } from './areaState'
import type { Local } from './local'

const MOST = 5
const LOCKED_MS = 10 * 60_000

const failures = areaState(() => new Map<string, { count: number; last: number }>())

/** Refuses a wrong password with `errorKey`, and any password after too many wrong ones for the same key. */
export function checkPassword(
  local: Local,
  key: string,
  isRight: () => boolean,
  errorKey: 'WRONG_PASSWORD' | 'MINOR_PASSWORD_INVALID',
): void {
  const known = failures(local)
  const failed = known.get(key)
  const count = failed && local.now() - failed.last < LOCKED_MS ? failed.count : 0
  if (count >= MOST) throw new Refusal('LOGIN_LOCKED')
  if (!isRight()) {
    known.set(key, { count: count + 1, last: local.now() })
    throw new Refusal(errorKey)
  }
  known.delete(key)
}
