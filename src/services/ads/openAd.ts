/*
 * Handles a tap on an ad: openAd shuts out repeated taps and logs the click, then open checks the
 * action and goes to its destination. App links go through openAppLink, and web addresses to a
 * page of the app. Errors thrown on the way meet in one catch, which logs them and decides what
 * the user sees.
 */
import { translate } from '@/locales/translate'
import { setClipboard } from '@/runtime/device'
import { wasCancelled } from '@/runtime/error'
import { showModal, showToast } from '@/runtime/feedback'
import { buildUrl, getTopPage } from '@/runtime/navigation'
import { openAppLink } from '../launch/appLinkOpener'
import { openPage } from '../openPage'
import { type AdDestination, validateAdAction } from './adAction'
import { trackAdEvent } from './adEvents'
import type { AdItem } from './adTypes'

const BOOT_PAGE = 'pages/boot/index'

/**
 * Holds decision ids, so taps on different ads don't block each other.
 */
const adClicksInFlight = new Set<string>()

async function offerLink(url: string): Promise<void> {
  const { confirmed } = await showModal({
    title: translate('song.player.operation_failed_try_again_later'),
    content: url,
    confirmText: translate('song.download.copy_link'),
    cancelText: translate('common.cancel'),
  })
  if (confirmed) await setClipboard(url)
}

function go(destination: AdDestination): Promise<unknown> {
  // Called inside the try block of open, so this error ends there as a toast and a failure event.
  if (destination.type !== 'external') throw new Error('Mini program ads require WeChat')
  return openPage(buildUrl('/pages/ads/web', { url: destination.url }))
}

async function open(ad: AdItem): Promise<boolean> {
  // Declared outside the try block so that the catch can see it. It is still undefined if the
  // check refused the action, and so a refused address is never offered for copying.
  let destination: AdDestination | undefined
  try {
    destination = validateAdAction(ad.action)
    if (destination.type === 'none') return false
    if (destination.type === 'internal') {
      const cold = getTopPage()?.route.replace(/^\//, '') === BOOT_PAGE
      const result = await openAppLink(destination.url, { cold })
      if (result === 'failed') trackAdEvent('navigation_failed', ad) // the user has been told
      return result === 'opened'
    }
    await go(destination)
    return true
  } catch (error) {
    console.warn('[Ads] the ad leads nowhere', error)
    trackAdEvent('navigation_failed', ad)
    // A cancelled opening is logged as a failure too, but the user sees no message.
    if (wasCancelled(error)) return false
    if (destination?.type === 'external') {
      // Not awaited, so the ad can be tapped again while the dialog is open; hence the catch of
      // its own.
      offerLink(destination.url).catch((error: unknown) => console.warn('[Ads] not copied', error))
    } else showToast(translate('song.player.operation_failed_try_again_later'))
    return false
  }
}

/** True when the ad's destination is open. A second tap while the first is being handled does nothing. */
export async function openAd(ad: AdItem): Promise<boolean> {
  if (adClicksInFlight.has(ad.decision_id)) return false
  adClicksInFlight.add(ad.decision_id)
  try {
    trackAdEvent('click', ad)
    // Without await, the finally block would release the ad before its destination had opened.
    return await open(ad)
  } finally {
    adClicksInFlight.delete(ad.decision_id)
  }
}
