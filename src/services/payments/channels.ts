/** The payment methods of each build. The overseas builds have only one. */
import { translate } from '@/locales/translate'
import { getPlugin } from '@/native'
import { simulationsEnabled } from '@/runtime/device'
import { isGooglePlayBuild, isOverseasDirectBuild } from '@/utils/systemInfo'
import { ApiError } from '../base/apiError'
import type { PaymentMethod, PaymentOptions } from './types'

/** Names of the payment methods in analytics. */
export const paymentSurfaces: Record<PaymentMethod, string> = {
  wechat: 'android_wechat_app_payment',
  alipay: 'android_alipay_app_payment',
  douyin_app: 'android_douyin_app_payment',
  apple: 'apple_iap_payment',
  google_play: 'google_play_payment',
}

function onlyMethod(): PaymentMethod | undefined {
  if (isGooglePlayBuild()) return 'google_play'
  return isOverseasDirectBuild() ? 'alipay' : undefined
}

export const mapPaymentMethodForChannel = (method: string): PaymentMethod =>
  onlyMethod() ?? (method as PaymentMethod)

export function assertPaymentMethodForChannel(method: string): void {
  if (mapPaymentMethodForChannel(method) !== method) {
    throw new ApiError(translate('payment.product_unavailable'))
  }
}

/** Limits the server's payment methods to those of this build. */
export function filterPaymentOptions(options?: PaymentOptions): PaymentOptions {
  if (!options || !canBuyHere()) return { default: '', methods: [], hide_selector: true }
  const only = onlyMethod()
  if (!only) return options
  const methods = options.methods.filter(({ method }) => method === only)
  return { default: methods.length > 0 ? only : '', methods, hide_selector: true }
}

/** False in a browser, which has neither wallets nor a store. */
export const canBuyHere = (): boolean =>
  simulationsEnabled || Boolean(getPlugin('qovaDouyinAppPay') ?? getPlugin('QovaPlayPrices'))

/** The header that tells the server that this phone can pay in the Douyin app. Empty for other methods. */
export function douyinAppPayHeader(method?: string): Record<string, string> {
  if (method && method !== 'douyin_app') return {}
  try {
    const isAvailable = getPlugin('qovaDouyinAppPay')?.available() === true
    return isAvailable ? { 'X-Qova-Douyin-App-Pay': '1' } : {}
  } catch {
    return {}
  }
}
