/** Which build may be paid with what: the store editions sell through one channel only. */
import { translate } from '@/locales/translate'
import { isGooglePlayBuild, isOverseasDirectBuild } from '@/utils/systemInfo'
import { ApiError } from '../base/apiError'
import type { PaymentMethod } from './types'

function onlyMethod(): PaymentMethod | undefined {
  if (isGooglePlayBuild()) return 'google_play'
  return isOverseasDirectBuild() ? 'alipay' : undefined
}

export const mapPaymentMethodForChannel = (method: PaymentMethod): PaymentMethod =>
  onlyMethod() ?? method

export function assertPaymentMethodForChannel(method: PaymentMethod): void {
  if (mapPaymentMethodForChannel(method) !== method) {
    throw new ApiError(translate('payment.product_unavailable'))
  }
}
