/** Asks for the result of an order that the store left open, as often as the user wants. */
import { translate } from '@/locales/translate'
import { hideLoading, showLoading, showModal, showToast } from '@/runtime/feedback'
import { askForOrder, type OrderState } from '@/services/payments/askForOrder'
import type { PaymentOutcome } from '@/services/payments/types'
import { singleFlight } from '@/utils/singleFlight'
import { useMembershipData } from '../membership/useMembershipData'

/** Returns "unseen" if the purchase is paid but failed to load. */
async function ask(tradeNo: string): Promise<OrderState | 'unseen'> {
  showLoading(translate('membership.check_payment_results'), { mask: true })
  try {
    const state = await askForOrder(tradeNo)
    // The membership is reloaded before "paid" is returned, so the success toast appears only once
    // the new data is there. If the reload throws, the catch below turns the paid order into
    // "unseen".
    if (state === 'paid') await useMembershipData().refreshAfterMembershipChange()
    return state
  } catch (error) {
    console.warn('[Payment] what was paid did not load', error)
    return 'unseen'
  } finally {
    // This runs before the caller gets the state, so the loading indicator is gone when the next
    // dialog or toast opens.
    hideLoading()
  }
}

/**
 * Holds the states that neither "paid" nor "closed" has ended. A new order state needs an entry
 * here or its own branch in the loop.
 */
const hints = {
  unseen: 'payment.paid_membership_refresh_failed',
  silent: 'payment.order_query_retry_hint',
  open: 'payment.apple_transaction_unconfirmed',
} as const

export const checkOrderStatus = singleFlight(async (tradeNo: string): Promise<PaymentOutcome> => {
  for (;;) {
    const status = await ask(tradeNo)
    if (status === 'paid') {
      showToast(translate('payment.payment_successful_membership_updated'), { icon: 'success' })
      return 'paid'
    }
    if (status === 'closed') {
      await showModal({
        title: translate('payment.order_closed'),
        content: translate('payment.closed_order_retry_hint'),
        confirmText: translate('credits.recharge.got'),
        showCancel: false,
      })
      // For `payOnce` this outcome means that the order can be given up.
      return 'cancelled'
    }
    const { confirmed } = await showModal({
      title: translate('payment.pending_confirmation'),
      content: translate(hints[status]),
      confirmText: translate('payment.query_results'),
      cancelText: translate('payment.check_later'),
    })
    // `payOnce` leaves a deferred order among the open ones, so it is checked before the same
    // goods are sold again.
    if (!confirmed) return 'deferred'
  }
})
