/** The campaign's offer beside a certificate's price. */
import { shallowRef } from 'vue'
import { markCampaignVisible, trackCampaignEvent } from '@/composables/campaign/campaignDelivery'
import { openCampaignMembershipEntry } from '@/composables/campaign/openCampaign'
import { tellFailure } from '@/composables/useAction'
import { unwrap } from '@/services/base/unwrap'
import { campaignService, type CampaignSlot } from '@/services/campaignService'
import { keepTrying } from '@/utils/keepTrying'

const SCENE = 'evidence_widget'
/** Numbers the visits, as each counts as a new impression. */
let visits = 0

/**
 * `load` must be called before an offer can appear. `open` takes the offer as an argument, so it
 * works on what was tapped even if `slot` has changed since.
 */
export function useProofCampaign() {
  const slot = shallowRef<CampaignSlot>()
  let isAsked = false

  const ask = keepTrying('[Proof] the campaign', async (songId: number) => {
    const { slots } = unwrap(await campaignService.getSlots([SCENE]))
    const shown = (slot.value = slots?.[SCENE] ?? undefined)
    if (!shown) return
    // The counter lives outside the function, so it keeps rising when the page is opened again:
    // campaign "A" gives "A:1", then "A:2".
    const key = `${shown.campaign_code}:${++visits}`
    const now = await markCampaignVisible(shown, SCENE, key, { song_id: songId })
    // `expire` may clear the slot while the impression is being sent. The comparison keeps the
    // late answer from bringing that offer back.
    if (now && slot.value === shown) slot.value = now
  })

  /** Loads the offer once per visit. */
  async function load(songId: number): Promise<void> {
    if (isAsked) return
    // Set before the await, so a second call during the request returns at once.
    isAsked = true
    await ask(songId)
  }

  function expire(): void {
    if (slot.value?.countdown_mode !== 'hard') return
    // The event needs the slot's data, so it goes out before the slot is cleared.
    trackCampaignEvent('campaign_entry_expired', slot.value, SCENE)
    slot.value = undefined
  }

  const open = (campaign: CampaignSlot) =>
    openCampaignMembershipEntry(campaign, SCENE).catch((error: unknown) =>
      tellFailure(error, 'common.network_retry_hint'),
    )

  return { slot, load, expire, open }
}
