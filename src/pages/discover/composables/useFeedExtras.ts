/** The extras on the first page of "For You": the app's own promotions, and ads. */
import { computed, type Ref, shallowRef } from 'vue'
import { effectiveLocale, translate } from '@/locales/translate'
import { resolveAdSlots } from '@/services/ads/adSlots'
import type { AdItem } from '@/services/ads/adTypes'
import { type Promotion, promotionService } from '@/services/promotionService'
import { getReferralBannerUrl } from '@/utils/bannerUrls'
import { latestOnly } from '@/utils/latestOnly'
import { withinTime } from '@/utils/withinTime'

const SLOT = 'discover_feed'
const REFERRAL = '/pages/referral/dashboard'
/** Time in ms that the songs wait for the extras. */
const PATIENCE = 2_500

/**
 * Compares the path alone, so '/pages/referral/dashboard?from=feed' counts as an invitation too.
 */
const isReferral = ({ promoUrl }: Promotion) => promoUrl.split(/[?#]/, 1)[0] === REFERRAL

/** The invitation shown when the server has none. */
const invitation = (): Promotion => ({
  id: 'promo-referral-fallback',
  title: translate('discovery.view.invite_friends_get_200_credits_each'),
  coverUrl: getReferralBannerUrl(effectiveLocale.value),
  promoUrl: REFERRAL,
  isPromo: true,
  tags: [
    translate('discovery.promo.limited'),
    translate('discovery.promo.share'),
    translate('discovery.promo.create'),
  ],
})

/** Puts one promotion for inviting friends first, then all others, each only once. */
export function orderPromotions(sent: Promotion[], otherwise: () => Promotion): Promotion[] {
  // Filtering comes before the choice of the invitation, so one that lacks its picture doesn't
  // keep the fallback away.
  const usable = sent.filter(
    ({ id, coverUrl, promoUrl, isPromo }) => id && coverUrl && promoUrl && isPromo,
  )
  const first = usable.find(isReferral) ?? otherwise()
  // A Map keeps the order of insertion, so the invitation stays in front and the earliest of equal
  // ids wins. Further invitations are left out even if their ids differ: card a, invitation b,
  // card c and invitation d become b, a, c.
  const found = new Map([[first.id, first]])
  for (const promotion of usable) {
    if (!isReferral(promotion) && !found.has(promotion.id)) found.set(promotion.id, promotion)
  }
  return [...found.values()]
}

export function useFeedExtras(isMinorMode: Ref<boolean>) {
  const ads = shallowRef<AdItem[]>([])
  const sent = shallowRef<Promotion[]>([])
  const begin = latestOnly()

  return {
    ads,
    promotions: computed(() => orderPromotions(sent.value, invitation)),
    /** Never rejects. */
    async load(): Promise<void> {
      // If a newer load begins while this one waits, its late answer is dropped below and can't
      // overwrite the newer extras.
      const isLatest = begin()
      // In teen mode nothing is requested, and the empty results clear what was shown before.
      // Otherwise both requests run side by side, so their time limits don't add up. Promotions
      // that fail become an empty list.
      const [slots, promotions] = isMinorMode.value
        ? [{}, []]
        : await Promise.all([
            resolveAdSlots([SLOT], PATIENCE),
            withinTime(promotionService.getActivePromotions(), PATIENCE).catch(() => []),
          ])
      if (!isLatest()) return
      const slot = (slots as Awaited<ReturnType<typeof resolveAdSlots>>)[SLOT]
      ads.value = slot?.render_type === 'feed_card' ? slot.items : []
      sent.value = promotions ?? []
    },
    // Assigns a new array, as a shallowRef doesn't notice changes inside the old one.
    dropAd: (decisionId: string) =>
      void (ads.value = ads.value.filter(({ decision_id }) => decision_id !== decisionId)),
  }
}
