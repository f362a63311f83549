/** Pays an order in a wallet. Whatever the wallet says, only the server can say that it was not paid. */
import { translate } from '@/locales/translate'
import { listWallets, type PhoneWallet } from '@/runtime/payment'
import { ApiError } from '../base/apiError'
import { askForOrder } from './askForOrder'
import { canBuyHere } from './channels'
import { WalletMissing } from './failures'
import { type Wallet, type WalletMethod, wallets } from './methods'
import type { MakeOrder, OnOrder, PaymentOrder, PaymentOutcome } from './types'
import { unlessSilent } from './unlessSilent'
import type { WalletAnswer } from './walletApps'

/** Time limit in ms for the wallet's answer after the user's return. */
const ANSWERS_WITHIN = 5000

const PATIENT = [0, 1500, 4000, 6000]
/**
 * Waits in ms before each request for the order, as the server may need some seconds to book a payment. A wallet may
 * be wrong about a failure, too.
 */
const ASKS_AFTER: Record<WalletAnswer, number[]> = {
  paid: PATIENT,
  unknown: PATIENT,
  failed: [0, 1500, 3000],
  cancelled: [0],
  missing: [0],
}

export async function payByWallet(
  method: WalletMethod,
  makeOrder: MakeOrder,
  on: {
    /** Called just before the wallet opens. */
    order?: OnOrder
    /** Called if the server is asked for some seconds, as the wallet's answer is unclear or a failure. */
    doubt?(): void
  } = {},
): Promise<PaymentOutcome> {
  const { needs } = wallets[method]
  if (needs && canBuyHere()) {
    const installed = await listWallets().catch((): PhoneWallet[] => [])
    if (!installed.includes(needs.app)) throw new WalletMissing(translate(needs.otherwise))
  }
  const order = await makeOrder()
  if (order.need_pay === false) return 'paid'
  if (!canBuyHere()) throw new WalletMissing(translate('payment.not_possible_here'))
  const tradeNo = order.trade_no || order.payment_params?.trade_no || ''
  on.order?.({ tradeNo })

  const wallet = walletOf(order) ?? wallets[method]
  const opened = wallet.open(order.payment_params ?? {})
  const said = (await unlessSilent(opened, ANSWERS_WITHIN)) ?? 'unknown'
  if (said === 'paid' && wallet.isBelieved) return 'paid'
  const isUnclear = said === 'paid' || said === 'unknown'
  if (isUnclear || said === 'failed') on.doubt?.()
  const state = await askForOrder(tradeNo, ASKS_AFTER[said])
  if (state === 'paid') return 'paid'
  if (said === 'missing') {
    throw new WalletMissing(
      translate('ui.douyin_trade_payment.the_current_douyin_version_does_not'),
    )
  }
  if (state === 'silent' || isUnclear) return 'pending'
  if (said === 'cancelled') return 'cancelled'
  throw new ApiError(translate('payment.payment_failed_try_again_later'))
}

/** The server may choose another wallet than the requested one. */
const walletOf = ({ payment_params: params }: PaymentOrder): Wallet | undefined =>
  Object.values(wallets).find(({ orderType }) => params?.payment_type?.startsWith(orderType))
