/*
 * Formats prices and yuan amounts for display, with at most two decimals.
 */
import { numberFormat } from '@/locales/translate'
import { numberOf } from './serverFields'

/** 19.90 → "19.9" */
export function priceText(price: unknown): string {
  const number = numberOf(price)
  return number === undefined || !Number.isFinite(number)
    ? String(price ?? 0)
    : String(Number(number.toFixed(2)))
}

/** 1234.5 → "CNY 1,234.5", with the digits and separators of the language. */
export function formatCnyAmount(amount: unknown, locale: string): string {
  // Missing or non-numeric amounts count as 0.
  const value = Number(amount) || 0
  try {
    return `CNY ${numberFormat(locale, { maximumFractionDigits: 2 }).format(value)}`
  } catch {
    // Without a usable formatter, 1234.5 becomes "CNY 1234.5", without grouping.
    return `CNY ${Number(value.toFixed(2))}`
  }
}
