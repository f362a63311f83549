/** Restores the purchases of this phone's store account. */
import { type PlainMessageKey, translate } from '@/locales/translate'
import { hideLoading, showLoading, showModal } from '@/runtime/feedback'
import { restoreGooglePlayPurchases } from '@/services/payments/googlePlayPurchases'
import { restoreAppStore } from '@/services/payments/appStore'
import type { RestoredPlan } from '@/services/payments/types'
import { isGooglePlayBuild } from '@/utils/systemInfo'
import { formatDay } from '@/utils/time'
import { useAction } from '../useAction'
import { useMembershipData } from '../membership/useMembershipData'

const tell = (content: string, title: PlainMessageKey = 'settings.restore') =>
  showModal({
    title: translate(title),
    content,
    confirmText: translate('payment.ok'),
    showCancel: false,
  })

/**
 * A plan with a name and an end time gives the named sentence, a blank line and the date. Without
 * a name the general sentence is used, and without an end time the date is left out.
 */
function describe({ tier_name: name, end_time: end }: RestoredPlan): string {
  const done = name
    ? translate('payment.restore_named', { name })
    : translate('payment.restore_done')
  return end ? `${done}\n\n${translate('payment.valid_until', { date: formatDay(end) })}` : done
}

/** Loads the restored purchases. If that fails, it returns false, but they are still restored. */
async function refresh(): Promise<boolean> {
  try {
    await useMembershipData().refreshMembershipStatus(true)
    return true
  } catch (failure) {
    console.warn('[Payment] what was restored did not load', failure)
    return false
  }
}

async function restorePlay(): Promise<void> {
  const { restored, pending, failed, error } = await restoreGooglePlayPurchases()
  // The refresh runs even if nothing was restored, but its failure is only told when there is
  // something the user should now see. The messages then go by rank: with restored 1 and failed 1,
  // the user reads the pending message and not the one for success.
  if (!(await refresh()) && restored > 0) {
    return void tell(translate('payment.play_refresh_failed'))
  }
  if (error) return void tell(error)
  if (pending + failed > 0) return void tell(translate('payment.play_pending'))
  const isFound = restored > 0
  void tell(translate(isFound ? 'payment.restored_successfully' : 'payment.play_restore_empty'))
}

async function restoreApple(): Promise<void> {
  const { confirmed } = await showModal({
    title: translate('settings.restore'),
    content: translate('payment.restore_purchase_confirmation'),
    confirmText: translate('payment.start_recovery'),
    cancelText: translate('common.cancel'),
  })
  if (!confirmed) return
  showLoading(translate('payment.resuming_subscription'))
  // The loading sign goes away before the result dialog opens, and also when the restore fails. A
  // failure skips the rest and reaches useAction, which has the message for it.
  const plan = await restoreAppStore().finally(hideLoading)
  if (plan) void tell(describe(plan), 'payment.restored_successfully')
  else void tell(translate('payment.no_restorable_subscription_record_found'))
  // The dialog above isn't awaited, so loading goes on behind it. The result can be ignored
  // because refresh() logs its own failure and does not throw.
  await refresh()
}

export function useRestore() {
  // The store is chosen on each run. Both paths share one action, so isRestoring covers either of
  // them.
  const { run: restore, isBusy: isRestoring } = useAction(
    () => (isGooglePlayBuild() ? restorePlay() : restoreApple()),
    'payment.restore_processing_failed',
  )
  return { restore, isRestoring }
}
