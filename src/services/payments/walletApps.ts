/** Opens the wallets' apps with an order of the server. */
import { translate } from '@/locales/translate'
import { getPlugin } from '@/native'
import { wasCancelled } from '@/runtime/error'
import { payWithWallet, type PhoneWallet } from '@/runtime/payment'
import { parseRecord } from '@/utils/serverFields'
import { ApiError } from '../base/apiError'
import { WalletMissing } from './failures'

/** The wallet's report. The app may be "missing", or too old to pay this order. */
export type WalletAnswer = 'paid' | 'cancelled' | 'failed' | 'unknown' | 'missing'

/**
 * A failure of the wallet becomes an answer instead of a rejection, so `payByWallet` can still ask
 * the server about the order.
 */
export async function payOnPhone(
  wallet: PhoneWallet,
  order: string | Record<string, unknown>,
): Promise<WalletAnswer> {
  try {
    await payWithWallet(wallet, order)
    return 'paid'
  } catch (failure) {
    console.warn('[Payment] the wallet did not pay', failure)
    return wasCancelled(failure) ? 'cancelled' : 'failed'
  }
}

/**
 * Codes that aren't listed here count as "failed".
 */
const DOUYIN_ANSWERS: Record<string, WalletAnswer> = {
  0: 'paid',
  1: 'cancelled',
  3: 'unknown',
  100: 'missing',
  103: 'unknown',
}
const DOUYIN_FIELDS = ['appid', 'partnerid', 'prepayid', 'package', 'noncestr', 'timestamp', 'sign']

export async function payInDouyin(order: Record<string, string> = {}): Promise<WalletAnswer> {
  const plugin = getPlugin('qovaDouyinAppPay')
  if (!plugin?.available()) {
    throw new WalletMissing(translate('ui.douyin_app_pay.please_upgrade_your_android_app_and'))
  }
  // All of these fields must be non-empty text, or the wallet isn't opened. Further fields are
  // allowed and passed on with the order.
  const isWhole = DOUYIN_FIELDS.every((field) => typeof order[field] === 'string' && order[field])
  if (!isWhole || order.package !== 'Sign=DYPay') {
    throw new ApiError(translate('credits.recharge.failed_create_order'))
  }
  // Settles only when the plugin calls back; `payByWallet` limits the wait through `unlessSilent`.
  return new Promise((resolve) => {
    plugin.pay(JSON.stringify(order), (json) => {
      // A report without a `resultCode` is read as 3, thus "unknown", which ends as "pending"
      // unless the server knows the order as paid. "failed" could end in an error that invites
      // another payment.
      const code = String(parseRecord(json)?.resultCode ?? 3)
      resolve(DOUYIN_ANSWERS[code] ?? 'failed')
    })
  })
}
