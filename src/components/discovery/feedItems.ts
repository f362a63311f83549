/** What stands in the discovery feed: songs, and the house's promotions and ads among them. */
import type { AdItem } from '@/services/ads/adTypes'
import { type FeedAdEntry, insertAtPositions, toFeedAdItems } from '@/services/ads/feedAds'
import type { Promotion } from '@/services/promotionService'
import type { ClientSong } from '@/services/songMapper'
import { qovaAvatarUrl } from '@/utils/mediaUrls'

export interface DiscoveryCategory {
  /** Begins with "tag_". */
  id: string
  label: string
  /** What the server is asked for. */
  tag: string
}

/** The first card of the feed slides through all promotions, and through the ad that came with them. */
export type PromotionCard = Promotion & { ad?: AdItem }
export type DiscoveryFeedItem = ClientSong | PromotionCard | FeedAdEntry['item']

export const isSong = (item: DiscoveryFeedItem): item is ClientSong => !('isPromo' in item)

/** An ad takes the place of the song at its position; one beyond the songs is not shown. */
export function placeAmongSongs(
  songs: ClientSong[],
  ads: AdItem[],
  promotions: Promotion[],
): DiscoveryFeedItem[] {
  const entries = toFeedAdItems(ads, qovaAvatarUrl)
  const [promotion] = promotions
  if (!promotion) return insertAtPositions<DiscoveryFeedItem>(songs, entries)
  const first: PromotionCard = {
    ...promotion,
    id: `promotion:${promotion.id}`,
    ad: entries.find(({ position }) => position === 1)?.item.ad,
  }
  const others = entries.filter(({ position }) => position !== 1)
  return insertAtPositions<DiscoveryFeedItem>(songs, others, first)
}
