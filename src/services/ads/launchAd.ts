/** The ad after the splash screen, at most once per launch. It is skipped if it isn't ready in time. */
import type { LaunchOptions } from '@/runtime/lifecycle'
import { trackAdEvent } from './adEvents'
import { isStillValid, resolveAdSlots } from './adSlots'
import type { AdSlot } from './adTypes'

export interface PreparedLaunchAd {
  slot: AdSlot
  /** A path on the phone, so that nothing loads while the ad is shown. */
  image_path: string
  /** ms since 1970 */
  deadline: number
}

const SLOT = 'app_launch'
const READY_WITHIN = 800

const usualStarts = new Set([
  '',
  'pages/boot/index',
  'pages/index/index',
  'pages/discover/index',
  'pages/mine/index',
])
/** Launches from a shared card or a group. */
const sharedScenes = new Set([1007, 1008, 1044, 1154])

let launchAdEligibility = false

/** Allows an ad only after a plain start, not after one by a link. */
export function setLaunchAdEligibility({
  path,
  query,
  scene,
}: Pick<LaunchOptions, 'path' | 'query' | 'scene'>): void {
  launchAdEligibility =
    usualStarts.has(path.replace(/^\//, '')) &&
    Object.keys(query).length === 0 &&
    !sharedScenes.has(scene)
}

export function takeLaunchAdEligibility(): boolean {
  const was = launchAdEligibility
  launchAdEligibility = false
  return was
}

async function prepare(deadline: number): Promise<PreparedLaunchAd | undefined> {
  const timeLeft = Math.max(1, deadline - Date.now())
  const slot = (await resolveAdSlots([SLOT], timeLeft))[SLOT]
  const ad = slot?.items[0]
  if (!slot || !ad || slot.render_type !== 'splash') return undefined
  let path: string
  try {
    const { getImageInfo } = await import('@/runtime/media') // loaded here, as most starts have no ad
    path = (await getImageInfo(ad.asset.image_url)).path
  } catch (error) {
    console.warn('[Ads] the picture of the launch ad did not load', error)
    trackAdEvent('load_failed', ad)
    return undefined
  }
  const isInTime = Date.now() < deadline && isStillValid(slot.valid_until)
  return isInTime ? { slot, image_path: path, deadline } : undefined
}

export async function prepareLaunchAd(): Promise<PreparedLaunchAd | undefined> {
  if (!takeLaunchAdEligibility()) return undefined
  return prepare(Date.now() + READY_WITHIN).catch(() => undefined)
}

let handedOver: PreparedLaunchAd | undefined

/** Passes the ad from the boot page to the home page, which takes it once. */
export const preparedLaunchAdHandoff = {
  set(ad?: PreparedLaunchAd): void {
    handedOver = ad
  },
  /** Returns undefined if the ad has expired meanwhile. */
  take(): PreparedLaunchAd | undefined {
    const ad = handedOver
    handedOver = undefined
    return ad && isStillValid(ad.slot.valid_until) ? ad : undefined
  },
}
