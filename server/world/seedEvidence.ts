/** The demo account's first credits for proofs, and a batch of older songs that waits for payment. */
import { areaState } from '../areaState'
import type { Local } from '../local'
import { openBatch } from './evidenceBatches'
import { type EvidenceCreditSource, grantEvidenceCredits } from './evidenceCredits'
import { demoWorks, proofs } from './proofs'
import { followProof, isTitleTooLong } from './provingSongs'
import { DAY, personNamed } from './world'

/**
 * Sets up the demo account's certification data: grants credits, sets timers for the first proofs,
 * then opens a batch. A flag in the area state makes later calls return at once. The dates count
 * from `world.startedAt`, not from the time of the call.
 */
const MINUTE = 60_000

/**
 * `ends` counts days from the world's start, so -32 is a credit that ran out 32 days before it,
 * unused.
 */
const given: [EvidenceCreditSource, amount: number, left: number, daysAgo: number, ends: number][] =
  [
    ['app_welcome_gift', 1, 1, 212, -32],
    ['admin_gift', 2, 0, 150, 60],
    ['campaign_bonus', 1, 1, 90, 9],
    ['task_reward', 1, 1, 64, 12],
    ['redemption', 1, 1, 41, 80],
    ['subscription_backfill', 1, 1, 20, 71],
    ['subscription_monthly', 1, 1, 20, 71],
    ['purchase', 3, 1, 6, 359],
  ]

const isSeeded = areaState(() => ({ done: false }))

/** Runs once, before the first answer about proofs. */
export function seedEvidence(local: Local): void {
  const seeded = isSeeded(local)
  if (seeded.done) return
  // Set before the work, so that a call made during it can't seed twice.
  seeded.done = true
  const { world } = local
  const { id: userId } = personNamed(world, 'noor')
  for (const [source, amount, left, daysAgo, ends] of given) {
    const grantedAt = world.startedAt - daysAgo * DAY
    const expiresAt = world.startedAt + ends * DAY
    const grant = grantEvidenceCredits(local, userId, { source, amount, grantedAt, expiresAt })
    // Shows what has been spent: the purchase of 3 has 1 left.
    grant.available = left
  }
  for (const proof of proofs(local).values()) followProof(local, proof)

  // `demoWorks` lists the newest first, so the last four are the oldest that qualify.
  const older = demoWorks(world)
    .filter((song) => song.madeAsMember && !isTitleTooLong(song) && !proofs(local).has(song.id))
    .slice(-4)
  openBatch(local, {
    userId,
    key: 'before',
    songIds: older.map(({ id }) => id),
    selectionMode: 'manual',
    method: 'wechat',
    entryContext: null,
    existing: 2,
    group: 'member',
    createdAt: world.startedAt - 5 * MINUTE,
  })
}
