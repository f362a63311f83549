import { translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import { settleAppStore } from '@/services/payments/appStore'
import { restoreGooglePlayPurchases } from '@/services/payments/googlePlayPurchases'
import { isPaymentRunning } from '@/services/payments/onePayment'
import { openOrders } from '@/services/payments/openOrders'
import { settleOrders } from '@/services/payments/settleOrders'
import { isGooglePlayBuild, isIosApp } from '@/utils/systemInfo'
import { useAuth } from '../useAuth'
import { useMembershipData } from '../membership/useMembershipData'

/** Tells once of payments that have arrived while the app, or its user, was away. */
export async function welcomePayments(): Promise<void> {
  if (isPaymentRunning() || !(await useAuth().loadUser())) return // a running purchase is reported by its shop
  const granted = isIosApp() ? await settleAppStore() : []
  const { paid } = await settleOrders(openOrders())
  // The App Store may also have sales of orders that this phone doesn't know.
  const isNews = paid.some(({ isTold }) => !isTold) || granted.length > paid.length
  if (isNews) showToast(translate('common.payment_success'), { icon: 'success' })
  const { restored } = isGooglePlayBuild() ? await restoreGooglePlayPurchases() : { restored: 0 }
  if (granted.length + paid.length + restored > 0)
    await useMembershipData().refreshMembershipStatus(true)
}
