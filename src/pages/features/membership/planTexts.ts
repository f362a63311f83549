/** Prices and periods of plans in readable form. */
import { currentLocale, translate } from '@/locales/translate'
import type { MembershipPlan, MembershipProduct } from '@/composables/membership/useMembershipData'
import type { PricePart } from '@/services/payments/storePrices'
import { priceText } from '@/utils/cnyAmount'
import { formatUnit } from '@/utils/formatUnit'
import { numberOf } from '@/utils/serverFields'

/**
 * Units that are written in the user's language. Others, such as 'quarter', appear as they come.
 */
const UNITS = new Set(['day', 'week', 'month', 'year'])

/** Returns "1 month" or "12 Monate". */
function period(value: number, unit: string, locale: string): string {
  // Gives 'quarter' for 1 and '3quarter' for 3.
  if (!UNITS.has(unit)) return value === 1 ? unit : `${value}${unit}`
  try {
    return formatUnit(value, unit, 'long', locale)
  } catch {
    // If the formatting throws, the plan still gets a readable period such as '3 month'.
    return `${value} ${unit}`
  }
}

/** Returns "¥28/month" or "¥78/3 months". */
export function formatPlanPriceLabel(product: MembershipProduct, locale = currentLocale()): string {
  const { price, duration_unit: unit = '' } = product
  // A missing or zero duration counts as 1.
  const value = numberOf(product.duration_value) || 1
  const isSingle = value === 1 && UNITS.has(unit)
  // A single known unit is named without its number, which gives '/month' rather than '/1 month'.
  // If no name is found, the period is used after all.
  const single = isSingle && new Intl.DisplayNames(locale, { type: 'dateTimeField' }).of(unit)
  return `¥${priceText(price)}/${single || period(value, unit, locale)}`
}

export const formatRenewalTip = (product?: MembershipProduct): string =>
  product ? translate('payment.renewal_tip', { price: formatPlanPriceLabel(product) }) : ''

export function periodOf({ single, continuous, durationName }: MembershipPlan): string {
  const { duration_value: value = 1, duration_unit: unit = '' } = single ?? continuous ?? {}
  const isKnown = UNITS.has(unit) && value > 0
  // The plan's own name for its duration is used only if the unit is unknown or the value isn't
  // positive. Without such a name, the raw unit is better than nothing.
  return (!isKnown && durationName) || period(value, unit, currentLocale())
}

/** The former price, if it was higher. */
export function formerPrice({ price, price_original: former }: MembershipProduct): string {
  // A missing former price counts as 0 and so shows nothing, as does an equal one. With 336 before
  // and 238 now, the result is '¥336'.
  return (numberOf(former) ?? 0) > price ? `¥${priceText(former)}` : ''
}

/** Splits a benefit so that its figures ("75", "2x24h", "CD") are at every second place. */
export const splitFigures = (benefit: unknown): string[] =>
  String(benefit).split(/(\d+(?:\.\d+)?(?:x\d+h)?|CD|无限)/)

export interface PricePiece {
  isCurrency: boolean
  text: string
}

/** Splits a store's price into the amount and the currency around it, in any script. */
export function groupPriceParts(parts: PricePart[]): PricePiece[] {
  const pieces = parts.flatMap(({ type, value }): PricePiece[] => {
    // A literal may hold the whole price. The amount runs from its first to its last digit,
    // including separators: 'US$9.99' gives 'US$', '9.99' and an empty rest.
    const [, before = '', amount = '', after = ''] =
      type === 'literal' ? (/^(\P{Nd}*)(\p{Nd}.*\p{Nd}|\p{Nd})(.*)$/su.exec(value) ?? []) : []
    if (!amount) return [{ isCurrency: type === 'currency', text: value }]
    return [
      { isCurrency: true, text: before },
      { isCurrency: false, text: amount },
      { isCurrency: true, text: after },
    ]
  })
  const joined: PricePiece[] = []
  // Empty pieces are dropped first, as they would keep equal neighbours apart. Then '30', ',' and
  // '00' merge into '30,00'.
  for (const piece of pieces.filter(({ text }) => text)) {
    const last = joined.at(-1)
    if (last?.isCurrency === piece.isCurrency) last.text += piece.text
    else joined.push({ ...piece })
  }
  return joined
}

/** Makes the price as large as three cards side by side allow. */
export function priceFontSize(pieces: PricePiece[]): string {
  const lengthOf = (isCurrency: boolean) => {
    const texts = pieces.filter((piece) => piece.isCurrency === isCurrency)
    // Spreading the text counts whole code points, so a character outside the basic plane counts
    // once.
    return [
      ...texts
        .map(({ text }) => text)
        .join('')
        .trim(),
    ].length
  }
  // For '€' and '30,00' the room is 86 + 3 * (8 + 4) = 122 and the share is 0.66 * 5 * 3 = 9.90. A
  // screen 320px wide then gives 198 / 9.90 = 20px, within the limits of 12px and 24px.
  const room = 86 + 3 * (8 * lengthOf(true) + 4)
  // Counting at least one character keeps the divisor above zero when there is no amount.
  const share = 0.66 * Math.max(1, lengthOf(false)) * 3
  return `clamp(12px, calc((100vw - ${room}px) / ${share.toFixed(2)}), 24px)`
}
