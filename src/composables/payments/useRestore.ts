/** Brings back what the account of this phone's store has bought. */
import { translate } from '@/locales/translate'
import { showModal } from '@/runtime/feedback'
import { restoreGooglePlayPurchases } from '@/services/googlePlayPurchases'
import { restoreAppStore } from '@/services/payments/appStore'
import { isGooglePlayBuild } from '@/utils/systemInfo'
import { useAction } from '../useAction'
import { useMembershipData } from '../useMembershipData'

const tell = (content: string) =>
  showModal({ title: translate('settings.restore'), content, showCancel: false })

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
      })
      if (!confirmed) return
      const isFound = await restoreAppStore()
      const none = 'payment.no_restorable_subscription_record_found'
      void tell(translate(isFound ? 'payment.restored_successfully' : none))
    }
    await useMembershipData().refreshMembershipStatus(true)
  }, 'payment.restore_processing_failed')
  return { restore, isRestoring }
}
