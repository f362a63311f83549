/** Returns the discount of a pack: "−25%", in Chinese "7.5折". */
import { currentLocale, numberFormat } from '@/locales/translate'
import type { CreditPack } from '@/services/paymentService'

/**
 * Number(' ') is 0 and would make a blank price look free; NaN marks it as unknown.
 */
const amountOf = (value: unknown) => (String(value ?? '').trim() ? Number(value) : Number.NaN)

/** Smaller discounts aren't shown. */
const LEAST = 0.02

export function packDiscount(
  { price, price_original: before }: Pick<CreditPack, 'price' | 'price_original'>,
  locale: string = currentLocale(),
): string {
  const share = amountOf(price) / amountOf(before)
  // Negated so that NaN fails too. 29.5 / 30 is about 0.983, above 0.98, and gives ''.
  if (!(share >= 0 && share <= 1 - LEAST)) return ''
  if (locale.startsWith('zh')) return `${Number((share * 10).toFixed(1))}折`
  // 7.50 / 10 leaves 0.25, shown as "−25%".
  const off = Math.round((1 - share) * 1000) / 1000
  try {
    const percent = numberFormat(locale, { style: 'percent', maximumFractionDigits: 1 })
    return `−${percent.format(off)}`
  } catch {
    return `−${Number((off * 100).toFixed(1))}%`
  }
}
