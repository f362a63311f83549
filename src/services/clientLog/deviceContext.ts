/** Adds the phone and its network to log entries, but only while logs may be collected. */
import { getNetworkType, type NetworkChange, onNetworkChange } from '@/runtime/network'
import { getSystemInfoCached } from '@/utils/systemInfo'
import { latestOnly } from '@/utils/latestOnly'

/**
 * Stands in while collecting is off.
 */
const unknown = { brand: 'unknown', model: 'unknown', os_version: 'unknown' }
const unknownNetwork = { network_type: 'unknown', network_connected: 'unknown' }

let device = unknown
let network = unknownNetwork
/**
 * Doubles as the on/off flag: it is set exactly while collecting is enabled.
 */
let stopWatching: (() => void) | undefined
const begin = latestOnly()

export const buildLogDeviceContext = () => ({ ...device, ...network })

function applyNetwork({ isConnected, networkType }: Partial<NetworkChange>): void {
  // A lookup gives no `isConnected`, so the connection follows from the type: 'wifi' gives 'true',
  // and a failed lookup gives 'unknown' for both fields.
  const type = isConnected === false ? 'none' : networkType || 'unknown'
  const byType: Record<string, string> = { none: 'false', unknown: 'unknown' }
  network = {
    network_type: type,
    network_connected: isConnected === undefined ? (byType[type] ?? 'true') : String(isConnected),
  }
}

export async function refreshNetworkState(): Promise<void> {
  if (!stopWatching) return
  const isLatest = begin()
  const networkType = await getNetworkType().catch(() => undefined)
  if (isLatest()) applyNetwork({ networkType })
}

export function collectDeviceContext(enabled: boolean): void {
  // The pipeline calls this at every consent check. Without this return, each call would subscribe
  // again and reset the network.
  if (enabled === Boolean(stopWatching)) return
  begin() // ignores the answer to a check of the network that is still running
  network = unknownNetwork
  if (!enabled) {
    stopWatching?.()
    stopWatching = undefined
    device = unknown
    return
  }
  const { brand, model, system } = getSystemInfoCached()
  device = { brand, model, os_version: system }
  stopWatching = onNetworkChange((change) => {
    // The event is newer than a lookup still running, whose answer must not overwrite it.
    begin()
    applyNetwork(change)
  })
  // Has to follow the assignment of `stopWatching`, without which the refresh returns at once.
  void refreshNetworkState()
}
