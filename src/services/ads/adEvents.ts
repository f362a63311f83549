/*
 * Sends an ad's events to the log service under names such as "ad_click".
 */
import { randomText } from '@/utils/randomText'
import { logservClient } from '../logserv'
import type { AdItem } from './adTypes'

export type AdEvent = 'impression' | 'click' | 'skip' | 'load_failed' | 'navigation_failed'

export function trackAdEvent(event: AdEvent, ad: AdItem): void {
  // For a merged banner, event_id holds the banner's own decision_id, while the decision_id field
  // names the decision on the whole ad.
  logservClient.track(`ad_${event}`, {
    event_id: [ad.decision_id, event, Date.now(), randomText(7)].join(':'),
    slot_code: ad.slot_code,
    terminal: ad.terminal,
    config_terminal: ad.config_terminal,
    delivery_id: ad.delivery_id,
    creative_id: ad.creative_id,
    decision_id: ad.ad_decision_id || ad.decision_id,
    banner_id: ad.banner_id || '',
  })
}
