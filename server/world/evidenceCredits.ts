/** Credits for proofs. Each credit belongs to a grant, and expires with it. */
import { areaState } from '../areaState'
import type { Local } from '../local'
import { newId } from './world'
import type { Text } from '../texts'

const DAY = 86_400_000

export type EvidenceCreditSource =
  | 'admin_gift'
  | 'app_welcome_gift'
  | 'campaign_bonus'
  | 'purchase'
  | 'redemption'
  | 'subscription_backfill'
  | 'subscription_monthly'
  | 'task_reward'
  | 'other'

export interface EvidenceGrant {
  id: number
  userId: number
  source: EvidenceCreditSource
  /** The app shows this name instead of the source's usual one. */
  name?: Text
  amount: number
  available: number
  reserved: number
  grantedAt: number
  expiresAt: number
}

/** Credits held for one purpose until they are used or released. */
export interface EvidenceReservation {
  parts: { grant: EvidenceGrant; amount: number }[]
}

const grants = areaState((): EvidenceGrant[] => [])

export function grantEvidenceCredits(
  local: Local,
  userId: number,
  facts: Pick<EvidenceGrant, 'amount' | 'source'> &
    Partial<Pick<EvidenceGrant, 'name' | 'grantedAt' | 'expiresAt'>>,
): EvidenceGrant {
  const grantedAt = facts.grantedAt ?? local.now()
  const grant = {
    id: newId(local.world),
    userId,
    available: facts.amount,
    reserved: 0,
    expiresAt: grantedAt + 365 * DAY,
    ...facts,
    grantedAt,
  }
  grants(local).push(grant)
  return grant
}

export const isOver = (local: Local, { expiresAt }: EvidenceGrant) => expiresAt <= local.now()

/** Newest first. */
export const evidenceGrantsOf = (local: Local, userId: number): EvidenceGrant[] =>
  grants(local)
    .filter((grant) => grant.userId === userId)
    .toSorted((a, b) => b.grantedAt - a.grantedAt || b.id - a.id)

/** Grants with credits left, starting with the one that expires first. */
const usable = (local: Local, userId: number) =>
  evidenceGrantsOf(local, userId)
    .filter((grant) => grant.available > 0 && !isOver(local, grant))
    .toSorted((a, b) => a.expiresAt - b.expiresAt)

export function evidenceBalance(local: Local, userId: number) {
  const left = usable(local, userId)
  const reserved = evidenceGrantsOf(local, userId).reduce((sum, grant) => sum + grant.reserved, 0)
  return {
    available: left.reduce((sum, { available }) => sum + available, 0),
    reserved,
    nextEnd: left[0]?.expiresAt,
  }
}

/** Reserves the whole amount or nothing. */
export function reserveEvidenceCredits(
  local: Local,
  userId: number,
  amount: number,
): EvidenceReservation | undefined {
  if (evidenceBalance(local, userId).available < amount) return undefined
  const reservation: EvidenceReservation = { parts: [] }
  let missing = amount
  for (const grant of usable(local, userId)) {
    const part = Math.min(missing, grant.available)
    if (part === 0) break
    grant.available -= part
    grant.reserved += part
    missing -= part
    reservation.parts.push({ grant, amount: part })
  }
  return reservation
}

/** Ends a reservation once: its credits are spent or released. */
export function endReservation(reservation: EvidenceReservation, how: 'used' | 'released'): void {
  for (const { grant, amount } of reservation.parts.splice(0)) {
    grant.reserved -= amount
    if (how === 'released') grant.available += amount
  }
}
