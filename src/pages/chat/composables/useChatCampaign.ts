/**
 * Shows one offer above a conversation. Each visit of the page asks for the next one. Once closed or
 * expired, an offer doesn't return before the next visit.
 */
import { ref, shallowRef, watch } from 'vue'
import {
  currentCampaign,
  hasCampaignCursor,
  loadCampaignSlot,
} from '@/composables/campaign/campaignDelivery'
import { openCampaignEntry } from '@/composables/campaign/openCampaign'
import { createPopupShowGate } from '@/composables/campaign/popupShowGate'
import { useShownCampaign } from '@/composables/campaign/useShownCampaign'
import { useAction } from '@/composables/useAction'
import { useAuth } from '@/composables/useAuth'
import { getPageForegroundCount } from '@/runtime/lifecycle'
import type { CampaignSlot } from '@/services/campaignService'
import { keepTrying } from '@/utils/keepTrying'
import { singleFlight } from '@/utils/singleFlight'

const SCENE = 'chat_top'

export function useChatCampaign(isActive: () => boolean) {
  const { currentUser } = useAuth()
  const gate = createPopupShowGate()
  const slot = shallowRef<CampaignSlot>()
  const visit = ref(0)
  /** The last visit whose offer was loaded, closed or has expired. */
  const handled = ref(-1)

  /** The offer arrived while the user was leaving: the next visit shows it. */
  let isOwed = false

  const ask = keepTrying('[CommercialCampaign] the offer above the chat', async () => {
    const own = visit.value
    const isNew = handled.value !== own
    if (!isNew && !currentCampaign(SCENE)) return void (slot.value = undefined)
    try {
      const advance = isNew && !isOwed && hasCampaignCursor(SCENE)
      const loaded = await loadCampaignSlot(SCENE, { advance })
      isOwed = !isActive() || own !== visit.value
      if (isOwed) return
      slot.value = loaded?.slot
      handled.value = own
    } catch (error) {
      if (isNew) slot.value = undefined
      throw error
    }
  })
  const load = singleFlight(ask)

  watch(
    [isActive, () => currentUser.value?.id],
    ([isOn, userId], [wasOn, before]) => {
      if (userId !== before) {
        slot.value = undefined
        handled.value = -1
        load.forget()
      }
      if (isOn && !wasOn && gate.show(getPageForegroundCount())) visit.value++
      if (!isOn && wasOn) gate.hide()
      if (isOn && userId) void load().then(() => (isOwed && isActive() ? load() : undefined))
    },
    { immediate: true },
  )

  function end() {
    handled.value = visit.value
    slot.value = undefined
  }

  const { run: open } = useAction(async () => {
    if (slot.value) await openCampaignEntry(slot.value, SCENE)
  }, 'song.player.operation_failed_try_again_later')

  return { slot, open, ...useShownCampaign({ scene: SCENE, slot, visit, end }) }
}
