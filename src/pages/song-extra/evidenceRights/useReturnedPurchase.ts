/** Checks a purchase of credits when its buyer returns from another app. Only the server's answer counts. */
import { computed, ref } from 'vue'
import { getClientPlatform } from '@/composables/evidence/usePaymentOptions'
import type { EvidenceEntryContext } from '@/composables/evidence/evidenceEntry'
import { translate } from '@/locales/translate'
import { trackPurchaseConversion } from '@/services/adAttribution'
import { logservClient } from '@/services/logserv'
import { askForOrder } from '@/services/payments/askForOrder'
import { parsePositiveId } from '@/utils/positiveIds'
import type { useRights } from './useRights'

/**
 * Upper limits for one purchase, used when the summary brings no `max` of its own.
 */
const MOST = { ios: 10, android: 99, other: 99 }

/**
 * `read` uses the summary, the pending batches and the payment method held by `rights`, so these
 * should be loaded first. Without a summary, the limits fall back to the defaults and the price to
 * 0.
 */
export function useReturnedPurchase({
  context,
  rights,
}: {
  context(): EvidenceEntryContext
  rights: ReturnType<typeof useRights>
}) {
  const isShown = ref(false)
  const bought = ref(0)

  // Reports the purchase to the analytics and as an ad conversion. Amounts come from the query as
  // text; a missing or unreadable one counts as 0.
  function tell(query: Record<string, string>, tradeNo: string): void {
    const { quota_balance, reserved_quota_balance, product, is_verified } =
      rights.summary.value ?? {}
    const paymentMethod = query.payment_method || 'alipay'
    const revenue = Number(query.total_amount) || 0
    logservClient.track('evidence_quota_purchase_result', {
      ...context(),
      entry_source: context().entry,
      purchase_mode: 'quota_pack',
      result: 'success',
      quota_balance,
      reserved_quota_balance,
      pending_batch_count: rights.pending.value.length,
      product_name: product?.product_name,
      tier_code: product?.tier_code,
      is_verified,
      trade_no: tradeNo,
      return_scene: 'alipay',
      quantity: bought.value,
      unit_amount: Number(query.unit_amount) || 0,
      total_amount: revenue,
      payment_method: paymentMethod,
    })
    const source = 'evidence_quota_alipay_return_success'
    trackPurchaseConversion({ tradeNo, revenue, currency: 'CNY', paymentMethod, source })
  }

  /** Shows the purchase if it is paid. Returns data for the page's analytics. */
  async function read(query: Record<string, string>): Promise<Record<string, unknown>> {
    const tradeNo = query.trade_no ?? ''
    // The server is asked only if the query has a trade number and claims success. The claim alone
    // is not enough to show the purchase.
    const isPaid =
      tradeNo !== '' &&
      query.payment_result === 'success' &&
      (await askForOrder(tradeNo)) === 'paid'
    if (isPaid) {
      // Must be set before `tell`, which reports it as the quantity.
      bought.value = parsePositiveId(query.purchase_quantity) ?? 0
      // A query marked as tracked is not reported a second time, but the purchase is still shown.
      if (query.payment_result_tracked !== '1') tell(query, tradeNo)
      isShown.value = true
      return { quantity: 0, unit_amount: 0, total_amount: 0 }
    }
    const wanted = parsePositiveId(query.restore_quantity)
    const { min = 1, max = MOST[getClientPlatform()] } = rights.summary.value?.quantity_limits ?? {}
    // Brings the wanted quantity into the limits; 0 means that there is none to restore. With
    // limits 1 and 10, a wanted 25 gives min(10, max(1, 25)) = 10.
    const quantity = wanted ? Math.min(max, Math.max(min, wanted)) : 0
    const { unit_amount = 0, apple_unit_amount } = rights.summary.value?.product ?? {}
    const isApple = rights.payment.getSelectedPaymentMethod() === 'apple'
    // Apple's own price applies only when it is present and not 0; otherwise the general price is
    // used.
    const price = (isApple && apple_unit_amount) || unit_amount
    return {
      quantity,
      unit_amount: price,
      total_amount: price * quantity,
      ...(quantity > 0 && { restore_source: 'h5_wechat_mini_program' }),
    }
  }

  return {
    isShown,
    text: computed(() =>
      translate('song_extra.evidence_rights.currently_available_times', {
        value1: bought.value > 0 ? translate('nav.page.added_uses', { value1: bought.value }) : '',
        value2: rights.balance.value,
      }),
    ),
    read,
  }
}
