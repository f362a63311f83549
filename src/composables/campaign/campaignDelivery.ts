/**
 * Loads the campaign of each scene and records what happened to it. Everything belongs to one account: after
 * a sign-in, a sign-out or a change of the user it starts again, and late answers are dropped.
 */
import { isSuccess, unwrap } from '@/services/base/unwrap'
import {
  type CampaignScene,
  type CampaignSelection,
  campaignService,
  type CampaignSlot,
  type CampaignTouch,
} from '@/services/campaignService'
import { logservClient } from '@/services/logserv'
import { onUserChanged, readAuthToken } from '@/utils/authToken'
import { latestOnly } from '@/utils/latestOnly'
import { endOfUtc8Day } from '@/utils/time'

interface SceneState {
  /** Called when a load starts or a campaign is closed, so that the answers to earlier loads are ignored. */
  begin: ReturnType<typeof latestOnly>
  current?: CampaignSlot
  /** The code of the campaign loaded last. */
  cursor?: string
}

const scenes = new Map<CampaignScene, SceneState>()
/** Seen, shown and closed campaigns, each until the end of the day. */
const done = new Map<string, number>()
/** Number of impressions of each campaign since the app's start. */
const impressions = new Map<string, number>()
let edition = 0

onUserChanged(() => {
  edition++
  scenes.clear()
  done.clear()
})

function stateOf(scene: CampaignScene): SceneState {
  const known = scenes.get(scene) ?? { begin: latestOnly() }
  scenes.set(scene, known)
  return known
}

/** True for the rest of the day after `markCampaignShown`, unless the user changes. */
export const isCampaignShown = (key: string): boolean => (done.get(key) ?? 0) > Date.now()
export const markCampaignShown = (key: string): void => void done.set(key, endOfUtc8Day())

const HOME = 'home:'
function selectionOf(scene: CampaignScene, advance: boolean): CampaignSelection {
  if (scene !== 'home_popup') return { after_code: stateOf(scene).cursor, advance }
  const codes = [...done.keys()].filter((key) => key.startsWith(HOME) && isCampaignShown(key))
  return { skip_codes: codes.map((key) => key.slice(HOME.length)) }
}

export const currentCampaign = (scene: CampaignScene): CampaignSlot | undefined =>
  stateOf(scene).current

/** True if the last load brought a campaign, even if it is closed by now. */
export const hasCampaignCursor = (scene: CampaignScene): boolean =>
  stateOf(scene).cursor !== undefined

/** Forgets the scene's campaign if it is still the one with this code, and ignores a running load. */
export function clearCampaign(scene: CampaignScene, code: string | undefined): void {
  const state = stateOf(scene)
  if (state.current?.campaign_code !== code) return
  state.current = undefined
  state.begin()
}

export function trackCampaignEvent(
  event: string,
  slot: CampaignSlot | undefined,
  scene: CampaignScene,
  extra: Record<string, unknown> = {},
): void {
  logservClient.track(event, {
    campaign_code: slot?.campaign_code ?? '',
    campaign_name: slot?.campaign_name ?? '',
    scene,
    target_tier_code: slot?.target_tier_code ?? '',
    reward_quota: slot?.reward?.evidence_quota ?? 0,
    state_status: slot?.state?.status ?? '',
    remaining_seconds: slot?.state?.remaining_seconds ?? 0,
    ...extra,
  })
}

/**
 * Resolves with undefined if the campaign was loaded again or closed meanwhile, or the user has changed.
 * Rejects if the request fails.
 */
export async function loadCampaignSlot(scene: CampaignScene, { advance = false } = {}) {
  const state = stateOf(scene)
  const own = edition
  const isLatest = state.begin()
  const selection = { [scene]: selectionOf(scene, advance) }
  const { slots, popup_queue } = unwrap(await campaignService.getEntries([scene], selection))
  if (own !== edition || !isLatest()) return undefined
  const slot = slots?.[scene] ?? undefined
  state.current = slot
  state.cursor = slot?.campaign_code
  return { slot, priority: popup_queue?.commercial_priority }
}

/** Tells the server what the user did with a campaign. Does nothing for guests. */
export async function touchCampaign(
  type: CampaignTouch,
  slot: CampaignSlot,
  scene: CampaignScene,
  facts: object = {},
) {
  const { campaign_code: code, state_id } = slot
  if (!code || !readAuthToken()) return undefined
  try {
    return await campaignService.touch(code, type, scene, { state_id, ...facts })
  } catch (error) {
    console.warn(`[CommercialCampaign] ${type} was not told:`, error)
    return undefined
  }
}

/**
 * Reports an impression once a day for each key. Resolves with the campaign's new state if the server sends
 * one.
 */
export async function markCampaignVisible(
  slot: CampaignSlot,
  scene: CampaignScene,
  exposureKey = slot.campaign_code,
  extra: object = {},
): Promise<CampaignSlot | undefined> {
  const seen = `seen:${scene}:${exposureKey}`
  if (isCampaignShown(seen)) return undefined
  markCampaignShown(seen)
  if (scene === 'home_popup') markCampaignShown(HOME + slot.campaign_code)
  const counter = `${scene}:${slot.campaign_code}`
  const impression_seq = (impressions.get(counter) ?? 0) + 1
  impressions.set(counter, impression_seq)
  const facts = { ...extra, impression_seq, first_in_session: impression_seq === 1 }
  trackCampaignEvent('campaign_entry_impression', slot, scene, facts)
  const own = edition
  const answer = await touchCampaign('impression', slot, scene, facts)
  if (own !== edition || !isSuccess(answer)) return undefined
  const now = answer.data?.slot
  return now?.campaign_code === slot.campaign_code ? now : undefined
}

export function dismissCampaignEntry(slot: CampaignSlot, scene: CampaignScene): void {
  if (scene === 'home_popup') markCampaignShown(HOME + slot.campaign_code)
  clearCampaign(scene, slot.campaign_code)
  trackCampaignEvent('campaign_entry_close', slot, scene)
  void touchCampaign('dismiss', slot, scene)
}
