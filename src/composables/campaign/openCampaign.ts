/** Opens a campaign's destination. */
import { buildUrl, openOutside, switchTab } from '@/runtime/navigation'
import { openPage } from '@/services/openPage'
import type { CampaignScene, CampaignSlot } from '@/services/campaignService'
import { logservClient } from '@/services/logserv'
import { validateCampaignDestination } from '@/utils/campaignDestination'
import { positiveWhole } from '@/utils/serverFields'
import { parseDateTime } from '@/utils/time'
import { tabRoutes } from '../navigation/useTabNavigation'
import {
  membershipPageUrl,
  normalizeMembershipEntryContext,
  saveMembershipEntryContext,
} from '../membership/membershipEntry'
import { touchCampaign, trackCampaignEvent } from './campaignDelivery'

/** Time in ms after opening a campaign for which further taps on it are ignored. */
const CALM = 500
/**
 * Holds scene and code, so the same campaign can still be opened from another scene.
 */
const opening = new Set<string>()

async function openLanding(slot: CampaignSlot, scene: CampaignScene): Promise<void> {
  const { landing, legacy_source } = slot
  // Without a landing, the older promoUrl is treated as a page inside the app.
  const given = landing ?? { type: 'internal' as const, url: legacy_source?.promoUrl ?? '' }
  trackCampaignEvent('campaign_entry_click', slot, scene)
  // Not awaited, so a slow server doesn't delay the navigation. touchCampaign handles a failed
  // request itself.
  void touchCampaign('click', slot, scene)
  const { type, url } = validateCampaignDestination(given)
  if (type === 'external') return openOutside(url)
  if (type === 'image') return openPage(buildUrl('/pages/campaign/image', { url }))
  // Only the path is compared with the tabs: "/pages/a?x=1#top" is looked up as "/pages/a". A tab
  // is opened without the query, any other page with the full address.
  const path = url.split(/[?#]/, 1)[0]!
  return Object.values<string>(tabRoutes).includes(path) ? switchTab(path) : openPage(url)
}

/** Opens the membership page for an offer that has no page of its own. */
export async function openCampaignMembershipEntry(
  slot: CampaignSlot,
  scene: CampaignScene,
): Promise<void> {
  const { campaign_code, state_id, target_tier_code, reward, state } = slot
  const context = normalizeMembershipEntryContext({
    entry: 'campaign',
    campaign_code,
    source_scene: scene,
    from_page: scene,
    source_page: scene,
    auto_popup: true,
  })
  // Stored before the page opens, and the same context also goes into the page's address.
  saveMembershipEntryContext(context)
  trackCampaignEvent('campaign_entry_click', slot, scene)
  void touchCampaign('click', slot, scene, { target_tier_code })
  const facts = {
    campaign_state_id: state_id,
    expires_at: positiveWhole(parseDateTime(state?.expires_at)),
    target_tier_code,
    reward_label: reward?.label,
  }
  logservClient.track('membership_campaign_entry_click', { ...context, ...facts })
  await openPage(membershipPageUrl(context))
}

/** Returns false if the campaign is already being opened. Rejects if its destination can't be opened. */
export async function openCampaignEntry(slot: CampaignSlot, scene: CampaignScene) {
  const key = `${scene}:${slot.campaign_code}`
  if (opening.has(key)) return false
  opening.add(key)
  // A landing takes precedence over the purpose. Without one, a missing purpose counts as
  // 'year_card' and leads to the membership page, while any other purpose goes to openLanding and
  // its promoUrl.
  const isMembership = !slot.landing && (slot.purpose ?? 'year_card') === 'year_card'
  try {
    await (isMembership ? openCampaignMembershipEntry : openLanding)(slot, scene)
    return true
  } catch (error) {
    trackCampaignEvent('campaign_entry_navigation_failed', slot, scene)
    throw error
  } finally {
    // Runs after a failure too, so the user can try again 500 ms later. Until then the key stays
    // in the set and further taps return false.
    setTimeout(() => opening.delete(key), CALM)
  }
}
