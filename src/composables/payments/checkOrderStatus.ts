/** How an order has ended that its store left open: asked as often as the user wants to know. */
import { translate } from '@/locales/translate'
import { hideLoading, showLoading, showModal, showToast } from '@/runtime/feedback'
import { unwrap } from '@/services/base/unwrap'
import { paymentService } from '@/services/paymentService'
import { singleFlight } from '@/utils/singleFlight'
import { useMembershipData } from '../useMembershipData'

/** "unknown" when the server could not be asked, "unseen" when what was paid for did not load. */
async function ask(tradeNo: string): Promise<'paid' | 'unseen' | 'closed' | 'open' | 'unknown'> {
  showLoading(translate('membership.check_payment_results'), { mask: true })
  let isPaid = false
  try {
    const { status } = unwrap(await paymentService.getOrderStatus(tradeNo))
    if (status === 'closed' || status === 'cancelled') return 'closed'
    if (status !== 'paid') return 'open'
    isPaid = true
    await useMembershipData().refreshAfterMembershipChange()
    return 'paid'
  } catch (error) {
    console.warn('[Payment] an order was not checked', error)
    return isPaid ? 'unseen' : 'unknown'
  } finally {
    hideLoading()
  }
}

const hints = {
  unseen: 'payment.paid_membership_refresh_failed',
  unknown: 'payment.order_query_retry_hint',
  open: 'payment.apple_transaction_unconfirmed',
} as const

/** Answers whether it has been paid. */
export const checkOrderStatus = singleFlight(async (tradeNo: string): Promise<boolean> => {
  for (;;) {
    const status = await ask(tradeNo)
    if (status === 'paid') {
      showToast(translate('payment.payment_successful_membership_updated'), { icon: 'success' })
      return true
    }
    if (status === 'closed') {
      await showModal({
        title: translate('payment.order_closed'),
        content: translate('payment.closed_order_retry_hint'),
        confirmText: translate('credits.recharge.got'),
        showCancel: false,
      })
      return false
    }
    const { confirmed } = await showModal({
      title: translate('payment.pending_confirmation'),
      content: translate(hints[status]),
      confirmText: translate('payment.query_results'),
      cancelText: translate('payment.check_later'),
    })
    if (!confirmed) return false
  }
})
