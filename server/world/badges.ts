/** Each user's badges: earned, waiting to be claimed, and worn. */
import { areaState } from '../areaState'
import type { Local } from '../local'
import { demoAccount } from '../seed/people'
import { type SeriesText, seriesTexts } from '../seed/badges'
import { proofs } from './proofs'
import type { User } from './types'
import { songsOf } from './views'
import { DAY, newId, personNamed } from './world'

/** Counts for badges with levels, by the metric's name. */
const metrics: Record<string, (local: Local, user: User) => number> = {
  // Added up at each call, so new plays count at once. A user without songs has 0.
  song_plays: ({ world }, user) => songsOf(world, user).reduce((sum, { plays }) => sum + plays, 0),
  song_count: ({ world }, user) => songsOf(world, user).length,
  // Full days since the account was made, whether the user came back or not: 47 hours give 1.
  active_days: (local, user) => Math.floor((local.now() - user.createdAt) / DAY),
  style_count: ({ world }, user) => new Set(songsOf(world, user).map(({ style }) => style)).size,
  evidence_count: (local, user) =>
    [...proofs(local).values()].filter(
      ({ userId, status }) => userId === user.id && status === 'completed',
    ).length,
}

export interface Badge {
  code: string
  series: SeriesText
  level: number
}

/**
 * Levels start at 1 while arrays start at 0, so the second level of `milestone_plays` has the code
 * `milestone_plays_2` and its threshold at index 1.
 */
const allBadges: Badge[] = seriesTexts.flatMap((series) =>
  series.levels.map((_, index) => ({
    code: `${series.code}_${index + 1}`,
    series,
    level: index + 1,
  })),
)
export const badgeOf = (code: string): Badge | undefined =>
  allBadges.find((badge) => badge.code === code)

export interface Celebration {
  id: number
  badge: Badge
  awardedAt: number
}

/**
 * What is stored for one user. Badges that are reached but not claimed aren't listed here;
 * `isClaimable` works them out from the current counts.
 */
interface Collection {
  claimedAt: Map<string, number>
  /** Codes of badges that were given without a celebration, whether claimed or not. */
  given: Set<string>
  worn?: string
  celebrations: Celebration[]
}

const collections = areaState(() => new Map<number, Collection>())

/**
 * A series without a metric, or with an unknown one, counts as 0.
 */
export const metricOf = (local: Local, user: User, { metric = '' }: SeriesText): number =>
  metrics[metric]?.(local, user) ?? 0

/**
 * A level without a threshold is never reached by counting. Such a badge has to come from
 * `giveBadge`.
 */
const isReached = (local: Local, user: User, { series, level }: Badge): boolean =>
  metricOf(local, user, series) >= (series.thresholds?.[level - 1] ?? Infinity)

/** Users from before the server's start have claimed all that they earned, except one badge of the demo account. */
function begin(local: Local, user: User): Collection {
  const { startedAt } = local.world
  const isDemo = user === personNamed(local.world, demoAccount.person)
  // An account made since the start begins with nothing claimed, so its badges wait on the wall.
  const own =
    user.createdAt < startedAt ? allBadges.filter((badge) => isReached(local, user, badge)) : []
  const claimed = own.filter(({ code }) => !isDemo || code !== 'milestone_plays_2')
  // The claims are spread over the past: 12 days before the start for the first badge, 29 for the
  // second, 46 for the third, but none before the account existed.
  return {
    claimedAt: new Map(
      claimed.map(({ code }, index) => [
        code,
        Math.max(user.createdAt, startedAt - (12 + index * 17) * DAY),
      ]),
    ),
    given: new Set(),
    worn: claimed.findLast(({ series }) => series.code === 'milestone_plays')?.code,
    celebrations: [],
  }
}

/**
 * Made on first use and then kept. Callers change the returned object directly, so it must be the
 * stored one and not a copy.
 */
export function collectionOf(local: Local, user: User): Collection {
  const known = collections(local).get(user.id)
  if (known) return known
  const own = begin(local, user)
  collections(local).set(user.id, own)
  return own
}

export function isClaimable(local: Local, user: User, badge: Badge): boolean {
  const { claimedAt, given } = collectionOf(local, user)
  // `given` keeps its codes after a claim, so `claimedAt` has to rule out a second one.
  return !claimedAt.has(badge.code) && (given.has(badge.code) || isReached(local, user, badge))
}

export const claimableBadges = (local: Local, user: User): Badge[] =>
  allBadges.filter((badge) => isClaimable(local, user, badge))

/**
 * Checks nothing, and a repeated call would overwrite the time of the claim. Callers must first
 * make sure that the badge can be claimed.
 */
export const claimBadge = (local: Local, user: User, { code }: Badge) =>
  void collectionOf(local, user).claimedAt.set(code, local.now())

/** Gives a badge once. If it has a celebration it is claimed at once, otherwise the user claims it on the badge wall. */
export function giveBadge(local: Local, user: User, code: string): Celebration | undefined {
  const badge = badgeOf(code)
  const { claimedAt, given, celebrations } = collectionOf(local, user)
  // An unknown code is ignored like a badge that the user already has.
  if (!badge || claimedAt.has(code)) return undefined
  if (!badge.series.celebration) {
    given.add(code)
    return undefined
  }
  // The claim makes any later call end at the check above, so a badge is celebrated once.
  claimBadge(local, user, badge)
  const celebration = { id: newId(local.world), badge, awardedAt: local.now() }
  celebrations.push(celebration)
  return celebration
}
