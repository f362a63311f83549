/** Pays an order in a wallet. Whatever the wallet says, only the server can say that it was not paid. */
import { translate } from '@/locales/translate'
import { getPlugin } from '@/native'
import { listWallets, payWithWallet, type Wallet } from '@/runtime/payment'
import { asRecord, parseRecord } from '@/utils/serverFields'
import { ApiError } from '../base/apiError'
import { askForOrder } from './askForOrder'
import { canBuyHere } from './channels'
import { WalletMissing } from './failures'
import { unlessSilent } from './unlessSilent'
import type { MakeOrder, OnOrder, PaymentOrder, PaymentOutcome, WalletMethod } from './types'

/** Time limit in ms for the wallet's answer after the user's return. */
const ANSWERS_WITHIN = 5000

type Said = 'paid' | 'cancelled' | 'failed' | 'unknown' | 'missing'

const PATIENT = [0, 1500, 4000, 6000]
/**
 * Waits in ms before each request for the order, as the server may need some seconds to book a payment. A wallet may
 * be wrong about a failure, too.
 */
const ASKS_AFTER: Record<Said, number[]> = {
  paid: PATIENT,
  unknown: PATIENT,
  failed: [0, 1500, 3000],
  cancelled: [0],
  missing: [0],
}

const DOUYIN_SAYS: Record<string, Said> = {
  0: 'paid',
  1: 'cancelled',
  3: 'unknown',
  100: 'missing',
  103: 'unknown',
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
  const wallets = await listWallets().catch((): Wallet[] => [])
  if (method === 'wechat' && canBuyHere() && !wallets.includes('wxpay')) {
    throw new WalletMissing(translate('payment.install_wechat_first'))
  }
  const order = await makeOrder()
  if (order.need_pay === false) return 'paid'
  if (!canBuyHere()) throw new WalletMissing(translate('payment.not_possible_here'))
  const tradeNo = order.trade_no || order.payment_params?.trade_no || ''
  on.order?.({ tradeNo })

  const wallet = walletOf(order) ?? method
  const said = (await unlessSilent(open(wallet, order), ANSWERS_WITHIN)) ?? 'unknown'
  if (said === 'paid' && wallet !== 'douyin_app') return 'paid'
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
function walletOf({ payment_params: params }: PaymentOrder): WalletMethod | undefined {
  const type = params?.payment_type ?? ''
  if (type.startsWith('alipay')) return 'alipay'
  return type === 'douyin_app' ? type : undefined
}

function open(method: WalletMethod, { payment_params: params = {} }: PaymentOrder): Promise<Said> {
  if (method === 'douyin_app') return payInDouyin(params.sdk_params)
  if (method === 'alipay' && !params.order_info) {
    throw new ApiError(translate('profile.credit_history.alipay_parameters_failed'))
  }
  const paying =
    method === 'alipay'
      ? payWithWallet('alipay', params.order_info!)
      : payWithWallet('wxpay', params)
  return paying.then(
    () => 'paid' as const,
    (failure: unknown) => {
      const { errMsg = '', code } = asRecord(failure)
      console.warn('[Payment] the wallet did not pay', errMsg)
      return code === -2 || /cancel|取消/i.test(errMsg) ? 'cancelled' : 'failed'
    },
  )
}

const DOUYIN_FIELDS = ['appid', 'partnerid', 'prepayid', 'package', 'noncestr', 'timestamp', 'sign']

function payInDouyin(params: Record<string, string> = {}): Promise<Said> {
  const plugin = getPlugin('qovaDouyinAppPay')
  if (!plugin?.available()) {
    throw new WalletMissing(translate('ui.douyin_app_pay.please_upgrade_your_android_app_and'))
  }
  const isWhole = DOUYIN_FIELDS.every((field) => typeof params[field] === 'string' && params[field])
  if (!isWhole || params.package !== 'Sign=DYPay') {
    throw new ApiError(translate('credits.recharge.failed_create_order'))
  }
  return new Promise((resolve) => {
    plugin.pay(JSON.stringify(params), (json) => {
      const code = String(parseRecord(json)?.resultCode ?? 3)
      resolve(DOUYIN_SAYS[code] ?? 'failed')
    })
  })
}
