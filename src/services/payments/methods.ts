/** The ways to pay: wallets, and the phones' own stores. For a new wallet, begin with its record here. */
import { MessageCircle, Music, Wallet as Purse } from '@lucide/vue'
import type { Component } from 'vue'
import { type PlainMessageKey, translate } from '@/locales/translate'
import type { PhoneWallet } from '@/runtime/payment'
import { ApiError } from '../base/apiError'
import type { PaymentParams } from './types'
import { payInDouyin, payOnPhone, type WalletAnswer } from './walletApps'

/** The names under which paid orders are reported, by what was bought. */
type Sources = Record<'plan' | 'pack' | 'proof' | 'batch', string>

interface Method {
  name: PlainMessageKey
  /** The place of the payment in analytics. */
  surface: string
  /** The same for proofs of several songs, if it has another name there. */
  batchSurface?: string
  /** Left out for orders that are reported where the store's receipt is checked. */
  sources: Partial<Sources>
}

export interface Wallet extends Method {
  sources: Sources
  /** An icon in the app's own style instead of the brand's logo. */
  sign: { icon: Component; background: string }
  /** The beginning of `payment_type` in orders for this wallet. */
  orderType: string
  /** The app without which no order is made, and the text that then asks for it. */
  needs?: { app: PhoneWallet; otherwise: PlainMessageKey }
  open(order: PaymentParams): Promise<WalletAnswer>
  /** False if only the server can say that an order was paid. */
  isBelieved: boolean
  /** The place that sells renewing plans, or the text that says that this wallet can't pay for them. */
  renewal: 'miniProgram' | { refusal: PlainMessageKey }
}

const records = {
  wechat: {
    name: 'payment.method.wechat',
    sign: { icon: MessageCircle, background: '#12823f' },
    orderType: 'wechat',
    needs: { app: 'wxpay', otherwise: 'payment.install_wechat_first' },
    open: (order) => payOnPhone('wxpay', order),
    isBelieved: true,
    renewal: 'miniProgram',
    surface: 'android_wechat_app_payment',
    batchSurface: 'wechat_app_payment',
    sources: {
      plan: 'android_wechat_pay_success',
      pack: 'credit_app_wechat_pay_success',
      proof: 'evidence_app_wechat_pay_success',
      batch: 'evidence_batch_wechat_success',
    },
  },
  alipay: {
    name: 'payment.method.alipay',
    sign: { icon: Purse, background: '#1668c8' },
    orderType: 'alipay',
    async open({ order_info: order }) {
      if (order) return payOnPhone('alipay', order)
      throw new ApiError(translate('profile.credit_history.alipay_parameters_failed'))
    },
    isBelieved: true,
    renewal: { refusal: 'payment.alipay_subscription_unsupported' },
    surface: 'android_alipay_app_payment',
    sources: {
      plan: 'android_alipay_success',
      pack: 'credit_android_alipay_success',
      proof: 'evidence_android_alipay_pay_success',
      batch: 'evidence_batch_alipay_success',
    },
  },
  douyin_app: {
    name: 'payment.method.douyin_app',
    sign: { icon: Music, background: '#171719' },
    orderType: 'douyin_app',
    open: ({ sdk_params: order }) => payInDouyin(order),
    isBelieved: false,
    renewal: { refusal: 'payment.douyin_subscription_unsupported' },
    surface: 'android_douyin_app_payment',
    sources: {
      plan: 'android_douyin_app_success',
      pack: 'credit_android_douyin_app_success',
      proof: 'evidence_android_douyin_app_success',
      batch: 'evidence_batch_douyin_app_success',
    },
  },
} satisfies Record<string, Wallet>

const stores = {
  apple: {
    name: 'payment.method.apple',
    surface: 'apple_iap_payment',
    sources: { batch: 'evidence_batch_apple_success' },
  },
  google_play: {
    name: 'payment.method.google_play',
    surface: 'google_play_payment',
    batchSurface: 'google_play',
    sources: {},
  },
} satisfies Record<string, Method>

export type WalletMethod = keyof typeof records
export type PaymentMethod = WalletMethod | keyof typeof stores

export const wallets: Record<WalletMethod, Wallet> = records
export const paymentMethods: Record<PaymentMethod, Method> = { ...records, ...stores }

export const isPaymentMethod = (method: string): method is PaymentMethod =>
  Object.hasOwn(paymentMethods, method)
export const isWallet = (method: string): method is WalletMethod => Object.hasOwn(wallets, method)
