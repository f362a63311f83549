/** Ads among the songs of a feed. */
import { effectiveLocale } from '@/locales/translate'
import { distinctTags } from '@/utils/songCardText'
import type { AdBanner, AdItem } from './adTypes'

/**
 * The position stays outside the item, as only the item goes into the list.
 */
export interface FeedAdEntry {
  position: number
  item: {
    id: string
    ad: AdItem
    isPromo: true
    title: string
    coverUrl: string
    tags: string[]
    user: { name: string; avatarUrl: string }
    likes: 0
  }
}

const FILE_NAME = /\.(png|jpe?g|webp|gif)$/i
const MOST_TAGS = 3

/** Drops titles that are only the name of the picture's file. */
export const titleOfAd = ({ title }: AdItem): string =>
  title && !FILE_NAME.test(title) ? title : ''

/**
 * An ad without a position goes to 1, where it replaces the first element.
 */
export function toFeedAdItems(ads: AdItem[], defaultAvatar: string): FeedAdEntry[] {
  return ads.map((ad) => ({
    position: ad.position ?? 1,
    item: {
      id: `ad:${ad.decision_id}`,
      ad,
      isPromo: true,
      title: titleOfAd(ad),
      coverUrl: ad.asset.image_url,
      tags: ad.tags ?? [],
      user: {
        name: ad.display_user?.nickname || 'QOVA',
        avatarUrl: ad.display_user?.avatar_url || defaultAvatar,
      },
      likes: 0,
    },
  }))
}

/** Replaces the elements at the ads' positions, counted from 1. */
export function insertAtPositions<T>(
  list: T[],
  entries: FeedAdEntry[],
  first?: T,
): (T | FeedAdEntry['item'])[] {
  // Works on a copy, so the caller's list stays as it is. With `first`, each song moves down by
  // one before the positions are applied.
  const result: (T | FeedAdEntry['item'])[] = first === undefined ? [...list] : [first, ...list]
  for (const { position, item } of entries) {
    if (Number.isInteger(position) && position >= 1 && position <= result.length) {
      // If two ads have the same position, the later one wins.
      result[position - 1] = item
    }
  }
  return result
}

export const pickAdTags = (tags: string[]): string[] => distinctTags(tags).slice(0, MOST_TAGS)

/**
 * Turns a banner into an ad of its own: banner "b" of ad "a" gets the decision_id "a:b" and keeps
 * "a" as ad_decision_id. An empty title falls back to the ad's, but an empty tag list stays empty,
 * and a display_user that is present but undefined hides the ad's user. Picture and action come
 * from the banner alone.
 */
export function mergeBannerIntoAd(ad: AdItem, banner: AdBanner): AdItem {
  return {
    ...ad,
    ad_decision_id: ad.ad_decision_id || ad.decision_id,
    decision_id: `${ad.decision_id}:${banner.id}`,
    banner_id: banner.id,
    title: banner.title || ad.title,
    tags: banner.tags ?? ad.tags,
    show_ad_label: banner.show_ad_label ?? ad.show_ad_label ?? true,
    display_user: 'display_user' in banner ? banner.display_user : ad.display_user,
    asset: banner.asset,
    action: banner.action,
  }
}

const labels: Partial<Record<string, string>> = { 'zh-Hans': '广告', 'zh-Hant': '廣告' }

/**
 * Reads the locale at each call, so the label follows a change of language.
 */
export const adLabelText = (): string => labels[effectiveLocale.value] ?? 'AD'
