/*
 * Checks which promotions are shown and in what order, with 'own' marking the fallback invitation.
 * The rows cover an empty answer, several invitations, repeated ids, a sent card that shares the
 * fallback's id, and cards without a picture or link.
 */
import { expect, it } from 'vitest'
import type { Promotion } from '@/services/promotionService'
import { orderPromotions } from './useFeedExtras'

const card = (id: string, promoUrl = '/pages/rank/rank') =>
  ({ id, promoUrl, coverUrl: 'a.svg', isPromo: true }) as Promotion
const invite = (id: string) => card(id, '/pages/referral/dashboard?from=feed')

it.each([
  { sent: [], shown: ['own'] },
  { sent: [card('a'), invite('b'), card('c'), invite('d')], shown: ['b', 'a', 'c'] },
  { sent: [card('a'), card('a'), card('own')], shown: ['own', 'a'] },
  { sent: [{ ...card('a'), coverUrl: '' }, card('b', '')], shown: ['own'] },
])('puts one invitation first, then each promotion once: $shown', ({ sent, shown }) => {
  expect(orderPromotions(sent, () => invite('own')).map(({ id }) => id)).toEqual(shown)
})
