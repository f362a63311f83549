/*
 * Sells through the real `sell` and `payOnce`, with the wallet and the reporting replaced, and
 * checks what is reported for a paid order. Each row of the table combines a kind, a wallet and an
 * entry with the source and the events that must follow.
 */
import { expect, it, vi } from 'vitest'
import * as adAttribution from '@/services/adAttribution'
import { logservClient } from '@/services/logserv'
import * as wallets from '@/services/payments/payByWallet'
import { paymentService } from '@/services/paymentService'
import { normalizeMembershipEntryContext } from '../membership/membershipEntry'
import { sell } from './sell'

// With `spy`, the modules keep their real code until a test replaces single functions.
vi.mock('@/services/adAttribution', { spy: true })
vi.mock('@/services/payments/payByWallet', { spy: true })

/**
 * The first event belongs to the opened order, the second to the payment.
 */
const ofPlan = ['membership_payment_page_view', 'membership_pay_success']

it.each([
  {
    kind: 'plan',
    method: 'wechat',
    entry: 'badge',
    source: 'android_wechat_pay_success',
    events: [...ofPlan, 'membership_badge_pay_success'],
  },
  {
    kind: 'plan',
    method: 'alipay',
    entry: 'chat',
    source: 'android_alipay_success',
    events: ofPlan,
  },
  {
    kind: 'pack',
    method: 'wechat',
    entry: '',
    source: 'credit_app_wechat_pay_success',
    events: [],
  },
] as const)('reports a $kind paid by $method as $source', async (sale) => {
  // The spies on the modules are shared by the rows, so calls from an earlier row would break the
  // "exactly once" below.
  vi.clearAllMocks()
  const track = vi.spyOn(logservClient, 'track').mockReturnValue()
  vi.mocked(adAttribution.trackPurchaseConversion).mockReturnValue()
  vi.mocked(wallets.payByWallet).mockImplementation(async (_method, _makeOrder, on) => {
    // The order must be announced before "paid" is returned, as a sale without a trade number
    // isn't reported.
    on?.order?.({ tradeNo: 'Q1' })
    return 'paid'
  })
  // The server confirms the payment at the first question, so `payOnce` can drop the open order.
  const paid = { status: 20000, data: { status: 'paid' } }
  vi.spyOn(paymentService, 'getOrderStatus').mockResolvedValue(paid)
  const { kind, method, entry, source, events } = sale
  const context = normalizeMembershipEntryContext({ entry })
  await sell({ kind, tierId: 4, method, context, isWanted: () => true })

  expect(track.mock.calls.map(([event]) => event)).toEqual(events)
  expect(adAttribution.trackPurchaseConversion).toHaveBeenCalledExactlyOnceWith({
    tradeNo: 'Q1',
    paymentMethod: method,
    tierId: 4,
    source,
  })
})
