/** The payment methods of each build. The overseas builds have only one. */
import { translate } from '@/locales/translate'
import { getPlugin } from '@/native'
import { simulationsEnabled } from '@/runtime/device'
import { isGooglePlayBuild, isOverseasDirectBuild } from '@/utils/systemInfo'
import { ApiError } from '../base/apiError'
import { isPaymentMethod, type PaymentMethod } from './methods'
import type { PaymentOptions } from './types'

function onlyMethod(): PaymentMethod | undefined {
  if (isGooglePlayBuild()) return 'google_play'
  return isOverseasDirectBuild() ? 'alipay' : undefined
}

/** Returns the method that this build pays with. One that the app doesn't know is never offered. */
export const mapPaymentMethodForChannel = (method: string): PaymentMethod =>
  onlyMethod() ?? (isPaymentMethod(method) ? method : 'wechat')

export function assertPaymentMethodForChannel(method: string): void {
  if (mapPaymentMethodForChannel(method) !== method) {
    throw new ApiError(translate('payment.product_unavailable'))
  }
}

/** Limits the server's payment methods to those that this build knows and may use. */
export function filterPaymentOptions(options?: PaymentOptions): PaymentOptions {
  if (!options || !canBuyHere()) return { default: '', methods: [], hide_selector: true }
  const only = onlyMethod()
  const methods = options.methods.filter(({ method }) =>
    only ? method === only : isPaymentMethod(method),
  )
  const usual = methods.find(({ method }) => method === options.default) ?? methods[0]
  return {
    default: usual?.method ?? '',
    methods,
    hide_selector: only !== undefined || options.hide_selector,
  }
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
