/** Sells plans and credits in the way that suits the phone and the wallet, and tells the user the result. */
import { onScopeDispose } from 'vue'
import { type PlainMessageKey, translate } from '@/locales/translate'
import { showModal, showToast } from '@/runtime/feedback'
import { switchTab } from '@/runtime/navigation'
import { mapPaymentMethodForChannel } from '@/services/payments/channels'
import { PaymentRunning, ReceiptRefused, WalletMissing } from '@/services/payments/failures'
import { isWallet, type PaymentMethod, wallets } from '@/services/payments/methods'
import type { PaymentOutcome } from '@/services/payments/types'
import type { CreditPack } from '@/services/paymentService'
import { isGooglePlayBuild, isIosApp } from '@/utils/systemInfo'
import { formatDay } from '@/utils/time'
import {
  loadMembershipEntryContext,
  type MembershipEntryContext,
} from '../membership/membershipEntry'
import { renewSession } from '../renewSession'
import { useAction } from '../useAction'
import { type MembershipPlan, useMembershipData } from '../membership/useMembershipData'
import { lateArrival } from './payOnce'
import { goodsOf, type Sale, sell } from './sell'
import { subscribeInMiniProgram } from './subscribeInMiniProgram'
import { useRestore } from './useRestore'

const tell = (
  title: PlainMessageKey,
  content: string,
  confirm: PlainMessageKey = 'common.confirm',
  until?: Promise<unknown>,
) =>
  showModal(
    { title: translate(title), content, confirmText: translate(confirm), showCancel: false },
    until,
  )

/** Asks the user to link the WeChat account that has to pay. */
async function offerBinding(): Promise<void> {
  const { confirmed } = await showModal({
    title: translate('common.tip'),
    content: translate('profile.credit_history.wechat_authorization_required'),
    confirmText: translate('profile.credit_history.go_binding'),
    showCancel: false,
  })
  if (confirmed) void switchTab('/pages/mine/index')
}

/** The method that this phone can pay with, whatever was chosen before. */
function methodFor(chosen: string): PaymentMethod {
  if (isIosApp()) return 'apple'
  return mapPaymentMethodForChannel(chosen || 'wechat')
}

export function usePurchase(options: {
  /** Called when the purchase has arrived. */
  onBought?(): void
  /** Returns whether the shop is still open. Needed if it can close while its component stays. */
  isOpen?(): boolean
}) {
  let isGone = false
  onScopeDispose(() => (isGone = true))
  const isWanted = () => !isGone && (options.isOpen?.() ?? true)

  const {
    membershipInfo,
    userMemberships,
    fetchData,
    refreshMembershipStatus,
    refreshAfterMembershipChange,
  } = useMembershipData()
  const { restore } = useRestore()

  /** Offers to restore a plan that the user's store account already has. */
  async function offerRestore(title: PlainMessageKey, content: string): Promise<void> {
    const { confirmed } = await showModal({
      title: translate(title),
      content,
      confirmText: translate('payment.restore_subscription'),
      cancelText: translate('credits.recharge.got'),
    })
    if (confirmed) void restore()
  }

  const load = (before: typeof membershipInfo) =>
    void refreshAfterMembershipChange(before).catch((error: unknown) =>
      console.warn('[Payment] what was bought did not load', error),
    )

  /** Follows a payment that isn't booked yet, while the user goes on. */
  async function welcomeLater(
    arrival: Promise<void>,
    before: typeof membershipInfo,
    isKnown: boolean,
  ): Promise<void> {
    await arrival
    load(before)
    if (isKnown) return
    showToast(translate('common.payment_success'), { icon: 'success' })
    options.onBought?.() // at once, so that nobody buys it again
  }

  /** Tells the user the outcome. Returns true if something was bought, restored or had been paid for before. */
  async function purchase(sale: Omit<Sale, 'isWanted'>, thanks: PlainMessageKey): Promise<boolean> {
    const before = { ...membershipInfo }
    let outcome: PaymentOutcome | undefined
    let arrival: Promise<void>
    try {
      outcome = await sell({ ...sale, isWanted })
    } finally {
      arrival = lateArrival(goodsOf(sale.tierId))
      void welcomeLater(arrival, before, outcome === 'paid')
    }
    const isPlay = isGooglePlayBuild()
    if (outcome === 'cancelled' || outcome === 'deferred') return false
    if (outcome === 'pending') {
      await tell(
        isPlay ? 'payment.pending_confirmation' : 'credits.recharge.payment_confirmed',
        translate(
          isPlay ? 'payment.play_pending' : 'ui.douyin_app_pay.please_check_the_order_and_rights',
        ),
        'credits.recharge.got',
        arrival,
      )
      return false
    }
    if (outcome === 'already_subscribed') {
      if (isPlay) {
        await tell('payment.subscribed', translate('payment.active_google_subscription_hint'))
      } else await offerRestore('common.tip', translate('payment.apple_already_subscribed_hint'))
      return false
    }
    if (outcome === 'arrived') {
      const news = translate('payment.earlier_payment_arrived')
      void tell('common.payment_success', news, 'credits.recharge.got')
      load(before)
      options.onBought?.()
      return true
    }
    const words = outcome === 'restored' ? 'payment.restored_successfully' : thanks
    showToast(translate(words), { icon: 'success' })
    try {
      await refreshAfterMembershipChange(before)
    } catch (error) {
      console.warn('[Payment] what was bought did not load', error)
      if (isPlay) await tell('common.payment_success', translate('payment.play_refresh_failed'))
    }
    options.onBought?.()
    return true
  }

  const failed = (text: string, error: unknown) => {
    if (renewSession(error)) return
    if (error instanceof PaymentRunning) return showToast(text)
    if (error instanceof WalletMissing) return void tell('common.tip', text)
    if (error instanceof ReceiptRefused) {
      const warning = translate('payment.do_not_repeat', { message: text })
      return void tell('credits.recharge.verification_failed', warning, 'credits.recharge.got')
    }
    // The server's words, as this refusal has no key.
    if (/授权|OpenID/.test(text)) return void offerBinding()
    void tell('profile.credit_history.payment_failed', text)
    void fetchData() // the plan may no longer be on sale
  }

  /**
   * Finds an active membership that rules out buying this renewing plan. In the App Store, that includes
   * one whose renewal was cancelled.
   */
  const heldPlan = (productId: number) =>
    userMemberships.value.find(
      ({ status, tier_id, auto_renew: renews }) =>
        status === 'active' && tier_id === productId && (renews || isIosApp()),
    )

  const { run: buyPlan, isBusy: isBuyingPlan } = useAction(
    async (plan: MembershipPlan, chosen: string, context?: MembershipEntryContext | null) => {
      const product = plan.continuous ?? plan.single
      if (!product) return showToast(translate('payment.invalid_product_configuration'))
      const entry = context ?? loadMembershipEntryContext()
      const method = methodFor(chosen)
      const renews = product === plan.continuous
      const renewal = renews && isWallet(method) ? wallets[method].renewal : undefined
      if (typeof renewal === 'object') return showToast(translate(renewal.refusal))
      // The user may have bought it elsewhere, or in a mini program that the app hears nothing from.
      if (renews) await refreshMembershipStatus(true).catch(() => {})
      const held = renews && heldPlan(product.id)
      if (held) {
        const until = formatDay(held.end_time)
        if (!isIosApp()) {
          const hint = translate('membership.renewal_date', { value1: until })
          return void (await tell('payment.subscribed', hint))
        }
        const facts = { value1: held.tier_name, value2: until }
        const hint = translate('payment.active_apple_subscription_hint', facts)
        return offerRestore('payment.subscribed', hint)
      }
      if (renewal === 'miniProgram') return subscribeInMiniProgram(product.id, entry)
      const { id: tierId, apple_product_id: appleProductId } = product
      const sale = { kind: 'plan', tierId, appleProductId, method, context: entry } as const
      return void (await purchase(sale, 'common.payment_success'))
    },
    'payment.payment_failed_try_again_later',
    failed,
  )

  const { run: buyPack, isBusy: isBuyingPack } = useAction(
    ({ id: tierId, apple_product_id: appleProductId }: CreditPack, chosen: string) =>
      purchase(
        { kind: 'pack', tierId, appleProductId, method: methodFor(chosen) },
        'profile.credit_history.recharge_successful',
      ),
    'profile.credit_history.recharge_failed',
    failed,
  )

  return {
    buyPlan,
    isBuyingPlan,
    buyPack,
    isBuyingPack,
    /** True if the plan renews by itself and the user already has it, so that it can't be bought again. */
    isHeld: ({ continuous }: MembershipPlan) =>
      continuous !== undefined && heldPlan(continuous.id) !== undefined,
  }
}
