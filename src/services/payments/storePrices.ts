/** Prices in the phone's own store, in the user's currency. */
import { asRecord } from '@/utils/serverFields'
import { storeCurrencySymbols } from '@/utils/storeCurrencySymbols'

export interface StorePrice {
  productId: string
  /** The price of one piece. */
  amount: number
  /** "USD" */
  currency: string
  locale: string
  /** The price as written by the Play store. */
  formatted?: string
}

export type PricePart = Pick<Intl.NumberFormatPart, 'type' | 'value'>

function canFormat(locale: string, currency: string): boolean {
  try {
    // The constructor throws a RangeError for a malformed locale or currency code, so building it
    // is the test.
    return Boolean(new Intl.NumberFormat(locale, { style: 'currency', currency }))
  } catch {
    return false
  }
}

/** `pricelocal` looks like "en_US@currency=USD". */
export function parseAppleStoreProduct(record: unknown): StorePrice | undefined {
  const { productid, price, pricelocal } = asRecord(record)
  const productId = typeof productid === 'string' ? productid : ''
  // Text must be plain digits with an optional decimal point: "9.99" passes, while "9,99" becomes
  // NaN and the product is refused below.
  const isNumber = typeof price === 'number' || /^\d+(\.\d+)?$/.test(String(price))
  const amount = isNumber ? Number(price) : Number.NaN
  const identifier = String(pricelocal ?? '')
  const currency = /[@;]currency=([a-z]{3})(?:;|$)/i.exec(identifier)?.[1]?.toUpperCase()
  if (!productId || !Number.isFinite(amount) || amount < 0 || !currency) return undefined
  // `Intl` wants hyphens, so "en_US@currency=USD" gives "en-US".
  const locale = identifier.split('@')[0]!.replaceAll('_', '-')
  return canFormat(locale, currency) ? { productId, amount, currency, locale } : undefined
}

/**
 * Accepts only products whose id was asked for. The locale needs only to be a string here, as the
 * formatter has a fallback for a Play price whose locale `Intl` rejects.
 */
export function parsePlayStoreProduct(record: unknown, ids: string[]): StorePrice | undefined {
  const { id, formatted, amount, currency, locale } = asRecord(record)
  const isWhole =
    ids.includes(id) &&
    typeof formatted === 'string' &&
    formatted !== '' &&
    Number.isFinite(amount) &&
    amount >= 0 &&
    /^[A-Z]{3}$/.test(currency) &&
    typeof locale === 'string'
  return isWhole ? { productId: id, formatted, amount, currency, locale } : undefined
}

/** 1234567.5 → "1,234,567.5" */
function plainNumber(total: number): string {
  // The six decimals match the millionths of the total; trailing zeros are cut off again below.
  const [whole = '', fraction = ''] = total.toFixed(6).split('.')
  const grouped = whole.replace(/\B(?=(\d{3})+$)/g, ',')
  const rest = fraction.replace(/0+$/, '')
  return rest ? `${grouped}.${rest}` : grouped
}

export function formatStorePriceParts(price: StorePrice, quantity = 1): PricePart[] {
  const { amount, currency, locale, formatted } = price
  if (!Number.isSafeInteger(quantity) || quantity < 0) {
    throw new RangeError('Invalid Apple purchase quantity')
  }
  const symbol = storeCurrencySymbols.get(currency)
  // For a single piece the Play store's own wording is kept. `formatted` also tells a Play price
  // from an App Store price in the steps below.
  if (formatted && quantity === 1) {
    // Matches the code only where no letter adjoins it. The character before it is captured, so it
    // has to be put back: "9.99 USD" becomes "9.99 US$".
    const code = new RegExp(`(^|\\P{L})${currency}(?!\\p{L})`, 'gu')
    const value = symbol ? formatted.replace(code, (_, before) => before + symbol) : formatted
    return [{ type: 'literal', value }]
  }
  const name = symbol ?? currency
  // Rounding to whole millionths before multiplying keeps binary fractions from adding up: 9.99
  // twice is 19,980,000 millionths, thus 19.98.
  const inMillionths = () => (Math.round(amount * 1_000_000) * quantity) / 1_000_000
  try {
    const usual = new Intl.NumberFormat(locale, { style: 'currency', currency })
    const scale = 10 ** (usual.resolvedOptions().maximumFractionDigits ?? 2)
    // App Store amounts are rounded to the currency's smallest unit first. For dollars the scale
    // is 100, so three times 9.99 is 999 × 3 / 100 = 29.97.
    const total = formatted ? inMillionths() : (Math.round(amount * scale) * quantity) / scale
    // Whole App Store totals lose their decimals, as in "US$30". Play totals keep the currency's
    // usual decimals, except in IDR.
    const isBare = Number.isInteger(total) && (!formatted || currency === 'IDR')
    const format = isBare
      ? new Intl.NumberFormat(locale, {
          style: 'currency',
          currency,
          minimumFractionDigits: 0,
          maximumFractionDigits: 0,
        })
      : usual
    return format
      .formatToParts(total)
      .map(({ type, value }) => ({ type, value: type === 'currency' ? name : value }))
  } catch (error) {
    if (!formatted) throw error
    return [{ type: 'literal', value: `${name} ${plainNumber(inMillionths())}` }]
  }
}
