import { expect, it } from 'vitest'
import type { MembershipProduct } from '@/composables/useMembershipData'
import { formatPlanPriceLabel, formerPrice } from './planTexts'

const product = (facts: object) => facts as MembershipProduct

it.each([
  { price: 19.9, duration_unit: 'month', duration_value: 1, label: '¥19.9/1 month' },
  { price: 30, duration_unit: 'quarter', duration_value: 3, label: '¥30/3quarter' },
  { price: 30, duration_unit: 'quarter', duration_value: 1, label: '¥30/quarter' },
])('writes $label', ({ label, ...facts }) => {
  expect(formatPlanPriceLabel(product(facts), 'en')).toBe(label)
})

it.each([
  { price: 238, price_original: '336', shown: '¥336' },
  { price: 238, price_original: '238', shown: '' },
  { price: 238, price_original: null, shown: '' },
])('shows "$shown" beside $price', ({ shown, ...facts }) => {
  expect(formerPrice(product(facts))).toBe(shown)
})
