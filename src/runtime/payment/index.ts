/** Simulated payments by wallet or in the App Store. The local server settles their orders. */
import { getDeviceProfile, simulationsEnabled } from '@/runtime/device'
import { RuntimeError, unavailable } from '@/runtime/error'
import { askOutcome } from '@/runtime/simulation'
import { newTransactionId, reportSimulatedPayment } from '@/runtime/simulationServer'
import { appStore, type AppStoreChannel } from './appStore'

export { resetAppStore } from './appStore'
export type { AppStoreChannel, StoreProduct, StorePurchase, StoreTransaction } from './appStore'

const phoneWallets = ['wxpay', 'alipay'] as const
/** The wallets that the phone's system opens itself. Others have a plugin. */
export type PhoneWallet = (typeof phoneWallets)[number]

/** Empty without simulations, and in the Play edition, which may only sell through its store. */
export async function listWallets(): Promise<PhoneWallet[]> {
  const { os, channel, without } = getDeviceProfile()
  if (!simulationsEnabled || os === 'other' || channel === 'overseas_play') return []
  return phoneWallets.filter((wallet) => !without.includes(wallet))
}

export async function payWithWallet(
  wallet: PhoneWallet,
  order: string | Record<string, unknown>,
): Promise<void> {
  if (import.meta.env.VITE_SIMULATIONS !== 'on') throw unavailable('payWithWallet')
  if (!(await listWallets()).includes(wallet)) throw unavailable('payWithWallet')
  const outcome = await askOutcome('wallet', wallet)
  const transactionId = newTransactionId()
  await reportSimulatedPayment({ flow: 'wallet', outcome, order, transactionId })
  if (outcome === 'cancelled') {
    throw new RuntimeError('payWithWallet:fail cancel', { code: -2, cancelled: true })
  }
  if (outcome === 'silent') return new Promise(() => {})
  // With "lost", the order was paid, but the app is told that the payment has failed.
  if (outcome === 'failed' || outcome === 'lost') {
    throw new RuntimeError('payWithWallet:fail payment failed', { code: -100 })
  }
}

/** Undefined where the phone cannot tell. */
export function canMakeStorePayments(): boolean | undefined {
  const { os, storePayments } = getDeviceProfile()
  return os === 'ios' ? storePayments : undefined
}

/** Empty where there is no App Store. */
export async function listPaymentChannels(): Promise<AppStoreChannel[]> {
  if (import.meta.env.VITE_SIMULATIONS !== 'on') return []
  const { os, without } = getDeviceProfile()
  return os === 'ios' && !without.includes('appleiap') ? [appStore] : []
}
