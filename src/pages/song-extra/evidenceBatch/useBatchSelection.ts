/** The songs to certify together, with the server's price for them. */
import { computed, ref, shallowRef } from 'vue'
import {
  createEvidenceBatchDraftKey,
  saveEvidenceBatchDraft,
} from '@/composables/evidence/batchDraft'
import { useIdentity } from '@/composables/evidence/useIdentity'
import { getClientPlatform, usePaymentOptions } from '@/composables/evidence/usePaymentOptions'
import type { EvidenceEntryContext } from '@/composables/evidence/evidenceEntry'
import { tellFailure } from '@/composables/useAction'
import { usePagedList } from '@/composables/usePagedList'
import { type PlainMessageKey, translate } from '@/locales/translate'
import { appEvents } from '@/runtime/events'
import { showToast } from '@/runtime/feedback'
import { ApiError } from '@/services/base/apiError'
import { failureText } from '@/services/base/refusal'
import { unwrap } from '@/services/base/unwrap'
import { evidenceApi } from '@/services/evidenceApi'
import type {
  EvidenceBatchCandidate,
  EvidenceBatchCandidatePage,
  EvidenceBatchPreview,
  EvidencePriceGroup,
} from '@/services/evidenceRecords'

/**
 * Applies until the first page has loaded, and also if the server sends no limit or zero.
 */
const MOST_AT_ONCE = 10
const PAGE_SIZE = 50

/** `usePagedList` needs the `id`. */
export type Candidate = EvidenceBatchCandidate & { id: number }

export type SelectionMode = 'manual' | 'select_all' | 'select_recent_10'

export function resolvePriceGroup({
  price_group_counts: counts,
  resolved_price_group: resolved,
}: Pick<
  EvidenceBatchCandidatePage,
  'price_group_counts' | 'resolved_price_group'
>): EvidencePriceGroup {
  // The order is the preference. With the server's group `full`, 3 songs in `member` and 0 in
  // `full`, `full` is skipped and `member` is found. If no group has songs, the server's group is
  // kept.
  const filled = [resolved, 'member', 'full'] as const
  return filled.find((group) => group && (counts?.[group] ?? 0) > 0) ?? resolved ?? 'member'
}

/** Throws if the quote can't be submitted, or isn't for the requested songs in their order. */
export function checkPreview(
  preview: EvidenceBatchPreview,
  songIds: number[],
  otherwise: PlainMessageKey = 'song_extra.evidence_batch_select.the_status_of_the_work_has',
): void {
  const changed = translate('song_extra.evidence_batch_select.the_status_of_some_works_has')
  if (!preview.can_submit || !preview.preview_token) {
    throw new ApiError(preview.blocked_items?.[0]?.ineligible_reason || changed)
  }
  // Compares the ids as joined text, so `1,2` and `2,1` differ, and so does a missing or
  // additional song. `Number` makes ids that arrive as text comparable.
  if (preview.selected_items.map(({ song_id }) => Number(song_id)).join() !== songIds.join()) {
    throw new ApiError(translate(otherwise))
  }
}

export function useBatchSelection(options: {
  context(): EvidenceEntryContext
  track(event: string, facts?: Record<string, unknown>): void
  openDraft(key: string): void
}) {
  const { take } = useIdentity()
  const payment = usePaymentOptions(getClientPlatform, 'wechat')
  const answer = shallowRef<EvidenceBatchCandidatePage>()
  // Undefined until the first page arrives, so the first request leaves the choice of the group to
  // the server.
  const group = ref<EvidencePriceGroup>()
  /** Ids of the selected songs, in the order of their selection. */
  const selected = ref<number[]>([])
  const mode = ref<SelectionMode>('manual')
  // Grows with each quick selection and each clearing, and goes into the draft as a copy. Single
  // songs that are toggled aren't recorded here.
  let actions: { action: string; touch_time: number }[] = []
  const isConfirming = ref(false)

  const most = computed(() => answer.value?.max_select_count || MOST_AT_ONCE)

  // Assigns a new array only if a selected song is affected, so other changes don't trigger
  // watchers for nothing.
  const deselect = (songIds: number[]) => {
    if (selected.value.some((id) => songIds.includes(id))) {
      selected.value = selected.value.filter((id) => !songIds.includes(id))
    }
  }

  const list = usePagedList<Candidate>(
    async (page, pageSize) => {
      const ask = async () =>
        unwrap(await evidenceApi.getEvidenceBatchCandidates(page, pageSize, group.value))
      let found = await ask()
      // The group is settled on the first page only. If a later page changed it, the list would
      // mix songs of two price groups.
      if (page === 1) {
        group.value = resolvePriceGroup(found)
        // The server's group may be empty by now, as its last songs were just certified. Then the other group
        // is loaded.
        const { resolved_price_group: answered = group.value } = found
        // If the server named no group, `answered` equals the chosen one and no second request is
        // made. The second answer isn't resolved again, so there are two requests at most.
        if (answered !== group.value) found = await ask()
      }
      answer.value = found
      take(found.verification)
      payment.applyPaymentOptions(found.payment_options)
      const isProved = (item: EvidenceBatchCandidate) =>
        Boolean(item.evidence_record_id || item.evidence_status)
      // Songs that already have a record or a status leave both the selection and the list. Ones
      // that are merely ineligible stay listed, so `toggle` can explain why.
      deselect(found.items.filter(isProved).map(({ song_id }) => song_id))
      return {
        list: found.items
          .filter((item) => !isProved(item))
          .map((item) => Object.assign(item, { id: item.song_id })),
        hasMore: found.pagination.has_more,
      }
    },
    { pageSize: PAGE_SIZE },
  )

  // Covers the loaded pages only, so a quick selection can't reach songs further down that haven't
  // been loaded.
  const eligible = computed(() => list.items.value.filter((item) => item.eligible))

  // The new selection and mode are set together, so the mode sent with a quote describes how the
  // songs were chosen.
  function act(action: string, songIds: number[], nextMode: SelectionMode): void {
    selected.value = songIds
    mode.value = nextMode
    actions.push({ action, touch_time: Date.now() })
    options.track('evidence_batch_quick_select_click', {
      action,
      ...(songIds.length > 0 && { selected_song_ids: songIds.join() }),
    })
  }
  const clear = () => act('clear_all', [], 'manual')
  // With 12 eligible songs and a limit of 10, the first 10 in list order are taken as
  // `select_recent_10`. With 8, all are taken as `select_all`.
  function quickSelect(): void {
    const all = eligible.value.length <= most.value
    const action = all ? 'select_all' : 'select_recent_10'
    const songIds = eligible.value.slice(0, most.value).map(({ song_id }) => song_id)
    act(action, songIds, action)
  }

  function toggle({ song_id: id, eligible: isFree, ineligible_reason }: Candidate): void {
    const isChosen = selected.value.includes(id)
    // A chosen song can be removed even if it has become ineligible. The same holds for the limit
    // below, which stops only additions.
    if (!isFree && !isChosen) {
      const reason = 'song_extra.evidence_batch_select.this_work_is_currently_unavailable_for'
      return showToast(ineligible_reason || translate(reason))
    }
    if (!isChosen && selected.value.length >= most.value) {
      return showToast(
        translate('song_extra.evidence_batch_select.a_maximum_of_songs_can_be', {
          value1: most.value,
        }),
      )
    }
    // A new song goes to the end, because the order of selection is the order in which the quote
    // is requested and checked.
    selected.value = isChosen
      ? selected.value.filter((other) => other !== id)
      : [...selected.value, id]
    mode.value = 'manual'
    options.track('evidence_batch_selection_change', {
      song_id: id,
      action: isChosen ? 'unselect' : 'select',
      selection_mode: mode.value,
    })
  }

  function switchGroup(wanted: EvidencePriceGroup): void {
    if (wanted === group.value) return
    // Songs of the other price group can't stay selected, as the list won't show them any more.
    // `clear` also sets the mode back to manual.
    if (selected.value.length > 0) clear()
    group.value = wanted
    options.track('evidence_batch_price_group_change', { price_group: wanted })
    // The old group's songs are removed first, so that they aren't shown under the new group while
    // it loads.
    list.reset()
    void list.refresh()
  }

  async function quote(): Promise<string> {
    // A copy, so that toggling a song during the request can't change the ids that are checked and
    // saved below.
    const songIds = [...selected.value]
    const paymentMethod = payment.getSelectedPaymentMethod()
    const preview = unwrap(await evidenceApi.previewEvidenceBatch(songIds, paymentMethod))
    // Throws before anything is saved, so a quote that doesn't fit leaves no draft behind, and
    // `confirm` handles the error.
    checkPreview(preview, songIds)
    const key = createEvidenceBatchDraftKey()
    saveEvidenceBatchDraft({
      key,
      songIds,
      selectedItems: preview.selected_items,
      selectionMode: mode.value,
      selectionActions: [...actions],
      entryContext: options.context(),
      paymentMethod,
      paymentOptions: answer.value?.payment_options,
      preview,
      createdAt: Date.now(),
    })
    options.track('evidence_batch_preview_result', {
      result: 'success',
      selection_mode: mode.value,
      existing_quota_count: preview.existing_quota_count,
      purchase_quantity: preview.purchase_quantity,
      unit_amount: preview.unit_amount,
      total_amount: preview.total_amount,
    })
    return key
  }

  async function confirm(): Promise<void> {
    // A second press during the request is ignored, so one choice doesn't produce two drafts.
    if (isConfirming.value || selected.value.length === 0) return
    isConfirming.value = true
    try {
      options.openDraft(await quote())
    } catch (error) {
      const fallback = 'song_extra.evidence_batch_select.confirmation_failed_please_try_again'
      const error_message = failureText(error, fallback)
      options.track('evidence_batch_preview_result', { result: 'failed', error_message })
      tellFailure(error, fallback)
      // The refusal may mean that songs have changed. Loading the list again drops those certified
      // meanwhile from the selection.
      void list.refresh()
    } finally {
      isConfirming.value = false
    }
  }

  /**
   * Selects songs when the page opens. With `isMeant` it also requests their quote once the list has loaded.
   */
  async function begin(songIds: number[], isMeant: boolean): Promise<void> {
    // Set before the list loads, so that loading can remove songs that are already certified. If
    // none are left, `confirm` does nothing.
    selected.value = songIds
    await list.refresh()
    if (isMeant && !list.error.value) await confirm()
  }

  // The event names either several songs or a single one. Both forms become a list, and those
  // songs are deselected.
  appEvents.on('evidence-data-changed', (change) => {
    if (!change) return
    deselect('songIds' in change ? change.songIds : [change.songId])
  })

  appEvents.on('evidence-selection-kept', (songIds) => (selected.value = songIds))

  return {
    list,
    answer,
    group,
    selected,
    most,
    eligible,
    isConfirming,
    begin,
    toggle,
    quickSelect,
    clear,
    switchGroup,
    confirm,
  }
}
