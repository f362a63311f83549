/*
 * Checks the campaign texts of plans and the notice about yearly plans, which don't depend on each
 * other. The inputs are small objects with little more than the fields that the functions read.
 * The notice is given a fixed present time, so its results don't change with the day on which the
 * tests run.
 */
import { expect, it } from 'vitest'
import type { MembershipPlan, MembershipProduct } from '@/composables/membership/useMembershipData'
import type { MembershipRecord } from '@/services/paymentService'
import { annualNoticeDate, annualNoticeKey } from './annualNotice'
import { applyBenefitOverride, applyComparisonOverride } from './campaignOverride'

const override = {
  text: '12 proofs at once',
  match: 'proofs',
  comparison_text: '12',
  tiers: ['legend'],
}

// The first row replaces the text because 'legend_single' and 'legend' share a base code. The
// second fails on the plan, the third because no benefit contains 'stems'.
it.each([
  { target: 'legend_single', match: 'proofs', gets: '12 proofs at once' },
  { target: 'artist', match: 'proofs', gets: '1 proofs a month' },
  { target: 'legend', match: 'stems', gets: '1 proofs a month' },
])(
  'while a campaign replaces the benefit "$match" of the plan "$target", the plan "legend" has "$gets"',
  ({ target, match, gets }) => {
    const plan = { baseCode: 'legend', benefits: ['MIDI', '1 proofs a month'] } as MembershipPlan
    const campaign = { target_tier_code: target, member_benefit_override: { ...override, match } }
    expect(applyBenefitOverride(plan, campaign)).toEqual(['MIDI', gets])
    // The new text has to go into a copy, never into the plan itself.
    expect(plan.benefits[1]).toBe('1 proofs a month')
  },
)

it('a campaign changes the comparison only for its own plans', () => {
  const rows: { label: string; values: Record<string, string> }[] = [
    { label: 'MIDI', values: { legend: '✓' } },
    { label: 'proofs', values: { artist: '0', legend: '1' } },
  ]
  const changed = { label: 'proofs', values: { artist: '0', legend: '12' } }
  expect(applyComparisonOverride(rows, { member_benefit_override: override })).toEqual([
    rows[0],
    changed,
  ])
  // Compares by identity: without a campaign the same array must come back.
  expect(applyComparisonOverride(rows, undefined)).toBe(rows)
})

// Only the first row meets all conditions. The others have a day that February lacks, a date
// without a time, a change one second after the present, and a membership that began after the
// change.
it.each([
  { cutover: '2026-02-01 09:00:00', start: '2025-06-01 00:00:00', date: '2026.02.01' },
  { cutover: '2026-02-30 10:00:00', start: '2025-06-01 00:00:00', date: '' },
  { cutover: '2026-02-01', start: '2025-06-01 00:00:00', date: '' },
  { cutover: '2026-03-02 00:00:01', start: '2025-06-01 00:00:00', date: '' },
  { cutover: '2026-02-01 09:00:00', start: '2026-02-02 00:00:00', date: '' },
])(
  'the notice for a yearly plan from $start about a change at $cutover has the date "$date"',
  ({ cutover, start, date }) => {
    const tier = {
      code: 'legend_single',
      duration_unit: 'year',
      credit_planning: { evidence_initial_grant: 12 },
    } as unknown as MembershipProduct
    const held = {
      tier_code: 'legend_single',
      status: 'active',
      start_time: start,
      end_time: '2027-01-01 00:00:00',
    } as MembershipRecord
    // The offset is written out, so the moment is the same in whichever time zone the tests run.
    const now = Date.parse('2026-03-02T00:00:00+08:00')
    expect(annualNoticeDate(cutover, tier, [held], now)).toBe(date)
  },
)

// An id has to be a positive whole number without a leading zero, so '07' and 0 give no key. In a
// valid key the time is reduced to its digits.
it.each([
  [7, '2026-02-01 09:00:00', 'annual_evidence_policy_dismissed_v1:7:20260201090000'],
  ['07', '2026-02-01 09:00:00', ''],
  [0, '2026-02-01 09:00:00', ''],
  [7, undefined, ''],
])('the closed notice of user %j about a change at %j is stored as "%s"', (user, cutover, key) => {
  expect(annualNoticeKey(user, cutover)).toBe(key)
})
