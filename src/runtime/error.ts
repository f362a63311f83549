/** "refused": not allowed by the user or the phone. "unavailable": this phone or browser doesn't have it. */
export type FailureReason = 'timeout' | 'network' | 'refused' | 'noSpace' | 'unavailable'

/**
 * Every failure of the runtime. `errMsg`, such as "request:fail timeout", is for logs. Callers tell failures apart by
 * `cancelled` and `reason`.
 */
export class RuntimeError extends Error {
  readonly errMsg: string
  errCode?: number | string
  code?: number | string
  /** True when the user or the caller gave up. */
  readonly cancelled: boolean
  readonly reason?: FailureReason

  constructor(
    errMsg: string,
    details: {
      code?: number | string
      cancelled?: boolean
      reason?: FailureReason
      name?: string
      cause?: unknown
    } = {},
  ) {
    super(errMsg, { cause: details.cause })
    this.name = details.name ?? 'RuntimeError'
    this.errMsg = errMsg
    this.errCode = details.code
    this.code = details.code
    this.cancelled = details.cancelled ?? false
    this.reason = details.reason
  }
}

/**
 * True if the user or the caller gave up, or if an interceptor has refused to open a page. The interceptor tells
 * the user why.
 */
export const wasCancelled = (error: unknown): boolean =>
  error instanceof RuntimeError && error.cancelled

/** The failure of an operation that this phone or browser doesn't support. */
export function unavailable(operation: string): RuntimeError {
  return new RuntimeError(`${operation}:fail unavailable`, { reason: 'unavailable' })
}

/** Lets a caller ignore a promise: its failure then never reaches the unhandled-failure hook. */
export function ignorable<T>(promise: Promise<T>): Promise<T> {
  promise.catch(() => {})
  return promise
}
