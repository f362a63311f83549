/**
 * Reports the results of ad campaigns to the server: first starts, returns, sign-ins, purchases and first
 * songs. Each counts once. Unsent reports are sent at the next start.
 */
import { storage } from '@/runtime/storage'
import { getInstallId } from '@/utils/installId'
import { getLogUserId } from '@/utils/logUserIds'
import { isPrivacyAgreed } from '@/utils/privacy'
import { singleFlight } from '@/utils/singleFlight'
import { formatDateYmd } from '@/utils/time'
import { onSignInConversion } from '../auth/signInReports'
import { apiClient } from '../base/apiClient'
import {
  type AttributionEvent,
  buildAttributionEvent,
  type ConversionDetails,
  withoutWechat,
} from './attributionEvent'
import { reportBuilt, reportSent, reportSkipped } from './diagnostics'
import { addPending, isPending, isSent, markSent, readPending, removePending } from './eventStore'

const FIRST_LAUNCH_KEY = 'qova_ad_first_launch_date'
const SENDS_WITHIN = 6_000
const CONSENT_CHECK = 3_000
const retentionDays = new Set([1, 3, 7])
const DAY = 86_400_000

const warnConversionFailed = (error: unknown) =>
  console.warn('[AdAttribution] track conversion failed:', error)

async function postAttributionEvent(event: AttributionEvent): Promise<void> {
  try {
    await apiClient.post('/serv/api/v1/ad/event', withoutWechat({ ...event }), {
      timeout: SENDS_WITHIN,
      skipCommonParams: true,
    })
  } catch (error) {
    reportSent(event, error)
    throw error
  }
  reportSent(event)
  markSent(event.event_id)
}

/**
 * Resolves once the event is sent, or if it needn't be. If sending fails, queues the event for the next start,
 * and rejects.
 */
export async function sendAttributionEvent(
  name: string,
  details: ConversionDetails,
): Promise<void> {
  if (isSent(details.eventId)) return reportSkipped(name, details.eventId, 'local_sent')
  if (!isPrivacyAgreed()) return reportSkipped(name, details.eventId, 'privacy_not_agreed')
  const event = await buildAttributionEvent(name, details)
  reportBuilt(event)
  try {
    await postAttributionEvent(event)
  } catch (error) {
    addPending(event)
    throw error
  }
}

onSignInConversion(({ name, eventId, userId, properties }) => {
  sendAttributionEvent(name, { eventId, userId, properties }).catch(warnConversionFailed)
})

async function resendPending(): Promise<void> {
  for (const event of readPending()) {
    try {
      if (!isSent(event.event_id)) await postAttributionEvent(event)
      removePending(event.event_id)
    } catch {
      // The event stays in the queue. The diagnostics have recorded the reason.
    }
  }
}

function readFirstLaunchDate(today: string): string {
  const stored = storage.get<string>(FIRST_LAUNCH_KEY)
  if (stored) return stored
  storage.keep(FIRST_LAUNCH_KEY, today)
  return today
}

const midnight = (date: string) => new Date(`${date}T00:00:00`).getTime()

const sendLaunchConversions = singleFlight(async () => {
  await resendPending()
  const today = formatDateYmd(Date.now())
  const first_launch_date = readFirstLaunchDate(today)
  const install = getInstallId()

  const eventId = `activate:${install}`
  if (!isSent(eventId)) {
    if (isPending(eventId)) return
    return sendAttributionEvent('activate', { eventId, properties: { first_launch_date } })
  }
  // Rounded: a day with a change of the clock has 23 or 25 hours.
  const retention_day = Math.round((midnight(today) - midnight(first_launch_date)) / DAY)
  if (!retentionDays.has(retention_day)) return
  const name = `d${retention_day}_retention`
  await sendAttributionEvent(name, {
    eventId: `${name}:${install}:${first_launch_date}`,
    properties: { first_launch_date, retention_day },
  })
})

/** Waits for the user's consent. */
export async function trackLaunchConversions(retryDelay = CONSENT_CHECK): Promise<void> {
  if (!isPrivacyAgreed()) {
    setTimeout(() => void trackLaunchConversions(retryDelay), retryDelay)
    return
  }
  try {
    await sendLaunchConversions()
  } catch (error) {
    console.warn('[AdAttribution] track launch conversions failed:', error)
  }
}

export interface Purchase {
  orderId?: string | number
  /** Used if there is no `orderId`. Both are the number of the order. */
  tradeNo?: string | number
  userId?: unknown
  revenue?: unknown
  currency?: string
  source?: string
  paymentMethod?: string
  tierId?: string | number
}

/** Can be called several times for one order. */
export function trackPurchaseConversion(purchase: Purchase): void {
  const orderId = String(purchase.orderId || purchase.tradeNo || '').trim()
  if (!orderId) return
  sendAttributionEvent('purchase', {
    eventId: `purchase:${orderId}`,
    userId: purchase.userId,
    orderId,
    revenue: purchase.revenue,
    currency: purchase.currency,
    properties: {
      source: purchase.source ?? '',
      payment_method: purchase.paymentMethod ?? '',
      tier_id: purchase.tierId ?? '',
    },
  }).catch(warnConversionFailed)
}

const firstSongsInFlight = new Set<string>()

export function trackFirstSongConversion(): void {
  const userId = getLogUserId()
  const owner = userId ? `user:${userId}` : `install:${getInstallId()}`
  const eventId = `key_behavior:first_song_generation:${owner}`
  if (firstSongsInFlight.has(eventId) || isSent(eventId) || isPending(eventId)) return
  firstSongsInFlight.add(eventId)
  sendAttributionEvent('key_behavior', {
    eventId,
    userId,
    properties: { origin_event: 'first_song_generation_success' },
  })
    .catch(warnConversionFailed)
    .finally(() => firstSongsInFlight.delete(eventId))
}
