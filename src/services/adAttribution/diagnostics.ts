/** Records how reporting a conversion went, without its identifiers. */
import { asRecord } from '@/utils/serverFields'
import { apiBaseUrl } from '../base/apiClient'
import { fnv1aHex } from '../deviceIdentity/identifiers'
import { logservClient } from '../logserv'
import type { AttributionEvent } from './attributionEvent'

/**
 * Writes each record to both the console and the log service. The tests read the skip reason from
 * the console.
 */
export function trackAttributionDiagnostic(
  name: string,
  properties: Record<string, unknown>,
): void {
  console.info(`[AdAttribution] ${name}`, properties)
  logservClient.track(name, properties)
}

/**
 * Describes a device identifier without its value: whether it exists, its length and a hash by
 * which two records can be compared. A missing one counts as empty text. For the name "oaid" and
 * the value "abc", `has_oaid` is true and `oaid_length` is 3.
 */
function describeIdentifier(name: string, value = ''): Record<string, unknown> {
  return {
    [`has_${name}`]: value !== '',
    [`${name}_length`]: value.length,
    [`${name}_fingerprint`]: fnv1aHex(value),
  }
}

/**
 * Takes the name and id instead of an event, as both reasons apply before one is built.
 */
export function reportSkipped(
  event_name: string,
  event_id: string,
  reason: 'local_sent' | 'privacy_not_agreed',
): void {
  trackAttributionDiagnostic('ad_attribution_event_skipped', { event_name, event_id, reason })
}

/**
 * Called before the first attempt to send, so this record exists even if the request fails.
 * Resending a queued event doesn't repeat it.
 */
export function reportBuilt(event: AttributionEvent): void {
  const { properties } = event
  trackAttributionDiagnostic('ad_attribution_event_payload_built', {
    event_name: event.event_name,
    event_id: event.event_id,
    ...describeIdentifier('oaid', event.oaid),
    ...describeIdentifier('android_id', event.android_id),
    ...describeIdentifier('idfv', event.idfv),
    caid_count: 0,
    caid_versions: [],
    identity_key_types: asRecord(properties.device_identity).identity_key_types,
    app_instance_fingerprint: fnv1aHex(event.app_instance_id),
    app_channel: properties.app_channel,
    api_base_url: apiBaseUrl,
    version: properties.version,
    version_code: properties.version_code,
    os: properties.os,
    brand: properties.brand,
    model: properties.model,
  })
}

function describeError(error: unknown): string {
  // Failures come in several shapes. The first field that isn't empty or 0 wins, texts before
  // status codes: `{ statusCode: 500 }` gives "500". If none is there, the whole error is written
  // as JSON.
  const { errMsg, message, statusCode, status } = asRecord(error)
  const text =
    typeof error === 'string'
      ? error
      : errMsg || message || statusCode || status || JSON.stringify(error)
  // The limit keeps a long message or a large error object from filling the record.
  return String(text).slice(0, 300)
}

/**
 * Leaving out `error` means success. Each attempt is recorded, so an event that is resent from the
 * queue can have several failures before its success.
 */
export function reportSent(event: AttributionEvent, error?: unknown): void {
  trackAttributionDiagnostic('ad_attribution_event_send_result', {
    event_name: event.event_name,
    event_id: event.event_id,
    result: error === undefined ? 'success' : 'fail',
    ...describeIdentifier('oaid', event.oaid),
    app_channel: event.properties.app_channel,
    api_base_url: apiBaseUrl,
    ...(error !== undefined && { error_message: describeError(error) }),
  })
}
