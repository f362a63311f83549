/** The ways to pay, as the server handles them. The compiler asks for a record for each that the app knows. */
import type { Context } from 'hono'
import type { PaymentMethod } from '@/services/payments/methods'
import type { Order } from './orders'
import { queryOf } from '../fields'
import { type Text, texts } from '../texts'

interface Method {
  label: Text | string
  /** The name in the list of orders for invoices, if it differs. */
  inInvoices?: string
  /** Returns whether a phone with wallets can pay in this way. */
  isOffered(context: Context): boolean
  /** The data that the wallet or store needs to start a payment, apart from the order's number. */
  params(order: Order): object
}

export const paymentMethods: Record<PaymentMethod, Method> = {
  wechat: {
    label: texts('WeChat Pay', '微信支付', 'WeChat Pay', 'WeChat Pay'),
    isOffered: () => true,
    params: ({ tradeNo, amount }) => ({ payment_type: 'wechat', prepayid: tradeNo, amount }),
  },
  alipay: {
    label: texts('Alipay', '支付宝', 'Alipay', 'Alipay'),
    isOffered: () => true,
    params: ({ tradeNo, amount }) => ({
      payment_type: 'alipay_app',
      order_info: `app_id=sample&out_trade_no=${tradeNo}&total_amount=${amount}&sign=sample`,
    }),
  },
  douyin_app: {
    label: texts('Douyin Pay', '抖音支付', 'Douyin Pay', 'Douyin Pay'),
    inInvoices: 'douyin',
    isOffered: (context) => context.req.header('X-Qova-Douyin-App-Pay') !== undefined,
    params: ({ tradeNo }) => ({
      payment_type: 'douyin_app',
      sdk_params: {
        appid: 'sample',
        partnerid: 'sample',
        prepayid: tradeNo,
        package: 'Sign=DYPay',
        noncestr: 'sample',
        timestamp: '0',
        sign: 'sample',
      },
    }),
  },
  apple: {
    label: 'App Store',
    isOffered: () => false,
    params: ({ accountToken }) => ({
      payment_type: 'apple',
      apple_app_account_token: accountToken,
    }),
  },
  google_play: {
    label: 'Google Play',
    isOffered: () => false,
    params: ({ accountToken, storeProductId }) => ({
      account_id: accountToken,
      product_type: 'inapp',
      product_id: storeProductId,
    }),
  },
}

export const isPaymentMethod = (method: string): method is PaymentMethod =>
  Object.hasOwn(paymentMethods, method)

/** Returns the payment methods that the app can offer on the phone that sent the request. */
export function paymentOptions(context: Context) {
  const asked = queryOf(context).text('payment_method')
  // Phones with wallets ask for "wechat" and get all of them. The others name their only way to pay.
  const isOnly = asked !== 'wechat' && isPaymentMethod(asked)
  const methods = Object.entries(paymentMethods)
    .filter(([method, { isOffered }]) => (isOnly ? method === asked : isOffered(context)))
    .map(([method, { label }]) => ({ method, label }))
  return { default: isOnly ? asked : 'wechat', methods, hide_selector: isOnly }
}
