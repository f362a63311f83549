/** Codes sent by SMS and e-mail: how often, for how long, and with how many tries. */
import { randomInt } from 'node:crypto'
import { areaState } from './areaState'
import type { Local } from './local'

export const RESEND_SECONDS = 60
/** The app's texts also say that codes expire in 10 minutes. */
const VALID_MS = 10 * 60_000
const WRONG_TRIES = 5
const HOUR = 3_600_000
const CODES_PER_HOUR = 10

export type CodePurpose = 'login' | 'password' | 'old phone' | 'new phone' | 'email' | 'minor mode'

export interface SentMessage {
  channel: 'sms' | 'email'
  to: string
  purpose: CodePurpose
  code: string
  sentAt: number
}

interface PendingCode {
  code: string
  expiresAt: number
  wrongTries: number
}

/** Messages that were "sent", newest last. Tests and people read them at /control/outbox. */
export const outbox = areaState((): SentMessage[] => [])
const pending = areaState(() => new Map<string, PendingCode>())

/** Sends a new code. Returns false if the last one is too recent, or if too many were sent within the hour. */
export function sendCode(
  local: Local,
  message: Pick<SentMessage, 'channel' | 'to' | 'purpose'>,
): boolean {
  const sent = outbox(local).filter(
    (old) => old.to === message.to && old.purpose === message.purpose,
  )
  const latest = sent.at(-1)
  const now = local.now()
  if (latest && now - latest.sentAt < RESEND_SECONDS * 1000) return false
  if (sent.filter((old) => now - old.sentAt < HOUR).length >= CODES_PER_HOUR) return false

  const code = String(randomInt(1_000_000)).padStart(6, '0')
  outbox(local).push({ ...message, code, sentAt: now })
  pending(local).set(`${message.purpose} ${message.to}`, {
    code,
    expiresAt: now + VALID_MS,
    wrongTries: 0,
  })
  local.log(`${message.channel === 'sms' ? 'SMS' : 'E-mail'} to ${message.to}: ${code}`)
  return true
}

/** A code works once. After five wrong tries the user needs a new one. */
export function checkCode(
  local: Local,
  purpose: CodePurpose,
  to: string,
  code: string,
): 'right' | 'wrong' | 'locked' {
  const key = `${purpose} ${to}`
  const known = pending(local).get(key)
  if (!known || known.expiresAt <= local.now()) return 'wrong'
  if (known.wrongTries >= WRONG_TRIES) return 'locked'
  if (known.code !== code) {
    known.wrongTries += 1
    return 'wrong'
  }
  pending(local).delete(key)
  return 'right'
}
