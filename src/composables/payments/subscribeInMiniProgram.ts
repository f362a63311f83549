/** Plans that renew in WeChat: payment and contract happen in its mini program. */
import { translate } from '@/locales/translate'
import { wasCancelled } from '@/runtime/error'
import { showModal, showToast } from '@/runtime/feedback'
import { listShareServices, openMiniProgram } from '@/runtime/share'
import { buildEnv } from '@/utils/buildEnv'
import { encodeQueryString } from '@/utils/queryString'
import { detectAppPlatform } from '@/utils/systemInfo'
import { type MembershipEntryContext, trackMembershipFunnel } from '../membership/membershipEntry'
import { useMembershipData } from '../membership/useMembershipData'

/**
 * The content comes in already translated, and the dialog offers only a confirm button, so callers
 * need not look at its answer.
 */
const tell = (content: string) =>
  showModal({
    title: translate('common.tip'),
    content,
    confirmText: translate('common.confirm'),
    showCancel: false,
  })

/** Opens the mini program, then checks whether the membership has changed. */
export async function subscribeInMiniProgram(
  tierId: number,
  context: MembershipEntryContext | null,
): Promise<void> {
  // A failed listing becomes undefined, which keeps "the list could not be read" apart from "it
  // was read, but nothing in it is installed". The two cases get different messages below.
  const services = await listShareServices().catch(() => undefined)
  if (!services?.some(({ installed }) => installed)) {
    const reason = services ? 'make_sure_wechat_installed' : 'wechat_service_unavailable'
    await tell(translate(`payment.${reason}`))
    return
  }
  if (!buildEnv.MINI_PROGRAM_ID.startsWith('gh_')) {
    await tell(translate('payment.mini_program_config_invalid'))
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
  // Tracked only after both checks have passed, so an attempt that is turned away above does not
  // count as a visit to the payment page.
  trackMembershipFunnel('payment_page', context, facts)
  const entry = context ? `&${encodeQueryString(context)}` : ''
  const path = `pages/index/index?tierId=${tierId}&continuous=1${entry}`
  const { membershipInfo, refreshAfterMembershipChange } = useMembershipData()
  // A copy, because a later refresh may update membershipInfo in place, and the comparison below
  // would then find no difference.
  const before = { ...membershipInfo }
  try {
    await openMiniProgram({ id: buildEnv.MINI_PROGRAM_ID, path, type: 0 })
  } catch (error) {
    console.warn('[Payment] the mini program did not open', error)
    // a user who closes it needs no message
    if (!wasCancelled(error)) await tell(translate('payment.failed_jump_applet'))
    return
  }
  // Not awaited: the caller gets control back once the mini program has opened. Opening it proves
  // no payment, so success is shown only if the expiry date or the name has changed. A failed
  // refresh stays silent.
  void refreshAfterMembershipChange(before)
    .then(({ expireDate, membershipName }) => {
      if (expireDate === before.expireDate && membershipName === before.membershipName) return
      showToast(translate('payment.payment_successful_membership_updated'), { icon: 'success' })
    })
    .catch(() => {})
}
