/*
 * Checks the discount in English and Chinese, with amounts as numbers or strings, and that small,
 * negative or unknown discounts give an empty text.
 */
import { expect, it } from 'vitest'
import { packDiscount } from './packDiscount'

it.each([
  { price: 18, before: 30, en: '−40%', zh: '6折' },
  { price: '7.50', before: '10', en: '−25%', zh: '7.5折' },
  { price: 0, before: 30, en: '−100%', zh: '0折' },
  { price: 29.5, before: 30, en: '', zh: '' },
  { price: 40, before: 30, en: '', zh: '' },
  { price: ' ', before: 30, en: '', zh: '' },
  { price: 12, before: null, en: '', zh: '' },
])('the discount for $price instead of $before is "$en"', ({ price, before, en, zh }) => {
  // The cast lets null through as a missing original price.
  const pack = { price, price_original: before as number | null | undefined }
  expect([packDiscount(pack, 'en'), packDiscount(pack, 'zh-Hans')]).toEqual([en, zh])
})
