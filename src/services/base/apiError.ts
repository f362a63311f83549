/** The one error of a failed call, with a message that may be shown to the user. */
import { translate } from '@/locales/translate'
import { type FailureReason, RuntimeError } from '@/runtime/error'
import { asRecord } from '@/utils/serverFields'

/** The server's answer, an error of the transport, or whatever else arrived. */
type Raw = Record<string, unknown>

export class ApiError extends Error {
  override readonly name: string = 'ApiError'
  /** The HTTP status. For a refusal inside a 2xx answer, the `status` in its body. */
  readonly statusCode?: number
  readonly status?: number
  /** "NEED_VIP", "INSUFFICIENT_CREDIT" … */
  readonly errorKey?: string
  /** The user has signed in again since the request was sent, so a 401 doesn't concern the new session. */
  readonly isOutdated?: boolean
  /** The server's answer, parsed. */
  readonly data?: unknown
  readonly response?: unknown
  /** The transport's own words, such as "request:fail timeout". */
  readonly errMsg?: string
  /** The transport's reason. */
  readonly reason?: FailureReason
  readonly raw?: unknown
  /** True if neither the server nor the transport said why the call failed. The message is a standard one. */
  readonly isUnexplained?: boolean

  constructor(message: string, details: Partial<Omit<ApiError, 'name' | 'message'>> = {}) {
    super(message)
    Object.assign(this, details)
  }
}

/** Text that is JSON becomes its value; everything else stays as it is. */
export function parseJsonLenient(value: unknown): unknown {
  if (typeof value !== 'string' || !value.trim()) return value
  try {
    return JSON.parse(value.trim())
  } catch {
    return value
  }
}

/** False for HTML pages from a broken gateway and for pieces of JSON, which users shouldn't see. */
const isReadable = (text: string) => !/^(<(!doctype|html)|[{[])/i.test(text)

function firstMessage(candidates: unknown[]): string | undefined {
  const texts = candidates.filter((text) => typeof text === 'string').map((text) => text.trim())
  return texts.find((text) => text && text !== 'request:ok' && isReadable(text))
}

/** The server's own message in the body of its answer. */
export function serverWords(data: unknown): string | undefined {
  const body = asRecord(data)
  const detail = asRecord(body.detail)
  return firstMessage([
    body.msg,
    body.message,
    body.error_msg,
    body.errorMessage,
    asRecord(body.error).message,
    body.error,
    body.detail,
    detail.msg,
    detail.message,
  ])
}

/** With these statuses, a plain text comes from a gateway, e.g. "no healthy upstream". */
const gatewayStatuses = new Set<unknown>([502, 503, 504])

const findMessage = (answer: Raw, data: unknown): string | undefined =>
  serverWords(data) ??
  firstMessage([
    gatewayStatuses.has(answer.statusCode) ? undefined : data,
    answer.msg,
    answer.message,
    answer.errMsg,
  ])

function standardMessage(httpStatus: unknown): string {
  if (httpStatus === undefined) return translate('common.failed')
  if (httpStatus === 401) {
    return translate('common.daily_task_modal.login_has_expired_please_log_in')
  }
  return translate('common.http_request_failed', { status: Number(httpStatus) })
}

export function buildApiError(raw: unknown, message?: string): ApiError {
  const answer = asRecord(raw)
  const data = parseJsonLenient(answer.data)
  const body = asRecord(data)
  const status = (answer.statusCode ?? answer.status ?? body.status) as number | undefined
  const errorKey = body.errorKey ?? body.error_key
  const said = message ?? findMessage(answer, data)
  return new ApiError(said ?? standardMessage(answer.statusCode), {
    ...(said === undefined && answer.statusCode !== 401 && { isUnexplained: true }),
    ...(status !== undefined && { statusCode: status, status }),
    ...(typeof errorKey === 'string' && errorKey && { errorKey }),
    ...(typeof answer.errMsg === 'string' && { errMsg: answer.errMsg }),
    ...(raw instanceof RuntimeError && { reason: raw.reason }),
    data,
    response: { ...answer, data },
    raw,
  })
}
