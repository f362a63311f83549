/*
 * Feeds raw store records through the parsers and then the formatter, and compares the joined
 * text, so each row covers both steps. An expected `undefined` means that the parser refused the
 * record.
 */
import { describe, expect, it } from 'vitest'
import {
  formatStorePriceParts,
  parseAppleStoreProduct,
  parsePlayStoreProduct,
  type StorePrice,
} from './storePrices'

const text = (price: StorePrice | undefined, quantity?: number) =>
  price &&
  formatStorePriceParts(price, quantity)
    .map(({ value }) => value)
    .join('')

describe('a price in the App Store', () => {
  it.each([
    { price: '9.99', pricelocal: 'en_US@currency=USD', quantity: 1, shown: 'US$9.99' },
    { price: 9.99, pricelocal: 'en_US@currency=USD', quantity: 3, shown: 'US$29.97' },
    { price: 10, pricelocal: 'en_US@currency=USD', quantity: 3, shown: 'US$30' },
    { price: 10, pricelocal: 'en_US', quantity: 1, shown: undefined },
    { price: -1, pricelocal: 'en_US@currency=USD', quantity: 1, shown: undefined },
    { price: '9,99', pricelocal: 'de_DE@currency=EUR', quantity: 1, shown: undefined },
  ])('$price in $pricelocal, $quantity times: $shown', ({ quantity, shown, ...record }) => {
    expect(text(parseAppleStoreProduct({ productid: 'a', ...record }), quantity)).toBe(shown)
  })
})

describe('a price in the Play store', () => {
  const usd = { id: 'a', formatted: '9.99 USD', amount: 9.99, currency: 'USD', locale: 'en-US' }

  // With one piece the store's own text stays and only the code "USD" is swapped for the symbol.
  // With two, the total is computed from `amount` and formatted anew. The locale "?" makes `Intl`
  // throw, so 200 × 9.99 comes out of the plain fallback as "US$ 1,998". The last record's id
  // isn't among the requested ones.
  it.each([
    { record: usd, quantity: 1, shown: '9.99 US$' },
    { record: { ...usd, formatted: '$9.99' }, quantity: 1, shown: '$9.99' },
    { record: usd, quantity: 2, shown: 'US$19.98' },
    { record: { ...usd, locale: '?' }, quantity: 200, shown: 'US$ 1,998' },
    { record: { ...usd, id: 'other' }, quantity: 1, shown: undefined },
  ])('$record.formatted, $quantity times: $shown', ({ record, quantity, shown }) => {
    expect(text(parsePlayStoreProduct(record, ['a']), quantity)).toBe(shown)
  })
})
