/**
 * The phone's connection: the browser's own, or the one that the device profile sets. It also tells when requests
 * that failed are worth another try.
 */
import { effectScope, type Ref, ref } from 'vue'
import { getDeviceProfile, onDeviceProfileChange } from './device'
import { createHandlers } from './handlers'
import { onAppShow } from './lifecycle/app'
import { isInForeground } from './stack'
import { currentPage } from './stack/page'

export type NetworkType = 'wifi' | '4g' | 'none' | 'unknown'

export interface NetworkChange {
  isConnected: boolean
  networkType: NetworkType
}

function currentType(isOnline = globalThis.navigator?.onLine !== false): NetworkType {
  const { network } = getDeviceProfile()
  if (network !== 'auto') return network
  if (typeof navigator === 'undefined') return 'unknown'
  if (!isOnline) return 'none'
  const { connection } = navigator as { connection?: { type?: string } }
  return connection?.type === 'cellular' ? '4g' : 'wifi'
}

export async function getNetworkType(): Promise<NetworkType> {
  return currentType()
}

const changed = createHandlers<[NetworkChange]>()
let last: NetworkType | undefined

function check(isOnline?: boolean): void {
  const networkType = currentType(isOnline)
  if (networkType === last) return
  last = networkType
  changed.run({ isConnected: networkType !== 'none', networkType })
}

/** Starts to watch the connection when the first listener is added. */
function watch(): void {
  if (last !== undefined) return
  last = currentType()
  effectScope(true).run(() => onDeviceProfileChange(() => check())) // outlives the screen that listens first
  if (typeof window === 'undefined') return
  window.addEventListener('online', () => check())
  // A busy page may hear of a short interruption only when it is over. Listeners that wait for the connection
  // still have to be called.
  window.addEventListener('offline', () => check(false))
}

export function onNetworkChange(handler: (change: NetworkChange) => void): () => void {
  watch()
  return changed.add(handler)
}

/** Tells a component whether the phone is connected. */
export function useConnection(): Readonly<Ref<boolean>> {
  const isConnected = ref(currentType() !== 'none')
  onNetworkChange((change) => (isConnected.value = change.isConnected))
  return isConnected
}

/** Resolves with true once the phone is connected again, or with false if that takes longer. */
export function nextConnection(withinMs: number): Promise<boolean> {
  return new Promise((resolve) => {
    const end = (isConnected: boolean) => {
      clearTimeout(timer)
      stop()
      resolve(isConnected)
    }
    const timer = setTimeout(end, withinMs, false)
    const stop = onNetworkChange(({ isConnected }) => isConnected && end(true))
  })
}

/** Pauses in ms before failed requests are sent again: the first, and the longest. */
const FIRST_PAUSE = 1_000
const LONGEST_PAUSE = 30_000

const retried = createHandlers()
/** The requests that no server answered when they were last sent. */
const unanswered = new Set<string>()
let pause = FIRST_PAUSE
let retryTimer: ReturnType<typeof setTimeout> | undefined

/**
 * Runs the handler when a request that failed may succeed: with a new connection, when the app reappears, after a
 * sign-in, and as long as servers don't answer, after pauses that get longer. On a covered page it waits until the page is back.
 * The handler should repeat only what has failed.
 */
export function onReachable(handler: () => void): () => void {
  const page = currentPage()
  let isDue = false
  function run() {
    isDue = page?.isVisible.value === false
    if (!isDue) handler()
  }
  const stops = [
    onNetworkChange(({ isConnected }) => isConnected && run()),
    onAppShow(run),
    retried.add(run),
    page?.shown.add(() => isDue && run()),
  ]
  return () => stops.forEach((stop) => stop?.())
}

/** Call this after each request, with a name that is the same when the request is repeated. */
export function noteAnswer(request: string, isAnswered: boolean): void {
  if (!isAnswered) {
    unanswered.add(request)
    retryLater()
  } else if (unanswered.delete(request)) {
    // The server is well again, so the others needn't wait any longer.
    clearTimeout(retryTimer)
    pause = FIRST_PAUSE
    retryTimer = setTimeout(retry)
  }
}

/** Repeats at once what has failed, e.g. because nobody was signed in. */
export const retryFailed = retried.run

function retryLater(): void {
  if (retryTimer) return
  retryTimer = setTimeout(retry, pause)
  pause = Math.min(pause * 2, LONGEST_PAUSE)
}

function retry(): void {
  retryTimer = undefined
  if (isInForeground() && currentType() !== 'none') retryFailed()
  // Handlers that were still busy with other requests have repeated nothing.
  if (unanswered.size > 0 && pause < LONGEST_PAUSE) retryLater()
}

function forgetFailures(): void {
  clearTimeout(retryTimer)
  retryTimer = undefined
  unanswered.clear()
  pause = FIRST_PAUSE
}

/** Removes all listeners, for tests. */
export function resetNetwork(): void {
  changed.clear()
  retried.clear()
  forgetFailures()
  if (last !== undefined) last = currentType()
}
