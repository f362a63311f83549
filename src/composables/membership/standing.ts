/** Finds out which of a user's memberships counts, and describes it for the screens. */
import type { MembershipRecord, SubscriptionProduct } from '@/services/paymentService'
import { formatDay, parseDateTime } from '@/utils/time'
import { numberOf } from '@/utils/serverFields'
import { baseCodeOf } from './plans'

export interface MembershipInfo {
  state: 'non-member' | 'active' | 'expired'
  /** In the app's language; empty without an end. */
  expireDate: string
  /** The user's credits. */
  points: number
  isAutoRenew: boolean
  membershipName: string
  /** 0 without a running membership. */
  tierLevel: number
}

export type MembershipStanding = Omit<MembershipInfo, 'points'>

export const nonMember: MembershipStanding = {
  state: 'non-member',
  expireDate: '',
  isAutoRenew: false,
  membershipName: '',
  tierLevel: 0,
}

function levelNumber(value: unknown): number | undefined {
  const level = numberOf(value) ?? -1
  return Number.isFinite(level) && level >= 0 ? Math.floor(level) : undefined
}

/** Returns a membership's level. Older records don't contain it, so it is taken from their product. */
function membershipTierLevel(record: MembershipRecord, products: SubscriptionProduct[]): number {
  const own = levelNumber(record.tier_level)
  if (own !== undefined) return own
  const code = baseCodeOf(record.tier_code)
  const product = products.find(
    (candidate) =>
      (record.tier_id && Number(candidate.id) === Number(record.tier_id)) ||
      (code && baseCodeOf(candidate.code) === code),
  )
  return levelNumber(product?.tier_level) ?? 0
}

/** A membership without an end counts as ending last. */
const endOf = (record: MembershipRecord) => parseDateTime(record.end_time, 'end') || Infinity

const runs = (record: MembershipRecord, now: number) =>
  record.status === 'active' && endOf(record) >= now

/** Adds the levels, and puts the membership that counts first. */
const ranked = (records: MembershipRecord[], products: SubscriptionProduct[]) =>
  records
    .map((record) => ({ record, level: membershipTierLevel(record, products), end: endOf(record) }))
    .toSorted(
      (one, other) =>
        other.level - one.level ||
        (one.end === other.end ? other.record.id - one.record.id : other.end - one.end),
    )

/** Returns all memberships that renew, including those hidden by a better plan. */
export const renewingMemberships = (
  records: MembershipRecord[],
  products: SubscriptionProduct[],
  now = Date.now(),
): MembershipRecord[] =>
  ranked(
    records.filter((record) => record.auto_renew && runs(record, now)),
    products,
  ).map(({ record }) => record)

/** ms by which the phone's clock may be slow. Otherwise a plan that was just bought would seem to begin later. */
const SLOW_CLOCK = 5 * 60_000

export function readStanding(
  records: MembershipRecord[],
  products: SubscriptionProduct[],
  now = Date.now(),
): MembershipStanding {
  const hasBegun = ({ start_time }: MembershipRecord) =>
    parseDateTime(start_time) <= now + SLOW_CLOCK
  const [current] = ranked(
    records.filter((record) => runs(record, now) && hasBegun(record)),
    products,
  )
  if (current) {
    return {
      state: 'active',
      expireDate: formatDay(current.record.end_time),
      isAutoRenew: Boolean(current.record.auto_renew),
      membershipName: current.record.tier_name ?? '',
      tierLevel: current.level,
    }
  }
  const lapsed = records.find(({ status }) => status === 'expired' || status === 'active')
  if (!lapsed) return nonMember
  return {
    ...nonMember,
    state: 'expired',
    expireDate: formatDay(lapsed.end_time),
    membershipName: lapsed.tier_name ?? '',
  }
}
