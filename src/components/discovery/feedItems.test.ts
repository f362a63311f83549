/*
 * Checks which cards end up in the feed and at which places. Each row gives ads and promotions for
 * the same three songs, and the expected ids in order.
 */
import { expect, it } from 'vitest'
import type { AdItem } from '@/services/ads/adTypes'
import type { Promotion } from '@/services/promotionService'
import type { ClientSong } from '@/services/songMapper'
import { placeAmongSongs } from './feedItems'

const songs = ['a', 'b', 'c'].map((id) => ({ id }) as ClientSong)
const ad = (decision_id: string, position?: number) =>
  ({ decision_id, position, asset: { image_url: '' } }) as AdItem
const promotions = [{ id: 'p' }, { id: 'q' }] as Promotion[]

// Positions count from 1 and include the promotion card. Without a position, an ad goes first; 0,
// 1.5 and 4 don't fit among three songs, so those ads are dropped.
it.each([
  { ads: [ad('x', 2)], promotions: [], shown: ['a', 'ad:x', 'c'] },
  { ads: [ad('x')], promotions: [], shown: ['ad:x', 'b', 'c'] },
  { ads: [ad('x', 4), ad('y', 1.5), ad('z', 0)], promotions: [], shown: ['a', 'b', 'c'] },
  { ads: [ad('x', 3), ad('y', 3)], promotions: [], shown: ['a', 'b', 'ad:y'] },
  {
    ads: [ad('x', 1), ad('y', 3), ad('z', 1)],
    promotions,
    shown: ['promotion:p+x', 'a', 'ad:y', 'c'],
  },
  { ads: [], promotions, shown: ['promotion:p', 'a', 'b', 'c'] },
])(
  'places $ads.length ads and $promotions.length promotions among the songs: $shown',
  ({ ads, promotions, shown }) => {
    const cards = placeAmongSongs(songs, ads, promotions)
    // An ad inside the promotion card doesn't change the card's id, so it is appended to the name
    // as "+x".
    const names = cards.map((card) =>
      card.id.startsWith('promotion:') && 'ad' in card && card.ad
        ? `${card.id}+${card.ad.decision_id}`
        : card.id,
    )
    expect(names).toEqual(shown)
  },
)
