/** Prices and periods of plans, as people read them. */
import { currentLocale, translate } from '@/locales/translate'
import type { MembershipPlan, MembershipProduct } from '@/composables/useMembershipData'
import { numberOf } from '@/utils/serverFields'

const UNITS = new Set(['day', 'week', 'month', 'year'])

/** "1 month", "12 Monate". */
function period(value: number, unit: string, locale: string): string {
  if (!UNITS.has(unit)) return value === 1 ? unit : `${value}${unit}`
  try {
    const style = { style: 'unit', unit, unitDisplay: 'long' } as const
    return new Intl.NumberFormat(locale, style).format(value)
  } catch {
    return `${value} ${unit}`
  }
}

/** 19.90 → "19.9" */
export function priceText(price: unknown): string {
  const number = numberOf(price)
  return number === undefined || !Number.isFinite(number)
    ? String(price ?? 0)
    : String(Number(number.toFixed(2)))
}

/** "¥28/1 month" */
export function formatPlanPriceLabel(product: MembershipProduct, locale = currentLocale()): string {
  const { price, duration_value: value, duration_unit: unit = '' } = product
  return `¥${priceText(price)}/${period(numberOf(value) || 1, unit, locale)}`
}

export const formatRenewalTip = (product?: MembershipProduct): string =>
  product ? translate('payment.renewal_tip', { price: formatPlanPriceLabel(product) }) : ''

export function periodOf({ single, continuous, durationName }: MembershipPlan): string {
  const { duration_value: value = 1, duration_unit: unit = '' } = single ?? continuous ?? {}
  if (single && UNITS.has(unit) && value > 0) return period(value, unit, currentLocale())
  return durationName || period(value, unit, currentLocale())
}

/** What stood there before, only while it is more. */
export function formerPrice({ price, price_original: former }: MembershipProduct): string {
  return (numberOf(former) ?? 0) > price ? `¥${priceText(former)}` : ''
}
