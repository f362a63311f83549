/** Brings back what the account of this phone's store has bought. */
import { type PlainMessageKey, translate } from '@/locales/translate'
import { showModal } from '@/runtime/feedback'
import { restoreGooglePlayPurchases } from '@/services/googlePlayPurchases'
import { restoreAppStore } from '@/services/payments/appStore'
import type { RestoredPlan } from '@/services/payments/types'
import { isGooglePlayBuild } from '@/utils/systemInfo'
import { formatDateYmd } from '@/utils/time'
import { useAction } from '../useAction'
import { useMembershipData } from '../useMembershipData'

const tell = (content: string, title: PlainMessageKey = 'settings.restore') =>
  showModal({
    title: translate(title),
    content,
    confirmText: translate('payment.ok'),
    showCancel: false,
  })

function describe({ tier_name: name, end_time: end }: RestoredPlan): string {
  const done = name
    ? translate('payment.restore_named', { name })
    : translate('payment.restore_done')
  return end ? `${done}\n\n${translate('payment.valid_until', { date: formatDateYmd(end) })}` : done
}

async function restorePlay(): Promise<void> {
  const { restored, pending, failed, error } = await restoreGooglePlayPurchases()
  if (error) return void tell(error)
  if (pending + failed > 0) return void tell(translate('payment.play_pending'))
  const isFound = restored > 0
  void tell(translate(isFound ? 'payment.restored_successfully' : 'payment.play_restore_empty'))
}

export function useRestore() {
  const { run: restore, isBusy: isRestoring } = useAction(async () => {
    if (isGooglePlayBuild()) await restorePlay()
    else {
      const { confirmed } = await showModal({
        title: translate('settings.restore'),
        content: translate('payment.restore_purchase_confirmation'),
        confirmText: translate('payment.start_recovery'),
        cancelText: translate('common.cancel'),
      })
      if (!confirmed) return
      const plan = await restoreAppStore()
      if (plan) void tell(describe(plan), 'payment.restored_successfully')
      else void tell(translate('payment.no_restorable_subscription_record_found'))
    }
    await useMembershipData().refreshMembershipStatus(true)
  }, 'payment.restore_processing_failed')
  return { restore, isRestoring }
}
