/** Runs each call that opens or closes pages through the interceptors, one after the other. */
import { ignorable, RuntimeError } from '../error'
import { reportAppError } from '../failures'

export type NavigationMethod =
  | 'navigateTo'
  | 'redirectTo'
  | 'reLaunch'
  | 'switchTab'
  | 'navigateBack'

export interface NavigationCall {
  readonly method: NavigationMethod
  url: string
  delta: number
  cancel(): void
  onFail(listener: (error: RuntimeError) => void): void
}

interface Interceptor {
  methods: readonly NavigationMethod[]
  run(call: NavigationCall): void
}

const interceptors: Interceptor[] = []
/** Settles when all earlier calls have ended. */
let queueEnd: Promise<unknown> = Promise.resolve()
let latestCall: Promise<unknown> | undefined

/** Adds an interceptor, which can cancel a call or change its address. The first one added runs first. */
export function addNavigationInterceptor(
  methods: NavigationMethod | NavigationMethod[],
  run: (call: NavigationCall) => void,
): () => void {
  const entry = { methods: [methods].flat(), run }
  interceptors.push(entry)
  return () => {
    const index = interceptors.indexOf(entry)
    if (index >= 0) interceptors.splice(index, 1)
  }
}

export function runCall<T>(
  method: NavigationMethod,
  target: { url?: string; delta?: number },
  work: (call: NavigationCall) => Promise<T>,
): Promise<T> {
  const failed: ((error: RuntimeError) => void)[] = []
  let isCancelled = false
  const call: NavigationCall = {
    method,
    url: target.url ?? '',
    delta: target.delta ?? 0,
    cancel: () => void (isCancelled = true),
    onFail: (listener) => void failed.push(listener),
  }
  for (const interceptor of [...interceptors]) {
    if (interceptor.methods.includes(method)) guarded(() => interceptor.run(call))
    if (isCancelled) break
  }

  const result = isCancelled
    ? Promise.reject(new RuntimeError(`${method}:fail cancelled`, { cancelled: true }))
    : queueEnd.then(() => work(call))
  if (!isCancelled) queueEnd = result.catch(() => {})
  result.catch((error: RuntimeError) =>
    failed.forEach((listener) => guarded(() => listener(error))),
  )
  latestCall = result
  return ignorable(result)
}

/** True if no other call has been made since. */
export const isLatestCall = (call: Promise<unknown>): boolean => call === latestCall

function guarded(run: () => void): void {
  try {
    run()
  } catch (error) {
    reportAppError(error)
  }
}

/** Makes all further calls wait until the work is done, so that the entry page opens first. */
export function runFirst(work: Promise<unknown>): void {
  queueEnd = work.catch(() => {})
}

export function resetCalls(): void {
  interceptors.splice(0)
  queueEnd = Promise.resolve()
}
