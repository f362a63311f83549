/*
 * Checks how membership records are reduced to one current standing, and how products become the
 * plans on sale. Small factories fill in a valid record or product, so that a case names only the
 * fields it is about. The standing is computed for a fixed time that is passed in, which keeps the
 * results independent of the real clock. The plans depend on the device instead, so the test that
 * changes it puts it back afterwards.
 */
import { afterEach, describe, expect, it, vi } from 'vitest'
import { setDeviceProfile } from '@/runtime/device'
import type { MembershipRecord, SubscriptionProduct } from '@/services/paymentService'
import { buildPlans } from './plans'
import { readStanding, renewingMemberships } from './standing'

/**
 * Months count from 0, so this is 10 March 2026, 00:00 UTC, or 08:00 in UTC+8. A start at 08:01
 * there is therefore one minute ahead.
 */
const NOW = Date.UTC(2026, 2, 10)

/**
 * Active at NOW by default. The given fields come last, so even an explicit `tier_level:
 * undefined` removes the default level.
 */
const record = (fields: Partial<MembershipRecord>): MembershipRecord => ({
  id: 1,
  status: 'active',
  start_time: '2026-01-01',
  end_time: '2026-04-01',
  auto_renew: true,
  tier_name: 'Tier',
  tier_level: 1,
  ...fields,
})

describe('the current membership', () => {
  // Gives the level for the case without one: "gold_single" has to find the product "gold" and
  // take its level 2.
  const gold = { id: 9, code: 'gold', tier_level: 2, price: 1 }
  it.each([
    ['is the one with the highest level', [{ tier_level: 2 }, { tier_level: 3 }], { tierLevel: 3 }],
    [
      'is the one without an end date',
      [{}, { end_time: null }],
      { state: 'active', expireDate: '' },
    ],
    [
      'is the newest of several equal ones',
      [{ id: 1 }, { id: 2, tier_name: 'B' }],
      { membershipName: 'B' },
    ],
    [
      'takes its level from the product code if it has none',
      [{ tier_level: undefined, tier_code: 'gold_single' }],
      { tierLevel: 2 },
    ],
    [
      'is expired after its end date',
      [{ end_time: '2026-03-08' }],
      { state: 'expired', tierLevel: 0, isAutoRenew: false },
    ],
    ['is active on its last day', [{ end_time: '2026-03-10' }], { state: 'active' }],
    [
      'has begun if the phone’s clock is a little slow',
      [{ start_time: '2026-03-10 08:01:00' }], // UTC+8
      { state: 'active' },
    ],
    ['has not begun if it starts tomorrow', [{ start_time: '2026-03-11' }], { state: 'expired' }],
    ['is missing without any records', [], { state: 'non-member' }],
  ])('%s', (_name, records, expected) => {
    expect(readStanding(records.map(record), [gold], NOW)).toMatchObject(expected)
  })
})

// One zone is ahead of UTC and one behind. Midnight UTC on 1 April is still 31 March in Lima, so a
// plain conversion to local time would show the wrong day there.
it.each(['Asia/Tokyo', 'America/Lima'])('a membership ends on the same day in %s', (zone) => {
  vi.stubEnv('TZ', zone)
  expect(readStanding([record({})], [], NOW).expireDate).toBe('Apr 1, 2026')
  vi.unstubAllEnvs()
})

it('finds every membership that renews, even below a higher one', () => {
  const records = [
    { id: 1, tier_level: 1 },
    { id: 2, tier_level: 3, auto_renew: false },
    { id: 3, tier_level: 2 },
    { id: 4, end_time: '2026-03-08' },
    { id: 5, status: 'expired' },
  ]
  const found = renewingMemberships(records.map(record), [], NOW)
  // Highest level first: 3 has level 2 and 1 has level 1. Record 2 doesn't renew, 4 is past its
  // end and 5 has the wrong status.
  expect(found.map(({ id }) => id)).toEqual([3, 1])
})

describe('the plans on sale', () => {
  // Does nothing until a test changes the device. `afterEach` calls it even if that test fails, so
  // iOS prices can't leak into other tests.
  let putBack = () => {}
  afterEach(() => putBack())
  const product = (fields: Partial<SubscriptionProduct>) => ({ id: 1, price: 10, ...fields })

  it('are sorted by their number, with those without one last', () => {
    const products = [{ code: 'b', sort_order: 2 }, { code: 'c' }, { code: 'a', sort_order: 1 }]
    expect(buildPlans(products.map(product)).map(({ id }) => id)).toEqual(['a', 'b', 'c'])
  })

  it('renew automatically if they can, unless their code ends in "_single"', () => {
    const [single, renewing] = buildPlans([
      product({ code: 'year_single', has_continuous: true }),
      product({ id: 7, has_continuous: true }),
    ])
    // The suffix outweighs `has_continuous`, and is cut from the base code. The second product has
    // no code, so its id becomes the text "7".
    expect(single).toMatchObject({ baseCode: 'year', hasContinuous: false, continuous: undefined })
    expect(renewing).toMatchObject({ id: '7', continuous: { id: 7 }, single: undefined })
  })

  it('have the App Store price on iOS, if there is one', () => {
    // A function, because the plans must be built again after the device has changed.
    const prices = () =>
      buildPlans([product({ apple_price: '12.00' }), product({ apple_price: 0 })]).map(
        ({ single }) => single!.price,
      )
    expect(prices()).toEqual([10, 10])
    putBack = setDeviceProfile({ os: 'ios' })
    // "12.00" is read as the number 12, while 0 counts as no App Store price and leaves the normal
    // 10.
    expect(prices()).toEqual([12, 10])
  })
})
