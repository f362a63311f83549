/** The data that came with a log entry, as JSON text without secrets and of bounded size. */
import { utf8Bytes } from '@/runtime/digest'
import { redactLogText } from '@/utils/logText'
import { recordOf } from '@/utils/serverFields'

const MOST_NODES = 400
const DEEPEST = 6
const MOST_ELEMENTS = 40
const MOST_KEYS = 80
const LONGEST_KEY = 128
const LONGEST_TEXT = 2048
const LONGEST_JSON = 16_384

const sensitiveLogKeyPattern =
  /password|passwd|pwd|secret|token|authorization|cookie|session|credential|mobile|phone|email|id_?card|(?:real|document)_?n(?:ame|umber)|certificate_?(?:image|url)|cert_image|receipt|order_?info|sdk_?params|tax_?(?:no|num|id)/i

/** Recognises codes from an SMS, e-mail or voucher. Error codes are words or numbers, and don't match. */
const isSecretCode = (key: string, value: unknown): boolean =>
  /code$/i.test(key) && typeof value === 'string' && /^(?:\d{4,8}|QOVA.*)$/i.test(value)

/** Names of the entry's own fields, which the details must not use. */
const reservedLogFields = new Set(
  (
    'event_id event_name business_module log_type level message timestamp_ms event_time os_name ' +
    'app_platform app_channel app_version app_version_code cls_environment operation_id issue_id ' +
    'page_path business_file business_action error_name error_code error_message error_stack details ' +
    'details_truncated uid account brand model os_version network_type network_connected'
  ).split(' '),
)

export interface SanitizedDetails {
  json: string
  /** Something was cut, replaced or dropped. */
  isCut: boolean
}

/** With `ofPlayer`, the text in `source` is redacted but not cut: it may be a long list of addresses. */
export function sanitizeDetails(details: unknown, ofPlayer = false): SanitizedDetails {
  let nodesLeft = MOST_NODES
  let isCut = false
  const path = new Set<object>()

  const cut = (replacement: string) => {
    isCut = true
    return replacement
  }

  function walk(value: unknown, depth: number): unknown {
    if (nodesLeft-- <= 0 || depth > DEEPEST) return cut('[truncated]')
    if (typeof value === 'string') {
      if (value.length > LONGEST_TEXT) isCut = true
      return redactLogText(value)
    }
    if (value === null || typeof value === 'boolean') return value
    if (typeof value === 'number') return Number.isFinite(value) ? value : String(value)
    if (typeof value !== 'object') return redactLogText(value)
    if (path.has(value)) return cut('[Circular]')
    path.add(value)
    try {
      return walkObject(value, depth)
    } finally {
      path.delete(value)
    }
  }

  function walkObject(value: object, depth: number): unknown {
    if (value instanceof Error) {
      const { name, message, stack } = value
      return walk({ name, message, stack }, depth + 1)
    }
    if (Array.isArray(value)) {
      if (value.length > MOST_ELEMENTS) isCut = true
      return value.slice(0, MOST_ELEMENTS).map((element) => walk(element, depth + 1))
    }
    return walkRecord(value as Record<string, unknown>, depth)
  }

  function walkRecord(record: Record<string, unknown>, depth: number) {
    const keys = Object.keys(record).filter((key) => depth > 0 || !reservedLogFields.has(key))
    if (keys.length > MOST_KEYS) isCut = true
    const result: Record<string, unknown> = {}
    for (const key of keys.slice(0, MOST_KEYS)) {
      if (key.length > LONGEST_KEY) isCut = true
      else if (sensitiveLogKeyPattern.test(key)) result[key] = '[REDACTED]'
      else result[key] = readMember(record, key, depth)
    }
    return result
  }

  function readMember(record: Record<string, unknown>, key: string, depth: number): unknown {
    try {
      const value = record[key]
      if (isSecretCode(key, value)) return '[REDACTED]'
      const isSource = ofPlayer && depth === 0 && key === 'source' && typeof value === 'string'
      return isSource ? redactLogText(value, Infinity) : walk(value, depth + 1)
    } catch {
      return cut('[Unreadable]')
    }
  }

  try {
    const { json, isWhole } = fittingJson(walk(details || {}, 0))
    return { json, isCut: isCut || !isWhole }
  } catch {
    return { json: '{}', isCut: true }
  }
}

/** Serialises as many of the first members as fit. */
function fittingJson(value: unknown): { json: string; isWhole: boolean } {
  const record = recordOf(value)
  if (!record && !Array.isArray(value)) return { json: JSON.stringify(value), isWhole: true }
  const [open, close] = record ? '{}' : '[]'
  const members = record
    ? Object.entries(record).map(
        ([key, member]) => `${JSON.stringify(key)}:${JSON.stringify(member)}`,
      )
    : (value as unknown[]).map((member) => JSON.stringify(member))

  let size = 1 // the opening bracket; each member brings a comma or the closing bracket
  const tooBig = members.findIndex(
    (member) => (size += utf8Bytes(member).length + 1) > LONGEST_JSON,
  )
  const kept = tooBig === -1 ? members : members.slice(0, tooBig)
  return { json: open + kept.join(',') + close, isWhole: tooBig === -1 }
}
