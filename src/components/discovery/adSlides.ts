/** The slides of a card of promotions and ads, and the index of the current one. */
import { computed, reactive, ref, watch } from 'vue'
import { trackAdEvent } from '@/services/ads/adEvents'
import type { AdItem } from '@/services/ads/adTypes'
import { mergeBannerIntoAd, pickAdTags, titleOfAd } from '@/services/ads/feedAds'
import type { Promotion } from '@/services/promotionService'

export interface AdSlide {
  /** Contains the picture's address, so that a new picture makes a new slide. */
  id: string
  title: string
  tags: string[]
  imageUrl: string
  promotion?: Promotion
  ad?: AdItem
}

function slidesOf(ad: AdItem | undefined, promotions: Promotion[]): AdSlide[] {
  const banners = ad?.banners?.length
    ? ad.banners
    : ad && [{ id: 'legacy', asset: ad.asset, action: ad.action }]
  return [
    ...promotions.map((promotion) => ({
      id: `promotion:${promotion.id} ${promotion.coverUrl}`,
      title: promotion.title,
      tags: pickAdTags(promotion.tags ?? []),
      imageUrl: promotion.coverUrl,
      promotion,
    })),
    ...(banners ?? []).map((banner) => {
      const own = mergeBannerIntoAd(ad!, banner)
      const imageUrl = own.asset.image_url
      return {
        id: `ad:${ad!.delivery_id}:${banner.id} ${imageUrl}`,
        title: titleOfAd(own),
        tags: pickAdTags(own.tags ?? []),
        imageUrl,
        ad: own,
      }
    }),
  ]
}

export function useAdSlides(
  source: () => { ad?: AdItem; promotions: Promotion[] },
  /** Called when none of the ad's banners could be loaded. */
  adFailed: () => void,
) {
  const loaded = reactive(new Set<string>())
  const failed = reactive(new Set<string>())
  const index = ref(0)

  const slides = computed(() => {
    const { ad, promotions } = source()
    return slidesOf(ad, promotions).filter(({ id }) => !failed.has(id))
  })
  const current = computed(() => slides.value[index.value])

  // Keeps the current slide in view, wherever it is among the new ones.
  watch(
    slides,
    (now, before) => {
      const seen = before[index.value]?.id
      const place = now.findIndex(({ id }) => id === seen)
      index.value = place >= 0 ? place : Math.min(index.value, Math.max(0, now.length - 1))
    },
    { flush: 'sync' },
  )

  return {
    slides,
    index,
    current,
    isLoaded: (slide: AdSlide | undefined) => slide !== undefined && loaded.has(slide.id),
    pictureLoaded: (slide: AdSlide) => void loaded.add(slide.id),
    /** Removes the slide of a banner. A promotion stays, with a placeholder for its picture. */
    pictureFailed(slide: AdSlide) {
      loaded.delete(slide.id)
      if (!slide.ad || failed.has(slide.id)) return
      trackAdEvent('load_failed', slide.ad)
      const wasSeen = current.value?.id === slide.id
      failed.add(slide.id)
      if (wasSeen) index.value = 0
      if (!slides.value.some(({ ad }) => ad)) adFailed()
    },
  }
}
