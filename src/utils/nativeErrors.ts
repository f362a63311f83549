/** Failures of the native player and of uploads, in one form for the logs. */
import { scrubResourceUrls } from './logText'
import { asRecord, firstFilled, firstPresent, parseRecord } from './serverFields'

export interface NativeErrorSnapshot {
  code: string
  kind: string
  name: string
  message: string
  stack?: string
  stage?: string
  httpStatus?: number
  nativeCode?: string
  requestId?: string
  contentType?: string
  missingClass?: string
}

/**
 * Longer details are not parsed at all; the other fields of the error have to do.
 */
const LONGEST_DETAILS = 16_384

/**
 * Looks for each fact in the parsed details first, then in the snapshot or the error itself. Any
 * value is accepted, also a plain text.
 */
export function normalizeNativeErrorSnapshot(
  error: unknown,
  fallbackCode = 'unknown',
): NativeErrorSnapshot {
  const failure = asRecord(error)
  const snapshot = asRecord(failure.snapshot)
  const { errorDetails } = snapshot
  const isReadable = typeof errorDetails === 'string' && errorDetails.length <= LONGEST_DETAILS
  // Details that are too long or unreadable become an empty record, so the lookups below need no
  // further test.
  const details = (isReadable && parseRecord(errorDetails)) || {}

  const stack = firstFilled(details.stack, failure.stack)
  const stage = firstFilled(details.stage, failure.uploadStage)
  // "404" becomes 404. A missing status gives NaN or 0, which fails the test for 100 to 599 below
  // and leaves `httpStatus` undefined.
  const httpStatus = Number(firstPresent(details.http_status, failure.statusCode, failure.status))
  const nativeCode = details.native_code
  // Scrubs addresses from the text and passes on its length limit. Empty values become undefined.
  const short = (value: unknown, length: number) =>
    value ? scrubResourceUrls(value, length) : undefined
  // An error thrown as a text has no fields, so the text itself is the last choice.
  const message = firstFilled(
    details.message,
    snapshot.errorMessage,
    failure.message,
    failure.errMsg,
    typeof error === 'string' && error,
  )
  return {
    code: String(firstFilled(snapshot.errorCode, failure.code, failure.errCode) ?? fallbackCode),
    kind: String(snapshot.errorKind || ''),
    name: String(firstFilled(details.name, failure.name) ?? ''),
    message: scrubResourceUrls(message ?? '底层未提供错误说明'),
    stack: short(stack, 4096),
    stage: stage && String(stage),
    httpStatus:
      Number.isInteger(httpStatus) && httpStatus >= 100 && httpStatus <= 599
        ? httpStatus
        : undefined,
    nativeCode: ['number', 'string'].includes(typeof nativeCode) ? String(nativeCode) : undefined,
    requestId: short(details.request_id, 128),
    contentType: short(details.content_type, 128),
    missingClass: short(details.missing_class, 256),
  }
}
