/** The phone's connection: the browser's own, or the one that the device profile sets. */
import { effectScope, type Ref, ref } from 'vue'
import { getDeviceProfile, onDeviceProfileChange } from './device'
import { createHandlers } from './handlers'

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

/** Removes all listeners, for tests. */
export function resetNetwork(): void {
  changed.clear()
  if (last !== undefined) last = currentType()
}
