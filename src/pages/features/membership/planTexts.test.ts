/*
 * Checks how prices, former prices and benefits of plans become text. Plans are given only the
 * fields that matter to the case, and the price label gets a fixed locale.
 */
import { expect, it } from 'vitest'
import type { MembershipProduct } from '@/composables/membership/useMembershipData'
import type { PricePart } from '@/services/payments/storePrices'
import { formatPlanPriceLabel, formerPrice, groupPriceParts, splitFigures } from './planTexts'

const product = (facts: object) => facts as MembershipProduct

// A quarter isn't among the units that get formatted, so its number and name are simply joined,
// and a single one shows the name alone.
it.each([
  { price: 19.9, duration_unit: 'month', duration_value: 1, label: '¥19.9/month' },
  { price: 30, duration_unit: 'quarter', duration_value: 3, label: '¥30/3quarter' },
  { price: 30, duration_unit: 'quarter', duration_value: 1, label: '¥30/quarter' },
])('writes the price of a plan as $label', ({ label, ...facts }) => {
  expect(formatPlanPriceLabel(product(facts), 'en')).toBe(label)
})

it.each([
  { price: 238, price_original: '336', shown: '¥336' },
  { price: 238, price_original: '238', shown: '' },
  { price: 238, price_original: null, shown: '' },
])('shows the former price "$shown" beside $price', ({ shown, ...facts }) => {
  expect(formerPrice(product(facts))).toBe(shown)
})

// The first two prices come as one literal and have to be cut around their digits, which may
// belong to another script. In the third, the whole number, comma and fraction have to be joined
// again.
it.each([
  [[{ type: 'literal', value: 'US$9.99' }], 'US$|9.99'],
  [[{ type: 'literal', value: '٩٫٩٩ ر.س.' }], '٩٫٩٩| ر.س.'],
  [
    [
      { type: 'currency', value: '€' },
      { type: 'integer', value: '30' },
      { type: 'decimal', value: ',' },
      { type: 'fraction', value: '00' },
    ],
    '€|30,00',
  ],
])('separates the amount of a store’s price from the currency: %j', (parts, pieces) => {
  const texts = groupPriceParts(parts as PricePart[]).map(({ text }) => text)
  expect(texts.join('|')).toBe(pieces)
})

// The empty texts at both ends matter, as they keep the figures at the odd indexes.
it('splits the text of a benefit at its figures', () => {
  expect(splitFigures('3.5 songs, CD and 2x24h')).toEqual([
    '',
    '3.5',
    ' songs, ',
    'CD',
    ' and ',
    '2x24h',
    '',
  ])
})
