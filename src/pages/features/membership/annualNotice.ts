/** Decides who is told that yearly plans now bring all their proofs of creation at once. */
import type { MembershipProduct } from '@/composables/membership/useMembershipData'
import type { MembershipRecord } from '@/services/paymentService'
import { parseDateTime } from '@/utils/time'

const LEGEND = new Set(['legend', 'legend_single'])
const PROOFS = 12

/** Reads a time such as "2026-01-31 09:00:00" in the server's time zone. Returns NaN for other forms. */
export const parseBeijingTime = (text: unknown): number =>
  typeof text === 'string' && /^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d$/.test(text)
    ? parseDateTime(text)
    : Number.NaN

/** Returns the date of the change, such as "2026.01.31", or "" if it doesn't concern this user. */
export function annualNoticeDate(
  cutoverAt: unknown,
  tier: MembershipProduct | undefined,
  memberships: MembershipRecord[],
  now = Date.now(),
): string {
  const cutover = parseBeijingTime(cutoverAt)
  const isYearly =
    LEGEND.has(tier?.code ?? '') &&
    tier?.duration_unit === 'year' &&
    Number(tier.credit_planning.evidence_initial_grant) === PROOFS
  if (!isYearly || !(cutover <= now)) return ''
  const isConcerned = memberships.some(({ tier_code = '', status, start_time, end_time }) => {
    const start = parseBeijingTime(start_time)
    const isOld = start < cutover && start <= now
    return LEGEND.has(tier_code) && status === 'active' && isOld && parseBeijingTime(end_time) > now
  })
  return isConcerned ? String(cutoverAt).slice(0, 10).replaceAll('-', '.') : ''
}

/** Returns the storage key that marks the notice as closed, or "" without a user or a date. */
export function annualNoticeKey(userId: unknown, cutoverAt: unknown): string {
  const isKnown = /^[1-9]\d*$/.test(String(userId)) && parseBeijingTime(cutoverAt)
  if (!isKnown) return ''
  const moment = String(cutoverAt).replaceAll(/[-\s:]/g, '')
  return `annual_evidence_policy_dismissed_v1:${String(userId)}:${moment}`
}
