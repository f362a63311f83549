/** Remembers, even after a restart, which conversions were sent and which still have to be. */
import { storage } from '@/runtime/storage'
import type { AttributionEvent } from './attributionEvent'

const PENDING_KEY = 'qova_ad_pending_events'
const SENT_PREFIX = 'qova_ad_event_sent:'
const MOST_PENDING = 50

export const isSent = (eventId: string): boolean => storage.get(SENT_PREFIX + eventId) === '1'

export const markSent = (eventId: string): void => storage.keep(SENT_PREFIX + eventId, '1')

export function readPending(): AttributionEvent[] {
  const stored = storage.get(PENDING_KEY)
  const events = Array.isArray(stored) ? stored : []
  return events.filter(
    (event) => typeof event?.event_id === 'string' && typeof event.event_name === 'string',
  )
}

export const isPending = (eventId: string): boolean =>
  readPending().some(({ event_id }) => event_id === eventId)

/** Stores the events, the newest last, and drops the oldest beyond the limit. */
function writePending(events: AttributionEvent[]): void {
  storage.keep(PENDING_KEY, events.slice(-MOST_PENDING))
}

export function addPending(event: AttributionEvent): void {
  const others = readPending().filter(({ event_id }) => event_id !== event.event_id)
  writePending([...others, event])
}

/** Removes one event and keeps those that came in meanwhile. */
export function removePending(eventId: string): void {
  writePending(readPending().filter(({ event_id }) => event_id !== eventId))
}
