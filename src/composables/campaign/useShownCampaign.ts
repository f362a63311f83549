/** Reports when the offer on a page was seen or closed, or has expired. */
import { computed, type Ref } from 'vue'
import { useAuth } from '@/composables/useAuth'
import type { CampaignScene, CampaignSlot } from '@/services/campaignService'
import {
  clearCampaign,
  dismissCampaignEntry,
  markCampaignVisible,
  trackCampaignEvent,
} from './campaignDelivery'

export function useShownCampaign(options: {
  scene: CampaignScene
  slot: Ref<CampaignSlot | undefined>
  /** The number of the user's visit to the page. An offer is reported once for each visit. */
  visit: Readonly<Ref<number>>
  /** Takes the offer off the page. */
  end: () => void
}) {
  const { scene, slot, visit, end } = options
  const { currentUser } = useAuth()
  const exposureKey = computed(
    () => `${currentUser.value?.id}:${visit.value}:${slot.value?.campaign_code ?? ''}`,
  )

  return {
    exposureKey,
    async markShown() {
      const shown = slot.value
      const now = shown && (await markCampaignVisible(shown, scene, exposureKey.value))
      if (now?.state && slot.value === shown) slot.value = { ...shown, state: now.state }
    },
    close() {
      if (slot.value) dismissCampaignEntry(slot.value, scene)
      end()
    },
    expire() {
      if (slot.value?.countdown_mode !== 'hard') return
      trackCampaignEvent('campaign_entry_expired', slot.value, scene)
      clearCampaign(scene, slot.value.campaign_code)
      end()
    },
  }
}
