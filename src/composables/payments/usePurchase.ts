/** Buying plans and credits: one road for each phone and wallet, and the same words at its end. */
import { type PlainMessageKey, translate } from '@/locales/translate'
import { hideLoading, showLoading, showModal, showToast } from '@/runtime/feedback'
import { listShareServices, openMiniProgram } from '@/runtime/share'
import { trackPurchaseConversion } from '@/services/adAttribution'
import { failureText } from '@/services/base/refusal'
import { unwrap } from '@/services/base/unwrap'
import { buyInAppStore } from '@/services/payments/appStore'
import { mapPaymentMethodForChannel, paymentSurfaces } from '@/services/payments/channels'
import { createGooglePlayOrder } from '@/services/payments/googlePlay'
import { payByWallet } from '@/services/payments/payByWallet'
import type { PaymentMethod, PaymentOutcome, WalletMethod } from '@/services/payments/types'
import { type CreditPack, paymentService } from '@/services/paymentService'
import { buildEnv } from '@/utils/buildEnv'
import { encodeQueryString } from '@/utils/queryString'
import { detectAppPlatform, isGooglePlayBuild, isIosApp } from '@/utils/systemInfo'
import {
  loadMembershipEntryContext,
  type MembershipEntryContext,
  normalizeMembershipEntryContext,
  trackMembershipFunnel,
} from '../membershipEntry'
import { useAction } from '../useAction'
import { whereApplePurchasesAllowed } from './applePurchaseRestriction'
import { type MembershipPlan, useMembershipData } from '../useMembershipData'

const tell = (
  title: PlainMessageKey,
  content: string,
  confirm: PlainMessageKey = 'common.confirm',
) =>
  showModal({
    title: translate(title),
    content,
    confirmText: translate(confirm),
    showCancel: false,
  })

interface Sale {
  tierId: number
  appleProductId?: string
  method: PaymentMethod
  /** Sent with the order, so that it is known where the wish arose. */
  context?: MembershipEntryContext | null
}

/** The method that this phone can pay with, whatever was chosen before. */
export function methodFor(chosen: string): PaymentMethod {
  if (isIosApp()) return 'apple'
  return mapPaymentMethodForChannel(chosen || 'wechat')
}

async function sell({ tierId, appleProductId, method, context }: Sale): Promise<PaymentOutcome> {
  if (method === 'google_play') return createGooglePlayOrder(tierId)
  const entry = normalizeMembershipEntryContext(context) ?? undefined
  const makeOrder = async () => unwrap(await paymentService.createOrder(tierId, method, entry))
  let tradeNo = ''
  const onOrder = (ordered: string) => {
    tradeNo = ordered
    const payment_surface = paymentSurfaces[method]
    const platform = detectAppPlatform()
    const facts = { tier_id: tierId, payment_method: method, payment_surface, platform }
    trackMembershipFunnel('payment_page', entry, { ...facts, trade_no: tradeNo })
  }
  showLoading(translate('credits.recharge.creating_order'))
  try {
    if (method !== 'apple') {
      const outcome = await payByWallet(method as WalletMethod, makeOrder, (ordered) => {
        hideLoading()
        onOrder(ordered)
      })
      if (outcome === 'paid' && tradeNo) {
        const source = `${paymentSurfaces[method].replace('_payment', '')}_success`
        const facts = { trade_no: tradeNo, payment_method: method, tier_id: tierId, source }
        trackMembershipFunnel('pay_success', entry, facts)
        trackPurchaseConversion({ tradeNo, paymentMethod: method, tierId, source })
      }
      return outcome
    }
    if (!appleProductId) {
      showToast(translate('credits.recharge.product_not_currently_support_apple_pay'))
      return 'cancelled'
    }
    return await whereApplePurchasesAllowed(() =>
      buyInAppStore(appleProductId, makeOrder, {
        onOrder,
        onStep: (now) =>
          showLoading(translate(now === 'waiting' ? 'common.payment_wait' : 'common.verifying')),
      }),
    )
  } finally {
    hideLoading()
  }
}

export function usePurchase(options: {
  /** Once what was bought is there. */
  onBought?(): void
}) {
  const { membershipInfo, refreshAfterMembershipChange } = useMembershipData()

  /** Answers whether something new has been bought. */
  async function finish(
    outcome: PaymentOutcome,
    before: typeof membershipInfo,
    thanks: PlainMessageKey,
  ): Promise<boolean> {
    if (outcome === 'pending') {
      await tell(
        'credits.recharge.payment_confirmed',
        isGooglePlayBuild()
          ? translate('payment.play_pending')
          : translate('ui.douyin_app_pay.please_check_the_order_and_rights'),
        'credits.recharge.got',
      )
      // It may be booked while the user reads.
      void refreshAfterMembershipChange(before).catch(() => {})
      return false
    }
    if (outcome === 'already_subscribed') {
      await tell(
        'payment.subscribed',
        translate(
          isGooglePlayBuild()
            ? 'payment.active_google_subscription_hint'
            : 'payment.apple_already_subscribed_hint',
        ),
      )
      return false
    }
    if (outcome === 'cancelled') return false
    showToast(translate(outcome === 'restored' ? 'payment.restored_successfully' : thanks), {
      icon: 'success',
    })
    await refreshAfterMembershipChange(before).catch((error: unknown) => {
      console.warn('[Payment] what was bought did not load', error)
    })
    options.onBought?.()
    return true
  }

  const failed = (text: string) => void tell('profile.credit_history.payment_failed', text)

  const { run: buyPlan, isBusy: isBuyingPlan } = useAction(
    async (plan: MembershipPlan, chosen: string, context?: MembershipEntryContext | null) => {
      const product = plan.continuous ?? plan.single
      if (!product) return showToast(translate('payment.invalid_product_configuration'))
      const entry = context ?? loadMembershipEntryContext()
      const method = methodFor(chosen)
      const renews = product === plan.continuous
      if (renews && method === 'douyin_app') {
        return showToast(translate('payment.douyin_subscription_unsupported'))
      }
      if (renews && method === 'alipay') {
        return showToast(translate('payment.alipay_subscription_unsupported'))
      }
      const before = { ...membershipInfo }
      if (renews && method === 'wechat') return subscribeInMiniProgram(product.id, entry)
      const { id: tierId, apple_product_id: appleProductId } = product
      const outcome = await sell({ tierId, appleProductId, method, context: entry })
      return void (await finish(outcome, before, 'common.payment_success'))
    },
    'payment.payment_failed_try_again_later',
    failed,
  )

  const { run: buyPack, isBusy: isBuyingPack } = useAction(
    async (pack: CreditPack, chosen: string) => {
      const before = { ...membershipInfo }
      const method = methodFor(chosen)
      const outcome = await sell({
        tierId: pack.id,
        appleProductId: pack.apple_product_id,
        method,
      })
      return finish(outcome, before, 'profile.credit_history.recharge_successful')
    },
    'profile.credit_history.recharge_failed',
    failed,
  )

  return { buyPlan, isBuyingPlan, buyPack, isBuyingPack }
}

/** Payment and contract happen there; the app hears of them when it is shown again. */
async function subscribeInMiniProgram(
  tierId: number,
  context: MembershipEntryContext | null,
): Promise<void> {
  const services = await listShareServices().catch(() => [])
  if (!services.some(({ installed }) => installed)) {
    await tell('common.tip', translate('payment.make_sure_wechat_installed'))
    return
  }
  if (!buildEnv.MINI_PROGRAM_ID.startsWith('gh_')) {
    await tell('common.tip', translate('payment.mini_program_config_invalid'))
    return
  }
  const facts = {
    tier_id: tierId,
    payment_method: 'wechat',
    payment_surface: 'wechat_mini_program',
    platform: detectAppPlatform(),
    purchase_type: 'continuous',
    trade_no: '',
  }
  trackMembershipFunnel('payment_page', context, facts)
  const entry = context ? `&${encodeQueryString(context)}` : ''
  const path = `pages/index/index?tierId=${tierId}&continuous=1${entry}`
  const { membershipInfo, refreshAfterMembershipChange } = useMembershipData()
  const before = { ...membershipInfo }
  try {
    await openMiniProgram({ id: buildEnv.MINI_PROGRAM_ID, path, type: 0 })
  } catch (error) {
    console.warn('[Payment] the mini program did not open', failureText(error, 'common.failed'))
    return
  }
  await refreshAfterMembershipChange(before).catch(() => {})
}
