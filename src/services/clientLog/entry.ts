/** A log entry as the log service stores it: one flat record of texts. */
import { redactLogText } from '@/utils/logText'
import { randomText } from '@/utils/randomText'
import { asRecord } from '@/utils/serverFields'
import { detectAppPlatform, getAppVersion, getReleaseChannel } from '@/utils/systemInfo'
import { formatUtc8LogTime } from '@/utils/time'
import type { ClientLogFields, WrittenLog } from '../clientLogger'
import { sanitizeDetails } from './details'
import { buildLogDeviceContext } from './deviceContext'

export interface QueuedLogEntry {
  /**
   * The queue adds `cls_environment` here at the first delivery attempt.
   */
  sourceFields: Record<string, string>
  /** The fields at the end of the record. */
  head: { event_name: string; level: string; message: string; timestamp_ms: string }
}

/**
 * Made once when the module loads, so entries of one run share this prefix and the counter tells
 * them apart.
 */
const logSessionId = `${Date.now().toString(36)}-${randomText()}-${randomText()}`
let entryCount = 0

const SHORT_FIELDS = [
  'operation_id',
  'issue_id',
  'page_path',
  'business_file',
  'business_action',
  'error_name',
  'error_code',
  'error_message',
] as const

function errorText(error: unknown): string {
  // Null and undefined give an empty text, so the `||` in the callers can fall back to another
  // one. A thrown string is its own text.
  if (typeof error !== 'object' || error === null) return String(error ?? '')
  const { message, errMsg } = error as { message?: unknown; errMsg?: unknown }
  return String(message ?? errMsg ?? error)
}

/** Adds the error's name, message and stack in place of the caller's, but keeps the caller's error code. */
function withError(fields: ClientLogFields, error: unknown): ClientLogFields {
  const { name, code, errCode, stack } = asRecord(error)
  // The code is chosen with `??`, so a code of 0 counts. Name, message and stack use `||`, so an
  // empty one from the error leaves the caller's in place.
  return {
    ...fields,
    error_name: name || fields.error_name,
    error_code: fields.error_code ?? code ?? errCode,
    error_message: errorText(error) || fields.error_message,
    error_stack: stack || fields.error_stack,
  }
}

function buildLogBusinessFields(
  fields: ClientLogFields,
  written: WrittenLog,
): Record<string, string> {
  // Only entries of the player may carry a `source` text beyond the usual length of a single text;
  // the limit for the whole JSON still applies.
  const { json, isCut } = sanitizeDetails(fields.details, fields.business_module === 'player')
  const isIssue = written.level === 'error' || written.level === 'warn'
  const result: Record<string, string> = {
    event_id: `${logSessionId}-${++entryCount}`,
    business_module: redactLogText(fields.business_module || 'app'),
    log_type: fields.log_type ?? (isIssue ? 'issue' : 'event'),
    details: json,
    ...(isCut && { details_truncated: 'true' }),
  }
  for (const name of SHORT_FIELDS) {
    const value = fields[name]
    // Absent and empty fields are left out of the record, but an error code of 0 passes and is
    // written.
    if (value !== undefined && value !== null && value !== '') result[name] = redactLogText(value)
  }
  if (fields.error_stack) result.error_stack = redactLogText(fields.error_stack, 8192)
  // A page given by the caller wins over the one that was open at the time of writing.
  if (!result.page_path && written.page) result.page_path = redactLogText(written.page)
  return result
}

export function buildLogEntry(written: WrittenLog): QueuedLogEntry {
  const { level, eventName, error, time, userId } = written
  const fields = level === 'error' ? withError(written.fields, error) : written.fields
  // `clientLogger.error` leaves `written.message` empty, so an error's text comes from
  // `fields.message` or the error itself. At other levels `fields.message` is not used.
  const message = level === 'error' ? fields.message || errorText(error) : written.message
  const { versionName, versionCode } = getAppVersion()
  // Time, page and user date from the writing, but device and network are read now. For entries
  // that waited for the pipeline to load, the two moments differ.
  return {
    sourceFields: {
      ...buildLogBusinessFields(fields, written),
      uid: userId,
      ...buildLogDeviceContext(),
      os_name: detectAppPlatform(),
      app_platform: 'app',
      app_channel: getReleaseChannel() || 'unknown',
      event_time: formatUtc8LogTime(time),
      ...(versionName && { app_version: versionName }),
      ...(versionCode && { app_version_code: String(versionCode) }),
    },
    head: {
      event_name: redactLogText(eventName || 'client_log'),
      level,
      message: redactLogText(message),
      timestamp_ms: String(time),
    },
  }
}
