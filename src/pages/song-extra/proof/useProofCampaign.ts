/** The offer that the server puts beside a certificate's price. Nobody hears of its failures. */
import { shallowRef } from 'vue'
import {
  currentCampaign,
  loadCampaignSlot,
  markCampaignVisible,
  trackCampaignEvent,
} from '@/composables/campaign/campaignDelivery'
import { openCampaignMembershipEntry } from '@/composables/campaign/openCampaign'
import { tellFailure } from '@/composables/useAction'
import type { CampaignSlot } from '@/services/campaignService'
import { onUserChanged } from '@/utils/authToken'

const SCENE = 'evidence_widget'

export function useProofCampaign() {
  const slot = shallowRef<CampaignSlot>()
  onUserChanged(() => (slot.value = undefined))

  async function load(): Promise<void> {
    try {
      slot.value = (await loadCampaignSlot(SCENE))?.slot
      if (!slot.value) return
      const now = await markCampaignVisible(slot.value, SCENE)
      if (now && currentCampaign(SCENE)?.campaign_code === now.campaign_code) slot.value = now
    } catch (error) {
      console.warn('[Proof] no campaign', error)
    }
  }

  function expire(): void {
    if (slot.value?.countdown_mode !== 'hard') return
    trackCampaignEvent('campaign_entry_expired', slot.value, SCENE)
    slot.value = undefined
  }

  const open = (campaign: CampaignSlot) =>
    openCampaignMembershipEntry(campaign, SCENE).catch((error: unknown) =>
      tellFailure(error, 'common.network_retry_hint'),
    )

  return { slot, load, expire, open }
}
