/** Shows the price of a batch of songs, lets the user choose how to pay, and submits the batch. */
import { computed, onScopeDispose, ref, shallowRef, triggerRef } from 'vue'
import {
  type EvidenceBatchDraft,
  loadEvidenceBatchDraft,
  saveEvidenceBatchDraft,
} from '@/composables/evidence/batchDraft'
import { payForProof, proofGoods } from '@/composables/evidence/payForProof'
import { useIdentity, warnOfPapers } from '@/composables/evidence/useIdentity'
import { getClientPlatform, usePaymentOptions } from '@/composables/evidence/usePaymentOptions'
import { trackEvidenceFunnel } from '@/composables/evidence/evidenceEntry'
import { lateArrival } from '@/composables/payments/payOnce'
import { useAppleProductPrices } from '@/composables/payments/useAppleProductPrices'
import { renewSession } from '@/composables/renewSession'
import { tellFailure } from '@/composables/useAction'
import { useOwnPage } from '@/composables/navigation/useOwnPage'
import { currentLocale, translate } from '@/locales/translate'
import { appEvents } from '@/runtime/events'
import { showModal, showToast } from '@/runtime/feedback'
import { usePage } from '@/runtime/lifecycle'
import { getOpenPages, navigateBack, redirectTo } from '@/runtime/navigation'
import { trackPurchaseConversion } from '@/services/adAttribution'
import { ApiError } from '@/services/base/apiError'
import { failureText } from '@/services/base/refusal'
import { isSuccess } from '@/services/base/unwrap'
import { evidenceApi } from '@/services/evidenceApi'
import { logservClient } from '@/services/logserv'
import { askForOrder, SHORTLY } from '@/services/payments/askForOrder'
import { paymentMethods } from '@/services/payments/methods'
import { formatCnyAmount } from '@/utils/cnyAmount'
import { encodeQueryString } from '@/utils/queryString'
import { storeProductId } from '@/utils/systemInfo'
import { submitBatch } from './submitBatch'

/**
 * Adds the event to the shared event types, so that both the emitter here and the listener in
 * `useBatchSelection` are checked.
 */
declare module '@/runtime/events' {
  interface AppEvents {
    /** Ids of the songs that are selected again when the user returns to the selection. */
    'evidence-selection-kept': number[]
  }
}

/**
 * Without a leading slash, because it is compared with the route of an open page. The slash is
 * added for the redirect.
 */
const SELECTION = 'pages/song-extra/evidence-batch-select'
const CONFIRMATION = 'pages/song-extra/evidence-batch-confirm'
const CHANGED = 'song_extra.evidence_batch_confirm.the_works_rights_or_prices_have'

/** Returns to the selection with these songs selected. */
export function reselect(
  { entry, source }: { entry: string; source: string },
  works: { song_id: number }[] = [],
): void {
  const songIds = works.map(({ song_id }) => song_id)
  // Looks at the page directly below this one. If that is the selection, going back keeps its
  // loaded list and price group. The event goes out before the navigation, and an empty list sends
  // none, so the selection there stays as it is.
  if (getOpenPages().at(-2)?.route === SELECTION) {
    if (songIds.length > 0) appEvents.emit('evidence-selection-kept', songIds)
    return void navigateBack()
  }
  // No selection page lies below, so a new one replaces this page and receives the ids in its
  // address, such as `7,9`.
  const query = { entry, source_page: source, selected_song_ids: songIds.join() }
  void redirectTo(`/${SELECTION}?${encodeQueryString(query)}`)
}

export function useBatchConfirmation(onNeedsPapers: () => void) {
  const { identity, load: loadIdentity } = useIdentity()
  const { isVisible } = usePage()
  const payment = usePaymentOptions(getClientPlatform, 'wechat')
  // The draft is changed in place, here and in `submitBatch`, which a shallow ref doesn't notice.
  // Changes must therefore go through `keep`, which triggers the ref by hand.
  const draft = shallowRef<EvidenceBatchDraft>()
  const isQuoting = ref(false)
  const isSubmitting = ref(false)
  /** The user has accepted the payment agreement for the current quote. */
  const hasAgreed = ref(false)
  /** Loading the user's identity has failed. */
  const hasNoPapers = ref(false)
  /** A batch whose result couldn't open, as the login or another page was in front. */
  let submitted: EvidenceBatchDraft | undefined
  // A payment may still be running when the page closes. Its callbacks check this flag before they
  // save, request or navigate.
  let isGone = false
  onScopeDispose(() => (isGone = true))

  const quote = computed(() => draft.value?.preview)
  const buys = computed(() => quote.value?.purchase_quantity ?? 0)
  const productId = computed(() => storeProductId(quote.value?.product))
  // With nothing to buy, no store price is requested. `priceReady` is then true at once, as it
  // would otherwise wait for a price that was not asked for.
  const prices = useAppleProductPrices(() => (buys.value > 0 ? [productId.value] : []))
  const cny = (amount?: number) => formatCnyAmount(amount, currentLocale())
  const priceReady = computed(() => buys.value === 0 || prices.ready(productId.value))
  const unitText = computed(() =>
    prices.usesStorePrices ? prices.text(productId.value) : cny(quote.value?.unit_amount),
  )
  // Where the store sets the prices, the server's amount isn't what the user pays, so the total
  // comes from the store's price and the quantity. If credits cover all songs, a text replaces the
  // amount.
  const totalText = computed(() => {
    if (!prices.usesStorePrices) return cny(quote.value?.total_amount)
    return buys.value > 0
      ? prices.text(productId.value, buys.value)
      : translate('song_extra.evidence_batch_confirm.no_need_to_purchase')
  })

  function keep(changed: EvidenceBatchDraft): void {
    if (isGone) return // the page has closed, so nobody needs the draft
    saveEvidenceBatchDraft(changed)
    triggerRef(draft)
  }

  // The batch id is left out until an order has been made. `trackStep` sends an empty text in that
  // case instead.
  const factsOf = ({ preview, selectionMode, batchId }: EvidenceBatchDraft) => ({
    purchase_mode: 'quota_pack',
    usage_mode: 'batch_evidence',
    song_count: preview.song_count,
    existing_quota_count: preview.existing_quota_count,
    unit_amount: preview.unit_amount,
    total_amount: preview.total_amount,
    payment_method: payment.getSelectedPaymentMethod(),
    selection_mode: selectionMode,
    ...(batchId && { batch_id: batchId }),
  })
  // The order of the spreads matters: later facts replace earlier ones of the same name, so the
  // caller's facts win over the draft's.
  function track(event: string, facts: Record<string, unknown> = {}): void {
    if (!draft.value) return
    const { entryContext, preview } = draft.value
    logservClient.track(event, {
      ...entryContext,
      entry_source: entryContext.entry,
      purchase_quantity: preview.purchase_quantity,
      ...factsOf(draft.value),
      ...facts,
    })
  }
  function trackStep(step: 'entry' | 'purchase_click' | 'payment_page', facts: object = {}): void {
    if (!draft.value) return
    trackEvidenceFunnel(step, draft.value.entryContext, {
      ...factsOf(draft.value),
      quantity: buys.value,
      batch_id: draft.value.batchId ?? '',
      ...facts,
    })
  }

  // If no draft is found under the key, `draft` stays undefined, and quoting, submitting and
  // tracking do nothing. The options are applied before the method, so that the draft's own choice
  // is the last one set.
  function open(key: string): void {
    draft.value = loadEvidenceBatchDraft(key)
    if (!draft.value) return
    payment.applyPaymentOptions(draft.value.paymentOptions)
    payment.handlePaymentMethodChange(draft.value.paymentMethod)
    track('evidence_batch_confirm_view')
    trackStep('entry', { page: CONFIRMATION })
  }

  const page = useOwnPage(async () => {
    // A finished batch comes first: its result is opened now that this page loads again, and the
    // identity isn't needed any more.
    if (submitted) return openResult(submitted)
    hasNoPapers.value = false
    try {
      if (!identity.value) await loadIdentity()
    } catch (failure) {
      warnOfPapers('not loaded', failure)
      // The failure is caught here, so it doesn't reach `page.hasFailed`. This flag carries it
      // into `hasFailed`, and the next load clears it.
      hasNoPapers.value = true
    }
  })

  async function startOver(failure: unknown): Promise<void> {
    await showModal({
      title: translate('song_extra.evidence_batch_confirm.need_to_reconfirm'),
      content: failureText(failure, CHANGED),
      showCancel: false,
    })
    selectAgain()
  }
  // Takes the songs from the draft, so they are selected again. Without a draft, the selection
  // opens with none.
  const selectAgain = () =>
    reselect({ entry: 'batch_reselect', source: CONFIRMATION }, draft.value?.selectedItems)

  /** Requests a new quote. A refusal leads back to the selection; without an answer the old quote stays. */
  async function requote(method = payment.getSelectedPaymentMethod() as string): Promise<boolean> {
    const current = draft.value
    if (!current || isQuoting.value) return false
    isQuoting.value = true
    // The agreement applied to the old price. It is withdrawn before the request, and stays
    // withdrawn if the request fails.
    hasAgreed.value = false
    try {
      const answer = await evidenceApi.previewEvidenceBatch(current.songIds, method)
      // Another draft may have been opened during the request. This answer belongs to the old one
      // and is dropped.
      if (draft.value !== current) return false
      const preview = isSuccess(answer) ? answer.data : undefined
      if (!preview?.can_submit || !preview.preview_token) {
        // The reason of the first blocked song is the most precise. If a quote came without one,
        // the general text is used, and if no quote came, the server's message.
        const reason = preview?.blocked_items?.[0]?.ineligible_reason || (preview ? '' : answer.msg)
        const changed = translate('song_extra.evidence_batch_confirm.the_status_of_the_work_has')
        void startOver(new ApiError(reason || changed))
        return false
      }
      // `submit` passes this same object on, so it is updated rather than replaced. `keep` then
      // stores it and refreshes the price on the page.
      current.preview = preview
      current.paymentMethod = method
      keep(current)
      return true
    } catch (failure) {
      if (renewSession(failure)) return false
      // An `ApiError` without a status means that no answer came. Then the old quote may still
      // hold, so a toast is enough and the user can try again.
      const isAnswered = failure instanceof ApiError && failure.status !== undefined
      if (isAnswered) void startOver(failure)
      else showToast(failureText(failure, 'common.network_retry_hint'))
      return false
    } finally {
      isQuoting.value = false
    }
  }

  async function changeMethod(method: string): Promise<void> {
    const before = payment.selectedPaymentMethod.value
    if (method === before || isQuoting.value || isSubmitting.value) return
    payment.handlePaymentMethodChange(method)
    track('evidence_batch_payment_method_change', { selected_payment_method: method })
    // The method is switched before the request, so the page shows the choice at once. If no new
    // quote comes, the old method returns, as the quote still shown was made for it.
    if (!(await requote(method))) payment.handlePaymentMethodChange(before)
  }

  function openResult(ended: EvidenceBatchDraft): void {
    const { key, batchId, songIds } = ended
    if (!batchId) return
    appEvents.emit('evidence-data-changed', { batchId, songIds })
    // Remembered before the visibility check, so that the page's next load can open the result if
    // this call can't. The event above goes out in either case, so lists drop the songs even if
    // the page is gone.
    submitted = ended
    if (isGone || !isVisible.value) return
    const query = encodeQueryString({ batch_id: batchId, draft_key: key })
    void redirectTo(`/pages/song-extra/evidence-batch-result?${query}`)
  }

  /** A payment that arrives after its batch was given up becomes credits, so the batch gets a new price. */
  async function welcomeLater({ songIds }: EvidenceBatchDraft): Promise<void> {
    // This may wait long after the submission has ended. The toast appears even if the page has
    // closed, but a new quote makes sense only while it is open.
    await lateArrival(proofGoods(songIds))
    showToast(translate('common.payment_success'), { icon: 'success' })
    if (!isGone) void requote()
  }

  async function submit(): Promise<void> {
    const current = draft.value
    // Quoting and submitting exclude each other, since a new quote would change the draft's price
    // and token in the middle of an order.
    if (!current || isSubmitting.value || isQuoting.value) return
    if (buys.value > 0 && !prices.canPurchase(productId.value, true)) return
    isSubmitting.value = true
    track('evidence_batch_final_confirm_click', {
      selected_song_ids: current.songIds.join(),
      confirmed_client_time: Date.now(),
    })
    trackStep('purchase_click')
    const method = payment.getSelectedPaymentMethod()
    const platform = getClientPlatform()
    // For other methods on a phone, the order names the app and its system. Without them,
    // `submitBatch` falls back to the client type from the quote.
    const isOfPhone = method !== 'google_play' && platform !== 'other'
    try {
      const end = await submitBatch(
        current,
        {
          method,
          productId: productId.value,
          ...(isOfPhone && { clientType: 'app', os: platform }),
        },
        {
          api: evidenceApi,
          pay: payForProof,
          // Only a definite `paid` counts. Any other answer makes `submitBatch` report the payment
          // as pending.
          isPaid: async (tradeNo) => (await askForOrder(tradeNo, SHORTLY)) === 'paid',
          keep,
          tell(result, facts) {
            // Read at the time of the report, because the order fills in the trade number while
            // `submitBatch` runs.
            const { tradeNo } = current
            track('evidence_batch_purchase_result', { result, trade_no: tradeNo, ...facts })
            const source = paymentMethods[method].sources.batch
            // A conversion needs a confirmed success, a source for this method and a trade number.
            // Without the number, the revenue couldn't be tied to an order.
            if (result !== 'success' || !source || !tradeNo) return
            const revenue = Number(current.preview.total_amount) || 0
            const paid = { tradeNo, revenue, currency: 'CNY', paymentMethod: method, source }
            trackPurchaseConversion(paid)
          },
          onPaymentPage: (payment_surface, trade_no) =>
            trackStep('payment_page', { payment_surface, trade_no }),
        },
      )
      if (end.next === 'papers') return onNeedsPapers()
      if (end.next === 'quote') {
        // The failure is shown only if the new quote succeeded. Otherwise `requote` has already
        // told the user what went wrong.
        if ((await requote()) && end.failure) showToast(failureText(end.failure, CHANGED))
        return
      }
      if (end.say) showToast(translate(end.say))
      // Not awaited, as the payment may arrive much later or not at all, and the button has to
      // work again meanwhile.
      if (end.next === 'stay') void welcomeLater(current)
      // A result may come with a message too, so the toast above and the redirect can both happen.
      // A failure is shown only if the user stays.
      if (end.next === 'result') openResult(current)
      else if (end.failure) {
        tellFailure(end.failure, 'song_extra.ai_cover.submission_failed_please_try_again_later')
      }
    } finally {
      // This also runs after the early returns above, so no ending leaves the button blocked.
      isSubmitting.value = false
    }
  }

  return {
    draft,
    identity,
    hasFailed: computed(() => page.hasFailed.value || hasNoPapers.value),
    reload: page.load,
    payment,
    prices,
    buys,
    priceReady,
    unitText,
    totalText,
    isQuoting,
    isSubmitting,
    hasAgreed,
    open,
    changeMethod,
    submit,
    selectAgain,
    track,
  }
}
