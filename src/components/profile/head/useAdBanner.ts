/**
 * The ads on the user's own profile. They expire after a minute at most. Reloading the same ads doesn't
 * restart them.
 */
import { computed, onBeforeUnmount, ref, shallowReactive, shallowRef, watch } from 'vue'
import { usePage } from '@/runtime/lifecycle'
import { trackAdEvent } from '@/services/ads/adEvents'
import { isStillValid, resolveAdSlots } from '@/services/ads/adSlots'
import type { AdItem, AdSlot } from '@/services/ads/adTypes'
import { stableStringify } from '@/services/base/stableStringify'
import { latestOnly } from '@/utils/latestOnly'

const SLOT = 'mine_banner'
/** Fields that change with every answer, even if the ads are the same. */
const PASSING = new Set(['decision_id', 'ad_decision_id', 'valid_until', 'ttl_seconds', 'revision'])

/**
 * Text by which two slots are compared. The replacer drops the passing fields at every depth, so
 * two answers that differ just in valid_until give the same text.
 */
const contentOf = (slot: AdSlot): string =>
  stableStringify(
    JSON.parse(JSON.stringify(slot, (key, value) => (PASSING.has(key) ? undefined : value))),
  )

/** Keeps each ad's `decision_id`, which identifies it here. Analytics use the new `ad_decision_id`. */
const withNamesOf = (known: AdSlot, slot: AdSlot): AdSlot => ({
  ...slot,
  items: slot.items.map((item, index) => ({
    ...item,
    decision_id: known.items[index].decision_id,
    ad_decision_id: item.ad_decision_id || item.decision_id,
  })),
})

export function useAdBanner(
  owner: () => string,
  isActive: () => boolean,
  refreshVersion: () => number,
) {
  const page = usePage()
  const slot = shallowRef<AdSlot>()
  const index = ref(0)
  // Both sets hold the decision_id of ads, which is why a reload of the same ads has to keep the
  // old ids.
  const loaded = shallowReactive(new Set<string>())
  const failed = shallowReactive(new Set<string>())
  const begin = latestOnly()
  // This marks a request that no load has taken up yet, while isLoading lets one load run at a
  // time.
  let isWanted = false
  let isLoading = false
  let expiry: ReturnType<typeof setTimeout> | undefined

  const items = computed(() =>
    isActive() ? (slot.value?.items ?? []).filter((ad) => !failed.has(ad.decision_id)) : [],
  )
  const current = computed<AdItem | undefined>(() => items.value[index.value])

  function clear() {
    clearTimeout(expiry)
    slot.value = undefined
    index.value = 0
    loaded.clear()
    failed.clear()
  }

  /** Ignores the answer to a running request. */
  function abandon() {
    begin()
    // The abandoned load returns without resetting this, so no later load could start if it stayed
    // true.
    isLoading = false
    isWanted = false
  }

  function show(news: AdSlot) {
    // Ads that have run out aren't continued: once they are cleared, even the same content starts
    // again at the first ad.
    if (slot.value && !isStillValid(slot.value.valid_until)) clear()
    const known = slot.value
    // Equal content means equally many items, so withNamesOf can pair them by their index. The
    // index and the two sets stay valid, as the ids by which they know the ads don't change.
    if (known && contentOf(known) === contentOf(news)) slot.value = withNamesOf(known, news)
    else {
      clear()
      slot.value = news
    }
    // If the ads are the same, their old timer is still running and would remove them at the
    // former time.
    clearTimeout(expiry)
    // The server's time is in seconds, the timer's in milliseconds. A moment that has just passed
    // gives 0 instead of a negative delay.
    expiry = setTimeout(clear, Math.max(0, news.valid_until * 1_000 - Date.now()))
  }

  async function load() {
    while (isWanted && isActive() && page.isVisible.value && !isLoading) {
      // Reset before the wait, so that a request made during it is noticed: its own call of load
      // ends at once, and this loop takes another turn.
      isWanted = false
      isLoading = true
      const isLatest = begin()
      const { [SLOT]: news } = await resolveAdSlots([SLOT])
      // The flags may belong to a newer load by now, so they are left alone.
      if (!isLatest()) return
      isLoading = false
      if (news && isStillValid(news.valid_until)) show(news)
    }
  }
  function request() {
    isWanted = true
    void load()
  }

  watch(
    [owner, isActive],
    () => {
      // The order matters: abandon resets isWanted, so it has to run before request sets it.
      abandon()
      clear()
      request()
    },
    { immediate: true },
  )
  watch(refreshVersion, request)
  watch(page.isVisible, (isVisible) => {
    if (!isVisible) return abandon()
    if (slot.value && !isStillValid(slot.value.valid_until)) clear()
    void load()
  })
  // Without abandon, a late answer could still show ads and start a timer after the component is
  // gone.
  onBeforeUnmount(() => {
    abandon()
    clear()
  })

  return {
    slot,
    items,
    index,
    current,
    isCurrentLoaded: () => Boolean(current.value && loaded.has(current.value.decision_id)),
    pictureLoaded: (ad: AdItem) => void loaded.add(ad.decision_id),
    pictureFailed(ad: AdItem) {
      trackAdEvent('load_failed', ad)
      failed.add(ad.decision_id)
      // The failed ad is already missing from items here. If the last of three ads is on screen
      // and fails, the index goes from 2 to 1; with no ads left it is 0.
      index.value = Math.max(0, Math.min(index.value, items.value.length - 1))
    },
  }
}
