/** Sells one plan or pack, through the wallet or store that pays for it. */
import { translate } from '@/locales/translate'
import { RuntimeError } from '@/runtime/error'
import { hideLoading, showLoading, showToast } from '@/runtime/feedback'
import { trackPurchaseConversion } from '@/services/adAttribution'
import { unwrap } from '@/services/base/unwrap'
import { logservClient } from '@/services/logserv'
import { buyInAppStore } from '@/services/payments/appStore'
import { createGooglePlayOrder } from '@/services/payments/googlePlay'
import {
  type PaymentMethod,
  paymentMethods,
  type WalletMethod,
  wallets,
} from '@/services/payments/methods'
import { payByWallet } from '@/services/payments/payByWallet'
import type { MakeOrder, OnOrder, PaymentOutcome } from '@/services/payments/types'
import { paymentService } from '@/services/paymentService'
import { detectAppPlatform } from '@/utils/systemInfo'
import {
  type MembershipEntryContext,
  normalizeMembershipEntryContext,
  trackMembershipFunnel,
} from '../membership/membershipEntry'
import { whereApplePurchasesAllowed } from './applePurchaseRestriction'
import { checkOrderStatus } from './checkOrderStatus'
import { payOnce } from './payOnce'

export interface Sale {
  kind: 'plan' | 'pack'
  tierId: number
  /**
   * Needed for the method "apple" only. Without it the sale ends as "cancelled" before an order is
   * made.
   */
  appleProductId?: string
  method: PaymentMethod
  /** Sent with the order, to record what led the user to buy. */
  context?: MembershipEntryContext | null
  /** Returns false once the user has left the shop. No wallet opens after that. */
  isWanted(): boolean
}

/** Returns the goods of a plan or pack, as they are stored with open orders. */
export const goodsOf = (tierId: number): string[] => [`tier ${tierId}`]

/**
 * Reports a sale that a wallet has paid. A pack counts only as a conversion. A plan also sends the
 * funnel event, and one more if the user came from the badge, so a plan bought there leads to
 * three reports.
 */
function reportPaid({ kind, tierId, context }: Sale, method: WalletMethod, tradeNo: string): void {
  const source = wallets[method].sources[kind]
  if (kind === 'plan') {
    const facts = { trade_no: tradeNo, payment_method: method, tier_id: tierId, source }
    trackMembershipFunnel('pay_success', context, facts)
    if (context?.entry === 'badge') {
      logservClient.track('membership_badge_pay_success', { ...context, ...facts })
    }
  }
  trackPurchaseConversion({ tradeNo, paymentMethod: method, tierId, source })
}

async function sellByWallet(
  sale: Sale,
  method: WalletMethod,
  makeOrder: MakeOrder,
  onOrder: OnOrder,
): Promise<PaymentOutcome> {
  // Stays empty until the wallet code announces the order, and a payment without a number isn't
  // reported below.
  let tradeNo = ''
  const outcome = await payByWallet(method, makeOrder, {
    order(ordered) {
      // The indicator for creating the order has to go before the wallet opens.
      hideLoading()
      tradeNo = ordered.tradeNo
      onOrder(ordered)
    },
    // This indicator has no counterpart here; the `finally` in `sellByOrder` hides it.
    doubt: () => showLoading(translate('membership.check_payment_results')),
  })
  if (outcome === 'paid' && tradeNo) reportPaid(sale, method, tradeNo)
  return outcome
}

async function sellInAppStore(
  { appleProductId }: Sale,
  makeOrder: MakeOrder,
  onOrder: OnOrder,
): Promise<PaymentOutcome> {
  if (!appleProductId) {
    showToast(translate('credits.recharge.product_not_currently_support_apple_pay'))
    return 'cancelled'
  }
  let tradeNo = ''
  // Tells whether the last step reported by the store was "waiting". A later step sets it back to
  // false.
  let isWaiting = false
  // If the phone forbids purchases, the callback doesn't run, so no order is made and the outcome
  // is "cancelled".
  const outcome = await whereApplePurchasesAllowed(() =>
    buyInAppStore(appleProductId, makeOrder, {
      onOrder(ordered) {
        tradeNo = ordered.tradeNo
        onOrder(ordered)
      },
      onStep(now) {
        isWaiting = now === 'waiting'
        showLoading(translate(isWaiting ? 'common.payment_wait' : 'common.verifying'))
      },
    }),
  )
  // The store hasn't reported a result for this order, but the server may know it by now.
  if (outcome !== 'pending' || !isWaiting) return outcome
  // The answer replaces "pending": it may become "paid", "cancelled" or "deferred", and `payOnce`
  // treats the order accordingly.
  return checkOrderStatus(tradeNo)
}

/** Creates an order on the server, and has it paid in a wallet or the App Store. */
async function sellByOrder(
  sale: Sale,
  method: WalletMethod | 'apple',
  remember: OnOrder,
): Promise<PaymentOutcome> {
  const { kind, tierId } = sale
  const context = normalizeMembershipEntryContext(sale.context) ?? undefined
  // Passed on as a function, so the order is created when the wallet or store code asks for it,
  // not here.
  const makeOrder = async () => unwrap(await paymentService.createOrder(tierId, method, context))
  const onOrder: OnOrder = (order) => {
    // This comes first because it throws once the user has left the shop. The payment page is then
    // not reported, as no wallet opens.
    remember(order)
    if (kind === 'pack') return
    const payment_surface = paymentMethods[method].surface
    const platform = detectAppPlatform()
    const facts = { tier_id: tierId, payment_method: method, payment_surface, platform }
    trackMembershipFunnel('payment_page', context, { ...facts, trade_no: order.tradeNo })
  }
  showLoading(translate('credits.recharge.creating_order'))
  try {
    // The `await` matters: without it, `finally` would hide the indicator while the payment is
    // still running.
    return method === 'apple'
      ? await sellInAppStore(sale, makeOrder, onOrder)
      : await sellByWallet({ ...sale, context }, method, makeOrder, onOrder)
  } finally {
    hideLoading()
  }
}

/**
 * Earlier payments for the same goods are checked first, and the callback runs only if a new
 * payment may start. Each method announces its order through `onOrder`, which stores it before the
 * wallet or store opens.
 */
export function sell(sale: Sale): Promise<PaymentOutcome> {
  const { tierId, method } = sale
  return payOnce({ method, goods: goodsOf(tierId) }, (remember) => {
    const onOrder: OnOrder = (order) => {
      // Thrown before `remember`, so the order isn't stored as open and `payOnce` has nothing to
      // give up.
      if (!sale.isWanted()) throw new RuntimeError('sell:fail cancel', { cancelled: true })
      remember(order)
    }
    // Google Play has its own way to create orders, so the loading indicator and the funnel event
    // of `sellByOrder` don't apply to it.
    return method === 'google_play'
      ? createGooglePlayOrder(tierId, onOrder)
      : sellByOrder(sale, method, onOrder)
  })
}
