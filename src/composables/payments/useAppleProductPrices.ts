/**
 * Loads the prices of a screen's products from the phone's store: the App Store, or the Play store in the
 * build for it. All other builds show the server's prices, and every product counts as ready.
 */
import { onScopeDispose, reactive, watch } from 'vue'
import { translate } from '@/locales/translate'
import { getPlugin } from '@/native'
import { showToast } from '@/runtime/feedback'
import { usePage } from '@/runtime/lifecycle'
import { listPaymentChannels } from '@/runtime/payment'
import {
  formatStorePriceParts,
  parseAppleStoreProduct,
  parsePlayStoreProduct,
  type PricePart,
  type StorePrice,
} from '@/services/payments/storePrices'
import { latestOnly } from '@/utils/latestOnly'
import { randomText } from '@/utils/randomText'
import { isGooglePlayBuild, isIosApp } from '@/utils/systemInfo'
import { withinTime } from '@/utils/withinTime'

/**
 * In milliseconds. The limit covers the whole of askStore, including the search for the payment
 * channel.
 */
const ANSWERS_WITHIN = 15_000

/** Resolves with the store's answer. `onEnd` gets a function that cancels the request. */
async function askStore(
  ids: string[],
  onEnd: (cancel: () => void) => void,
): Promise<(StorePrice | undefined)[]> {
  if (isGooglePlayBuild()) {
    const store = getPlugin('QovaPlayPrices')
    if (!store) throw new Error('no store')
    const requestId = `prices-${Date.now()}-${randomText()}`
    // Handed over before the query is sent, so that a stop during the wait can cancel it by the
    // same requestId. The Apple path below hands over no cancel function; there, a late answer is
    // merely ignored by load().
    onEnd(() => store.cancelQuery(requestId))
    const found = await new Promise<unknown[]>((resolve) =>
      store.queryWithId(ids, requestId, resolve),
    )
    return found.map((record) => parsePlayStoreProduct(record, ids))
  }
  const channel = (await listPaymentChannels()).find(({ id }) => id === 'appleiap')
  if (!channel) throw new Error('Apple payment unavailable')
  return (await channel.requestProducts(ids)).map(parseAppleStoreProduct)
}

export function useAppleProductPrices(getProductIds: () => (string | undefined)[]) {
  const isPlay = isGooglePlayBuild()
  const usesStorePrices = isPlay || isIosApp()
  const state = reactive({
    loading: false,
    failed: false,
    products: new Map<string, StorePrice>(),
  })
  const { isVisible } = usePage()
  const begin = latestOnly()
  // The key of the request under way, which is its sorted ids joined by line breaks; empty when
  // none is running.
  let running = ''
  let cancel = () => {}

  // Missing and blank ids and duplicates are dropped, and sorting makes the key independent of
  // order: ['b', undefined, 'a', 'b'] gives ['a', 'b'].
  const wanted = () =>
    [...new Set(getProductIds().filter((id): id is string => Boolean(id?.trim())))].toSorted()

  // Taking a new turn with begin() outdates the load that is running, so its answer is dropped
  // even if the store can't cancel the query.
  function stop(): void {
    begin()
    cancel()
    cancel = () => {}
    running = ''
    state.loading = false
  }

  async function load(): Promise<void> {
    if (!usesStorePrices || !isVisible.value) return
    const ids = wanted()
    const key = ids.join('\n')
    // The same products are already being asked for, so that request goes on. An empty key passes,
    // as the old prices still have to be removed.
    if (key && key === running) return
    // Has to come before begin(): stop() takes a turn itself and would outdate this load if it ran
    // second.
    stop()
    const isLatest = begin()
    for (const id of state.products.keys()) if (!ids.includes(id)) state.products.delete(id)
    state.failed = false
    if (!key) return
    running = key
    state.loading = true
    let prices: (StorePrice | undefined)[] = []
    try {
      const asked = askStore(ids, (end) => (cancel = end))
      prices = await withinTime(asked, ANSWERS_WITHIN)
    } catch (error) {
      // After a failure or timeout, prices stays empty, so each wanted id counts as failed below.
      // An outdated load logs nothing, as its end was intended.
      if (isLatest()) console.warn('[StorePrices] none were loaded', error)
    }
    if (!isLatest()) return
    const known = prices.filter((price) => price && ids.includes(price.productId)) as StorePrice[]
    // Replaces the whole map, so a failed reload also removes prices that were known before. With
    // ids a and b and an answer for a only, the map holds a and failed becomes true.
    state.products = new Map(known.map((price) => [price.productId, price]))
    state.failed = ids.some((id) => !state.products.has(id))
    // Resets running and loading, which lets the same ids be asked for again, and cancels a query
    // that has run out of time.
    stop()
  }

  // Watches the joined text rather than the array, since wanted() builds a new array each time and
  // would look changed without being so. Hiding the page ends a request, and showing it loads
  // again.
  watch([() => wanted().join('\n'), isVisible], () => (isVisible.value ? void load() : stop()), {
    immediate: true,
  })
  onScopeDispose(stop)

  const ready = (productId?: string): boolean =>
    !usesStorePrices || Boolean(productId && state.products.has(productId) && !state.loading)

  const parts = (productId?: string, quantity = 1): PricePart[] => {
    const price = state.products.get(productId ?? '')
    return price ? formatStorePriceParts(price, quantity) : []
  }

  function text(productId?: string, quantity = 1): string {
    const known = parts(productId, quantity)
    // Known parts come first, so a price kept from before stays on show during a reload, although
    // ready() is false until that ends.
    if (known.length > 0) return known.map(({ value }) => value).join('')
    if (state.loading) return translate('membership.agreement.confirming_product')
    return `${translate('membership.agreement.product_loading_failed')} · ${translate('common.retry')}`
  }

  /** Returns false after telling the user why not. A missing price is asked for again. */
  function canPurchase(productId?: string, allowPlay = false): boolean {
    if (!ready(productId)) {
      showToast(text(productId))
      if (!state.loading) void load()
      return false
    }
    if (!isPlay || allowPlay) return true
    showToast(translate('payment.product_unavailable'))
    return false
  }

  return { isPlay, usesStorePrices, state, ready, text, parts, reload: load, canPurchase }
}
