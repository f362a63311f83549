/** Purchases in the Play store: bought under an order, and verified by the server. */
import { translate } from '@/locales/translate'
import { getPlugin } from '@/native'
import type { PlayOrder, PlayPurchaseAnswer } from '@/native/QovaPlayPrices'
import { getAppInfo } from '@/runtime/device'
import { withinTime } from '@/utils/withinTime'
import { apiClient } from '../base/apiClient'
import { ApiError } from '../base/apiError'
import { unwrap } from '../base/unwrap'
import { restoreGooglePlayPurchases } from '../googlePlayPurchases'
import { onePayment } from './onePayment'
import type { PaymentOutcome } from './types'

const ANSWERS_WITHIN = 185_000

/** Buys what the server has ordered; an order that needs no purchase answers how it ended. */
export function buyInPlayStore(
  makeOrder: () => Promise<PlayOrder | PaymentOutcome>,
): Promise<PaymentOutcome> {
  return onePayment(async () => {
    const store = getPlugin('QovaPlayPrices')
    if (!store) throw new ApiError(translate('payment.play_unavailable'))
    const order = await makeOrder()
    if (typeof order === 'string') return order

    const answer = await withinTime(
      new Promise<PlayPurchaseAnswer>((resolve) => store.purchase(order, resolve)),
      ANSWERS_WITHIN,
    ).catch(() => undefined)
    if (!answer) return 'pending'
    switch (answer.code) {
      case 'CANCELLED':
        return 'cancelled'
      case 'OK':
        return verifyAll()
      case 'OWNED': {
        const { restored } = await restoreGooglePlayPurchases()
        return restored > 0 ? 'restored' : 'already_subscribed'
      }
      case 'INVALID':
        throw new ApiError(translate('payment.product_unavailable'))
      case 'UNAVAILABLE':
        throw new ApiError(translate('payment.play_unavailable'))
      default:
        throw new ApiError(translate('payment.payment_failed_try_again_later'))
    }
  })
}

/** The store knows the buyer of an order by the server's own name for them. */
export const createGooglePlayOrder = (tierId: number): Promise<PaymentOutcome> =>
  buyInPlayStore(async () => {
    const order = unwrap(
      await apiClient.post<PlayOrder>('/serv/api/v1/orders/google-play/create', {
        tier_id: tierId,
        channel: 'overseas_play',
        package_name: getAppInfo().packageName,
      }),
    )
    return order.state === 'already_subscribed' ? 'already_subscribed' : order
  })

/** What isn't confirmed now is verified again each time the app is shown. */
async function verifyAll(): Promise<PaymentOutcome> {
  const { restored, pending, failed } = await restoreGooglePlayPurchases()
  return restored > 0 && pending === 0 && failed === 0 ? 'paid' : 'pending'
}
