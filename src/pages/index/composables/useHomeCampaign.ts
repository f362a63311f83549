/** The offer on the home page: one per visit, after the daily credits were taken. */
import { ref, shallowRef, watch } from 'vue'
import { loadCampaignSlot, trackCampaignEvent } from '@/composables/campaign/campaignDelivery'
import { openCampaignEntry } from '@/composables/campaign/openCampaign'
import { createPopupShowGate } from '@/composables/campaign/popupShowGate'
import { useShownCampaign } from '@/composables/campaign/useShownCampaign'
import { popupPriorities } from '@/composables/popupCoordinator'
import { useAction } from '@/composables/useAction'
import { useAuth } from '@/composables/useAuth'
import { getPageForegroundCount, usePage } from '@/runtime/lifecycle'
import type { CampaignSlot } from '@/services/campaignService'
import { singleFlight } from '@/utils/singleFlight'
import { isDailyTaskModalSuppressed } from './dailyTaskModalThrottle'

const SCENE = 'home_popup'

/**
 * Watches the visits by itself, but asks for an offer only when the caller runs `load`.
 */
export function useHomeCampaign(options: {
  isAllowed: () => boolean
  /** Undefined until the server has answered. */
  isDailyTaskDone: () => boolean | undefined
}) {
  const { currentUser } = useAuth()
  const { isVisible } = usePage()
  const gate = createPopupShowGate()
  const slot = shallowRef<CampaignSlot>()
  const isWanted = ref(false)
  const priority = ref<number>(popupPriorities.campaign)
  const visit = ref(0)
  // No visit has this number, so -1 means that nothing was loaded yet.
  let loadedVisit = -1

  function end() {
    isWanted.value = false
    slot.value = undefined
  }

  /** Rejects if the offer didn't load. */
  const load = singleFlight(async () => {
    const own = visit.value
    // Evaluated again after the wait: an answer is dropped if the page was hidden, the offer was
    // disallowed or another visit began meanwhile.
    const canShow = () => isVisible.value && options.isAllowed() && own === visit.value
    if (!currentUser.value || !canShow() || isWanted.value || loadedVisit === own) return
    const isTaskDone = options.isDailyTaskDone()
    // The server's answer wins, even a `false` against the stored note. The note counts only while
    // the answer is undefined.
    if (!(isTaskDone ?? isDailyTaskModalSuppressed())) {
      return trackCampaignEvent('campaign_entry_suppressed', undefined, SCENE, {
        reason: 'daily_task_pending',
        source: isTaskDone === undefined ? 'local_storage' : 'server',
      })
    }
    const loaded = await loadCampaignSlot(SCENE)
    if (!loaded || !canShow()) return
    // Set only after an answer that may be used, so a failed or dropped load can be repeated in
    // the same visit. An answer without a slot counts as loaded and isn't asked for again.
    loadedVisit = own
    // A priority of 0 or none takes the default; otherwise 1200 becomes 999 and -5 becomes 0.
    priority.value = Math.min(999, Math.max(0, loaded.priority || popupPriorities.campaign))
    slot.value = loaded.slot
    isWanted.value = loaded.slot !== undefined
    if (!loaded.slot) {
      trackCampaignEvent('campaign_entry_suppressed', undefined, SCENE, { reason: 'no_slot' })
    }
  })

  // In the immediate first run the earlier values are undefined, so a page that is already visible
  // counts as newly seen.
  watch(
    [isVisible, () => currentUser.value?.id],
    ([isSeen, userId], [wasSeen, before]) => {
      if (userId !== before) {
        // Lets the next user get an offer within the same visit.
        loadedVisit = -1
        load.forget()
        end()
      }
      if (isSeen && !wasSeen && gate.show(getPageForegroundCount())) {
        // The new number also makes `canShow` false for a load that began in the visit before.
        visit.value++
        end()
      }
      if (!isSeen && wasSeen) gate.hide()
    },
    { immediate: true },
  )

  const { run: open } = useAction(async () => {
    // The offer stays wanted if its page didn't open, so the user can try again.
    if (slot.value && (await openCampaignEntry(slot.value, SCENE))) isWanted.value = false
  }, 'song.player.operation_failed_try_again_later')

  const shown = useShownCampaign({ scene: SCENE, slot, visit, end })
  return { slot, isWanted, priority, load, open, ...shown }
}
