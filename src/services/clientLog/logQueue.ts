/** Entries on their way to the log service, one by one and oldest first. */
import { getPlugin } from '@/native'
import { BackOff } from './backOff'
import type { QueuedLogEntry } from './entry'

const KEPT_ENTRIES = 200
const SHORTEST_WAIT = 1000
const LONGEST_WAIT = 2_147_483_647

export interface LogQueueHooks {
  /** Returns false without the user's consent, and then empties the queue. */
  activateLogCollection(): boolean
  /** Gets credentials and calls `markReady`. */
  refreshLogCredentials(): void
}

export class LogQueue {
  private pending: QueuedLogEntry[] = []
  private environment = ''
  private refreshAfterMs = 0
  private expiredTimeMs = 0
  private ready = false
  private readonly deliveryFailures = new BackOff()
  private retryTimer?: ReturnType<typeof setTimeout>
  private retryWakeAt = 0

  constructor(private readonly hooks: LogQueueHooks) {}

  get hasPendingLogs(): boolean {
    return this.pending.length > 0
  }

  add(entry: QueuedLogEntry): void {
    this.pending.push(entry)
    if (this.pending.length > KEPT_ENTRIES) this.pending.shift()
    this.requestPendingDelivery()
  }

  /** Deletes all entries, e.g. when the user withdraws consent. */
  clear(): void {
    this.pending = []
    this.ready = false
    this.deliveryFailures.reset()
    this.cancelPendingWakeup()
  }

  markReady(environment: string, refreshAfterMs: number, expiredTimeMs: number): void {
    Object.assign(this, { environment, refreshAfterMs, expiredTimeMs, ready: true })
    this.deliverPending()
  }

  markUnavailable(): void {
    this.ready = false
  }

  requestPendingDelivery(): void {
    if (!this.hasPendingLogs || !this.hooks.activateLogCollection()) return
    if (!this.ready || Date.now() >= this.refreshAfterMs) this.hooks.refreshLogCredentials()
    else this.deliverPending()
  }

  /** Plans the next attempt, unless an earlier one is planned. With `onlyIfNone`, any planned one stays. */
  deferPendingDelivery(time: number, onlyIfNone = false): void {
    if (!this.hasPendingLogs) return
    if (this.retryTimer && (onlyIfNone || this.retryWakeAt <= time)) return
    this.cancelPendingWakeup()
    this.retryWakeAt = time
    const wait = Math.min(LONGEST_WAIT, Math.max(SHORTEST_WAIT, time - Date.now()))
    this.retryTimer = setTimeout(() => {
      this.retryTimer = undefined
      this.requestPendingDelivery()
    }, wait)
  }

  flush(): void {
    if (!this.canDeliver()) return
    try {
      getPlugin('qovaClsNative')?.flushNativeClsLogs()
    } catch {
      // The transport sends them later.
    }
  }

  private cancelPendingWakeup(): void {
    clearTimeout(this.retryTimer)
    this.retryTimer = undefined
  }

  private canDeliver(): boolean {
    return this.ready && Date.now() < this.expiredTimeMs
  }

  private deliverPending(): void {
    if (this.hasPendingLogs && Date.now() < this.deliveryFailures.retryAt) {
      this.deferPendingDelivery(this.deliveryFailures.retryAt)
      return
    }
    while (this.hasPendingLogs) {
      if (!this.canDeliver()) return
      if (!this.deliver(this.pending[0]!)) {
        this.deferPendingDelivery(this.deliveryFailures.fail())
        return
      }
      this.pending.shift()
    }
    this.deliveryFailures.reset()
    this.cancelPendingWakeup()
  }

  private deliver({ sourceFields, head }: QueuedLogEntry): boolean {
    sourceFields.cls_environment ??= this.environment // the environment of the first attempt
    try {
      const json = JSON.stringify({ ...sourceFields, ...head })
      return getPlugin('qovaClsNative')?.reportNativeClsLog(json) === true
    } catch {
      return false
    }
  }
}
