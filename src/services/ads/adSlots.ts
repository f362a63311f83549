/*
 * Asks the server for ad slots and stamps each slot and its ads with a common expiry time. That
 * time counts from before the request, so a slow answer shortens an ad's life. An expired slot
 * stays in the result, but without items.
 */
import { apiClient } from '../base/apiClient'
import { unwrap } from '../base/unwrap'
import type { AdSlot } from './adTypes'

const ANSWERS_WITHIN = 2_500
const LONGEST_LIFE = 60
const capabilities = ['ad_badge_text_v1', 'ad_action_qova_v1']

export const isStillValid = (validUntil?: number): boolean => Date.now() / 1_000 < (validUntil ?? 0)

function withLifetime(slot: AdSlot, startedAt: number): AdSlot {
  // Limits the life to 0 to 60 s: 300 becomes 60, and -5 becomes 0.
  const ttl = Math.min(LONGEST_LIFE, Math.max(0, slot.ttl_seconds))
  const valid_until = typeof slot.ttl_seconds === 'number' ? startedAt / 1_000 + ttl : 0
  // The comparison is strict, so a slot with a life of 0 is empty even within the same
  // millisecond.
  const items = isStillValid(valid_until) ? (slot.items ?? []) : []
  for (const item of items) item.valid_until = valid_until
  return { ...slot, valid_until, items }
}

/** Resolves with the server's ad slots, by their codes. Never rejects: without an answer there are no ads. */
export async function resolveAdSlots(
  codes: string[],
  timeout = ANSWERS_WITHIN,
): Promise<Record<string, AdSlot>> {
  const startedAt = Date.now()
  try {
    const { slots } = unwrap(
      await apiClient.post<{ slots?: Record<string, AdSlot> }>(
        '/serv/api/v1/ads/resolve',
        { slot_codes: codes, capabilities },
        { timeout },
      ),
    )
    return Object.fromEntries(
      Object.entries(slots ?? {}).map(([code, slot]) => [code, withLifetime(slot, startedAt)]),
    )
  } catch (error) {
    console.warn('[Ads] no ads', error)
    return {}
  }
}
