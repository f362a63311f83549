/** Purchases in the phone's Play store account that the server may not know of yet. */
import { type PlainMessageKey, translate } from '@/locales/translate'
import { getPlugin } from '@/native'
import type { PlayRestoreAnswer } from '@/native/QovaPlayPrices'
import { getAppInfo } from '@/runtime/device'
import { readAuthToken } from '@/utils/authToken'
import { singleFlight } from '@/utils/singleFlight'
import { isGooglePlayBuild } from '@/utils/systemInfo'
import { withinTime } from '@/utils/withinTime'
import { apiClient } from '../base/apiClient'
import { ApiError } from '../base/apiError'
import { failureText } from '../base/refusal'
import { unwrap } from '../base/unwrap'
import { ReceiptRefused } from './failures'

const STORE_ANSWERS_WITHIN = 20_000

export interface RestoredPurchases {
  restored: number
  /** Number of purchases that aren't confirmed yet. */
  pending: number
  failed: number
  /** The reason for the first failure, as text for the user. */
  error?: string
}

type Purchase = PlayRestoreAnswer['purchases'][number]

const nothingBecause = (error: string): RestoredPurchases => ({
  restored: 0,
  pending: 0,
  failed: 1,
  error,
})

/** Returns an error if repeating the request is of no use, and undefined if another try may succeed. */
export function finalFailure(failure: unknown, ifRefused: PlainMessageKey): ApiError | undefined {
  const { statusCode: status = 0 } = failure as ApiError
  const isSignedOut = status === 401
  if (!isSignedOut && ![400, 403, 404].includes(status)) return undefined
  const key = isSignedOut ? 'common.daily_task_modal.login_has_expired_please_log_in' : ifRefused
  return new ApiError(translate(key))
}

/**
 * Returns "paid", "inactive" for an expired purchase, or "pending", also if the server can't be asked. Throws
 * if the server refuses the purchase.
 */
export async function verifyGooglePlayPurchase(
  { token, type }: Purchase,
  tradeNo = '',
): Promise<string> {
  try {
    const answer = await apiClient.post<{ state?: string; trade_no?: string }>(
      '/serv/api/v1/orders/google-play/verify',
      { purchase_token: token, product_type: type, package_name: getAppInfo().packageName },
    )
    const { state = 'pending', trade_no } = unwrap(answer)
    return tradeNo && trade_no !== tradeNo ? 'pending' : state
  } catch (failure) {
    const final = finalFailure(failure, 'credits.recharge.payment_verification_failed')
    if (final) throw new ReceiptRefused(final.message)
    console.warn('[Payment] a purchase was not verified', failure)
    return 'pending'
  }
}

const restore = singleFlight(async (): Promise<RestoredPurchases> => {
  const store = getPlugin('QovaPlayPrices')
  const answer = await withinTime(
    new Promise<PlayRestoreAnswer | undefined>((resolve) =>
      store ? store.restore(resolve) : resolve(undefined),
    ),
    STORE_ANSWERS_WITHIN,
  ).catch(() => undefined)
  if (answer?.code !== 'OK') return nothingBecause(translate('payment.play_unavailable'))

  const result: RestoredPurchases = { restored: 0, pending: 0, failed: 0 }
  for (const purchase of answer.purchases) {
    try {
      const state = await verifyGooglePlayPurchase(purchase)
      if (state === 'paid') result.restored++
      else if (state !== 'inactive') result.pending++
    } catch (failure) {
      result.failed++
      result.error ??= failureText(failure, 'payment.play_pending')
    }
  }
  return result
})

/** Never rejects. */
export async function restoreGooglePlayPurchases(): Promise<RestoredPurchases> {
  if (!readAuthToken()) {
    return nothingBecause(translate('common.daily_task_modal.login_has_expired_please_log_in'))
  }
  return isGooglePlayBuild() ? restore() : nothingBecause(translate('payment.play_unavailable'))
}
