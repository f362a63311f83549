/** Purchases that the account of the Play store holds and the server may not know of yet. */
import { translate } from '@/locales/translate'
import { getPlugin } from '@/native'
import type { PlayRestoreAnswer } from '@/native/QovaPlayPrices'
import { getAppInfo } from '@/runtime/device'
import { readAuthToken } from '@/utils/authToken'
import { singleFlight } from '@/utils/singleFlight'
import { isGooglePlayBuild } from '@/utils/systemInfo'
import { withinTime } from '@/utils/withinTime'
import { apiClient } from './base/apiClient'
import { failureText } from './base/refusal'
import { unwrap } from './base/unwrap'

const STORE_ANSWERS_WITHIN = 20_000

export interface RestoredPurchases {
  restored: number
  /** Not confirmed by the store yet. */
  pending: number
  failed: number
  /** Why the first of them failed, in words for the user. */
  error?: string
}

type Purchase = PlayRestoreAnswer['purchases'][number]

/**
 * Counts a restore that couldn't even begin as one failure, so callers find the reason in `error`
 * just as they do for a failed purchase.
 */
const nothingBecause = (error: string): RestoredPurchases => ({
  restored: 0,
  pending: 0,
  failed: 1,
  error,
})

/** "paid", "pending", or "inactive" for one that has run out. */
async function verify({ token, type }: Purchase): Promise<string> {
  const answer = await apiClient.post<{ state?: string }>(
    '/serv/api/v1/orders/google-play/verify',
    { purchase_token: token, product_type: type, package_name: getAppInfo().packageName },
  )
  // An answer without a state counts as pending, so the purchase isn't reported as restored.
  return unwrap(answer).state ?? 'pending'
}

const restore = singleFlight(async (): Promise<RestoredPurchases> => {
  const store = getPlugin('QovaPlayPrices')
  // The store answers through a callback, hence the promise. A missing plugin gives undefined, and
  // so does a rejection, so both end at the check below.
  const answer = await withinTime(
    new Promise<PlayRestoreAnswer | undefined>((resolve) =>
      store ? store.restore(resolve) : resolve(undefined),
    ),
    STORE_ANSWERS_WITHIN,
  ).catch(() => undefined)
  if (answer?.code !== 'OK') return nothingBecause(translate('payment.play_unavailable'))

  const result: RestoredPurchases = { restored: 0, pending: 0, failed: 0 }
  // One at a time, and a failure doesn't stop the rest. If four purchases turn out paid, inactive,
  // pending and failing, the result is 1 restored, 1 pending and 1 failed; the inactive one isn't
  // counted.
  for (const purchase of answer.purchases) {
    try {
      const state = await verify(purchase)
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
  // Comes first, so that without a login neither the store nor the server is asked.
  if (!readAuthToken()) {
    return nothingBecause(translate('common.daily_task_modal.login_has_expired_please_log_in'))
  }
  return isGooglePlayBuild() ? restore() : nothingBecause(translate('payment.play_unavailable'))
}
