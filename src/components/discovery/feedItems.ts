/** The entries of the discovery feed: songs, with the app's promotions and ads among them. */
import type { AdItem } from '@/services/ads/adTypes'
import { type FeedAdEntry, insertAtPositions, toFeedAdItems } from '@/services/ads/feedAds'
import type { Promotion } from '@/services/promotionService'
import type { ClientSong } from '@/services/songMapper'
import { qovaAvatarUrl } from '@/utils/mediaUrls'

export interface DiscoveryCategory {
  /** Begins with "tag_". */
  id: string
  label: string
  /** The tag in requests to the server. */
  tag: string
}

/** The first card if there are promotions. It shows all of them in turn, and the ad for the first position. */
export type PromotionCard = Promotion & { ad?: AdItem }
export type DiscoveryFeedItem = ClientSong | PromotionCard | FeedAdEntry['item']

export const isSong = (item: DiscoveryFeedItem): item is ClientSong => !('isPromo' in item)

/**
 * Puts the promotions before the songs, and replaces the songs at the ads' positions. Ads beyond the last song
 * are left out.
 */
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
