/*
 * Checks how typed codes are normalised, which of them are sent, and how an answer of "already
 * redeemed" is understood. The tests run the real composable against a stubbed redeem request and
 * a user who counts as signed in. The events it emits are collected in one shared array, which is
 * emptied before each test.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { appEvents } from '@/runtime/events'
import { buildApiError } from '@/services/base/apiError'
import { redemptionApi } from '@/services/redemptionApi'
import { writeAuthToken } from '@/utils/authToken'
import { formatCode, useRedemption } from './useRedemption'

// Vitest hoists this call above the imports, so `useRedemption` gets the stub. Since `onLogout`
// does nothing here, clearing on logout isn't covered.
vi.mock('@/composables/useAuth', () => ({
  onLogout: () => {},
  useAuth: () => ({ isAuthenticated: () => true }),
}))
writeAuthToken('noor')

const told: string[] = []
/**
 * In the order in which `succeed` emits them, as the last test compares the whole list.
 */
const events = ['membership-data-changed', 'credit-data-changed', 'evidence-data-changed'] as const
for (const name of events) appEvents.on(name, () => void told.push(name))
beforeEach(() => void told.splice(0))

const reward = { type: 'credit', title: 'Credits', value: 500 }
const answer = (idempotent: boolean) => ({
  status: 20000,
  data: { idempotent, batch_no: 'B', rewards: [reward] },
})

// The second code is cut after 16 letters and digits, which drops "ANDMORE".
it.each([
  ['qova arti!st30 days', 'QOVA-ARTI-ST30-DAYS'],
  ['QOVA--ARTIST30DAYSANDMORE', 'QOVA-ARTI-ST30-DAYS'],
  ['-- ', ''],
])('formats %j as %j', (typed, shown) => expect(formatCode(typed)).toBe(shown))

// The first code has 15 characters instead of 16, the second has 16 but the wrong prefix.
it.each(['QOVA-ARTI-ST30-DAY', 'ARTI-QOVA-ST30-DAYS'])(
  'doesn’t send the invalid code %j',
  async (typed) => {
    const redeem = vi.spyOn(redemptionApi, 'redeem')
    const { code, submit } = useRedemption(() => 'direct')
    code.value = typed
    await submit()
    expect(redeem).not.toHaveBeenCalled()
  },
)

// A failed connection leaves open whether the code was redeemed, so the same tap asks again and
// the reward is shown. "Busy" is a definite refusal, so it takes a second tap, and "already
// redeemed" is then taken literally.
it.each([
  { first: buildApiError({ errMsg: 'request:fail' }), taps: 1, gets: reward },
  { first: buildApiError({ data: { errorKey: 'BUSY', msg: 'Busy' } }), taps: 2, gets: undefined },
])(
  'shows the reward of an already redeemed code only if the first answer was lost',
  async ({ first, taps, gets }) => {
    vi.spyOn(redemptionApi, 'redeem').mockRejectedValueOnce(first).mockResolvedValue(answer(true))
    const { code, submit, error, result } = useRedemption(() => 'direct')
    code.value = 'QOVA-500C-REDI-TS25'
    for (let tap = 0; tap < taps; tap++) await submit()
    expect(result.value?.rewards?.[0]).toEqual(gets)
    expect(error.value).toBe(gets ? '' : 'This code has already been redeemed.')
    expect(told).toEqual(gets ? events : [])
  },
)
