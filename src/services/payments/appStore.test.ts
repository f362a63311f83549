/*
 * Runs buyInAppStore against a fake store, first with errors and then with silence. The payment
 * module is mocked so that the purchase finds the channel from openStore, which hands its
 * callbacks to the test. The fake lists no unfinished transactions, so no earlier purchase affects
 * the outcome.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { leaveForeground } from '@/runtime/lifecycle/app'
import { type AppStoreChannel, listPaymentChannels } from '@/runtime/payment'
import { buyInAppStore } from './appStore'

vi.mock('@/runtime/payment', () => ({
  listPaymentChannels: vi.fn<typeof listPaymentChannels>(),
}))
afterEach(() => void vi.useRealTimers())

type Callbacks = Parameters<AppStoreChannel['purchase']>[1]

/** Installs a fake store, whose replies to a purchase come from `answer`. */
function openStore(answer: (on: Callbacks) => void): void {
  const channel: AppStoreChannel = {
    id: 'appleiap',
    // One product must be found, or the purchase fails before the store is asked.
    requestProducts: async () => [{ productid: 'P', price: 1, pricelocal: '' }],
    purchase: (_purchase, on) => answer(on),
    restoreCompleted() {},
  }
  vi.mocked(listPaymentChannels).mockResolvedValue([channel])
}
const order = async () => ({ trade_no: 'Q1' })

// The second row guards the word boundary in the check for `Code=2`: 2002 begins with 2 but must
// not count as cancelled.
it.each([
  ['SKErrorDomain Code=2', 'cancelled'],
  ['ASDErrorDomain Code=2002', 'Payment failed, please try again later.'],
  ['3532 currently subscribed', 'already_subscribed'],
])('the store’s error "%s" ends a purchase with "%s"', async (errMsg, ends) => {
  vi.spyOn(console, 'warn').mockReturnValue()
  openStore((on) => on.error(Object.assign(new Error(errMsg), { errMsg }) as never))
  expect(await buyInAppStore('P', order).catch(({ message }: Error) => message)).toBe(ends)
})

it('gives up a minute after the user’s return from the store, and then reports no more steps', async () => {
  vi.useFakeTimers()
  let store: Callbacks
  openStore((on) => void (store = on))
  const onStep = vi.fn<(now: string) => void>()
  const onEnd = vi.fn<(outcome: string) => void>()
  void buyInAppStore('P', order, { onStep }).then(onEnd)
  // Lets the steps before the purchase finish, so that the callbacks are there before the user
  // leaves.
  await vi.advanceTimersByTimeAsync(1000)
  const comeBack = leaveForeground()
  await vi.advanceTimersByTimeAsync(300_000)
  comeBack()
  // The five minutes away don't count: 59 seconds after the return the purchase is still open, and
  // at 60 it ends.
  await vi.advanceTimersByTimeAsync(59_000)
  expect(onEnd).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(1000)
  expect(onEnd).toHaveBeenCalledExactlyOnceWith('pending')
  // The late transaction would report 'verifying', but the purchase is over by now, so `onStep`
  // keeps its single 'waiting'.
  store!.transaction({
    transactionIdentifier: 'T',
    transactionReceipt: '',
    transactionDate: '',
    productIdentifier: 'P',
  })
  expect(onStep.mock.calls).toEqual([['waiting']])
})
