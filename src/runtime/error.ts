/**
 * Every failure of the runtime. `errMsg` keeps the English raw text ("request:fail timeout"), because
 * callers search it for words such as "cancel", "timeout", "network" or "permission".
 */
export class RuntimeError extends Error {
  readonly errMsg: string
  errCode?: number | string
  code?: number | string
  /** True when the user or the caller gave up; `errMsg` then holds "cancel" or "abort". */
  readonly cancelled: boolean

  constructor(
    errMsg: string,
    details: { code?: number | string; cancelled?: boolean; name?: string; cause?: unknown } = {},
  ) {
    super(errMsg, { cause: details.cause })
    this.name = details.name ?? 'RuntimeError'
    this.errMsg = errMsg
    this.errCode = details.code
    this.code = details.code
    this.cancelled = details.cancelled ?? /:fail (cancel|abort)/.test(errMsg)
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
  return new RuntimeError(`${operation}:fail unavailable`)
}

/** Lets a caller ignore a promise: its failure then never reaches the unhandled-failure hook. */
export function ignorable<T>(promise: Promise<T>): Promise<T> {
  promise.catch(() => {})
  return promise
}
