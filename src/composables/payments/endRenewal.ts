/** Lets the user end a plan that renews by itself: here, or in the store that renews it. */
import { useMembershipData } from '@/composables/membership/useMembershipData'
import { translate } from '@/locales/translate'
import { getAppInfo } from '@/runtime/device'
import { showModal, showToast } from '@/runtime/feedback'
import { buildUrl, openOutside } from '@/runtime/navigation'
import type { MembershipRecord } from '@/services/paymentService'
import { buildEnv } from '@/utils/buildEnv'
import { singleFlight } from '@/utils/singleFlight'
import { formatDay } from '@/utils/time'

/**
 * Leads the user to the subscription page of the store. Nothing is cancelled on our server here,
 * and the function doesn't learn what the user does there.
 */
async function openStoreSubscriptions(store: 'apple' | 'google_play'): Promise<void> {
  // Only Apple's page is announced by a dialog. Its cancel button just closes the hint, and the
  // user stays in the app.
  if (store === 'apple') {
    const { confirmed } = await showModal({
      title: translate('membership.go_apple_subscription_management'),
      content: translate('membership.apple_cancel_subscription_hint'),
      cancelText: translate('chat.file_picker.i_understand'),
      confirmText: translate('membership.go_management'),
    })
    if (!confirmed) return
  }
  // Google's address gets the package name of this app as a parameter, while Apple's is opened as
  // it is.
  const url =
    store === 'apple'
      ? buildEnv.APPLE_SUBSCRIPTIONS_URL
      : buildUrl(buildEnv.GOOGLE_SUBSCRIPTIONS_URL, { package: getAppInfo().packageName })
  // If the page can't be opened, the toast names the way through the system settings, and the
  // promise still resolves.
  await openOutside(url).catch(() =>
    showToast(translate('membership.go_system_subscription_settings_close')),
  )
}

/** Asks only once, however often it is tapped. */
export const endRenewal = singleFlight(async (plan: MembershipRecord): Promise<void> => {
  // Upper and lower case don't matter, so "Apple" counts as "apple". A plan without a source takes
  // the path through our own server.
  const source = plan.source?.toLowerCase()
  if (source === 'apple' || source === 'google_play') return openStoreSubscriptions(source)
  const hint = translate('membership.manage.disable_renewal_confirmation', {
    value1: formatDay(plan.end_time),
  })
  const { confirmed } = await showModal({
    title: translate('membership.manage.confirm_turn_off_automatic_renewal'),
    content: `${plan.tier_name}\n${hint}`,
    cancelText: translate('membership.manage.not_closed_yet'),
    confirmText: translate('membership.manage.confirm_close'),
  })
  if (!confirmed) return
  const { success, message } = await useMembershipData().cancelAutoRenew(plan.id)
  // The message is shown after a failure too; only the icon depends on success.
  showToast(message, success ? { icon: 'success' } : undefined)
})
