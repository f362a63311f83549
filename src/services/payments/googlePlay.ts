/** Purchases in the Play store: bought under an order, and verified by the server. */
import { translate } from '@/locales/translate'
import { getPlugin } from '@/native'
import type { PlayOrder, PlayPurchaseAnswer } from '@/native/QovaPlayPrices'
import { getAppInfo } from '@/runtime/device'
import { withinTime } from '@/utils/withinTime'
import { apiClient } from '../base/apiClient'
import { ApiError } from '../base/apiError'
import { readRefusal } from '../base/refusal'
import { unwrap } from '../base/unwrap'
import {
  finalFailure,
  restoreGooglePlayPurchases,
  verifyGooglePlayPurchase,
} from './googlePlayPurchases'
import { PaymentRunning, ReceiptRefused } from './failures'
import type { OnOrder, PaymentOutcome } from './types'

/**
 * Time limit in ms for the store's answer. Passing it makes the outcome 'pending' and not a
 * failure, because the user may have paid all the same.
 */
const ANSWERS_WITHIN = 185_000

/** Makes an order, and buys its product. Returns the outcome if `makeOrder` has one instead of an order. */
export async function buyInPlayStore(
  makeOrder: () => Promise<PlayOrder | PaymentOutcome>,
  /** Set if different goods share the product: then only a purchase for this very order counts. */
  isProductShared = false,
): Promise<PaymentOutcome> {
  // Looked up before the order is made, so that a phone without the store leaves no unused order
  // at the server.
  const store = getPlugin('QovaPlayPrices')
  if (!store) throw new ApiError(translate('payment.play_unavailable'))
  const order = await makeOrder()
  if (typeof order === 'string') return order

  // The store reports its failures as codes. A timeout, or an error thrown by the call itself,
  // becomes undefined and takes the default case below.
  const answer = await withinTime(
    new Promise<PlayPurchaseAnswer>((resolve) => store.purchase(order, resolve)),
    ANSWERS_WITHIN,
  ).catch(() => undefined)
  switch (answer?.code) {
    case 'CANCELLED':
      return 'cancelled'
    case 'OK':
      return verifyBought(order, answer, isProductShared ? order.trade_no : '')
    // The store account has the product already, so its purchases are restored instead of bought.
    // Two restored and one failed still give 'pending', since the failed one may be the product
    // wanted here.
    case 'OWNED': {
      const { restored, pending, failed, error } = await restoreGooglePlayPurchases()
      if (error) throw new ReceiptRefused(error)
      return restored > 0 && pending + failed === 0 ? 'restored' : 'pending'
    }
    case 'FAILED':
      throw new ApiError(translate('payment.payment_failed_try_again_later'))
    case 'INVALID':
      throw new ApiError(translate('payment.product_unavailable'))
    case 'UNAVAILABLE':
      throw new ApiError(translate('payment.play_unavailable'))
    case 'BUSY':
      throw new PaymentRunning()
    default:
      return 'pending'
  }
}

/** Verifies a purchase. An unconfirmed one is verified again each time the app is shown. */
async function verifyBought(
  order: PlayOrder,
  { purchases }: PlayPurchaseAnswer,
  tradeNo: string,
): Promise<PaymentOutcome> {
  // Holds one state for each purchase that contains the ordered product. A single 'paid' wins,
  // even next to 'inactive', which is why it is checked first. If no purchase matches, the list
  // stays empty and the outcome is 'pending'.
  const states: string[] = []
  for (const { token, products } of purchases) {
    if (!products.includes(order.product_id)) continue
    const purchase = { token, type: order.product_type }
    states.push(await verifyGooglePlayPurchase(purchase, tradeNo))
  }
  if (states.includes('paid')) return 'paid'
  if (states.includes('inactive')) throw new ApiError(translate('payment.play_restore_empty'))
  return 'pending'
}

/**
 * Picks the error to show, the most definite first: a final failure, then one worth a retry, then
 * the server's own words. A failure without a status counts as 0, so it misses the 5xx range and,
 * without a server message or retry key, ends as the network hint.
 */
function orderFailure(failure: unknown): ApiError {
  const final = finalFailure(failure, 'payment.product_unavailable')
  if (final) return final
  const { errorKey, serverMessage } = readRefusal(failure)
  const { statusCode: status = 0 } = failure as ApiError
  if (errorKey === 'GOOGLE_PLAY_RETRY' || (status >= 500 && status < 600)) {
    return new ApiError(translate('payment.play_create_failed'))
  }
  return new ApiError(serverMessage || translate('common.network_retry_hint'))
}

/** Buys a plan or credits. */
export const createGooglePlayOrder = (tierId: number, onOrder?: OnOrder): Promise<PaymentOutcome> =>
  buyInPlayStore(async () => {
    const ordering = apiClient.post<PlayOrder>('/serv/api/v1/orders/google-play/create', {
      tier_id: tierId,
      channel: 'overseas_play',
      package_name: getAppInfo().packageName,
    })
    // The catch comes after `unwrap`, so a refusal inside an answer is translated just like a
    // failed request.
    const order = await ordering.then(unwrap).catch((failure: unknown) => {
      throw orderFailure(failure)
    })
    // Checked before `onOrder`, so that the caller isn't told of an order when there is nothing to
    // buy.
    if (order.state === 'already_subscribed') return 'already_subscribed'
    // Told before the store opens, so the caller knows the order even if the store never answers.
    onOrder?.({ tradeNo: order.trade_no })
    return order
  })
