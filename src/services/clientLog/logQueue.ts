/** Entries on their way to the log service, one by one and oldest first. */
import { getPlugin } from '@/native'
import { BackOff } from './backOff'
import type { LogEntry } from './entry'

const KEPT_ENTRIES = 200
const SHORTEST_WAIT = 1000
const LONGEST_WAIT = 2_147_483_647

export interface LogQueueHooks {
  /** Whether logs may be collected at all. Withdrawn consent has emptied the queue when it returns. */
  mayCollect(): boolean
  /** Gets credentials and calls `markReady`. */
  refreshCredentials(): void
}

export class LogQueue {
  private pending: LogEntry[] = []
  private environment = ''
  private refreshAt = 0
  private expiresAt = 0
  private ready = false
  private readonly backOff = new BackOff()
  private timer?: ReturnType<typeof setTimeout>
  private wakeAt = 0

  constructor(private readonly hooks: LogQueueHooks) {}

  get hasPending(): boolean {
    return this.pending.length > 0
  }

  add(entry: LogEntry): void {
    this.pending.push(entry)
    if (this.pending.length > KEPT_ENTRIES) this.pending.shift()
    this.requestDelivery()
  }

  /** Forgets everything, as when the user withdraws the consent. */
  clear(): void {
    this.pending = []
    this.ready = false
    this.backOff.reset()
    this.cancelWakeUp()
  }

  markReady(environment: string, refreshAt: number, expiresAt: number): void {
    Object.assign(this, { environment, refreshAt, expiresAt, ready: true })
    this.deliver()
  }

  markUnavailable(): void {
    this.ready = false
  }

  requestDelivery(): void {
    if (!this.hasPending || !this.hooks.mayCollect()) return
    if (!this.ready || Date.now() >= this.refreshAt) this.hooks.refreshCredentials()
    else this.deliver()
  }

  /** One wake-up at most: the earlier one wins, and one that is `onlyIfNone` changes nothing. */
  wakeUpAt(time: number, onlyIfNone = false): void {
    if (!this.hasPending) return
    if (this.timer && (onlyIfNone || this.wakeAt <= time)) return
    this.cancelWakeUp()
    this.wakeAt = time
    const wait = Math.min(LONGEST_WAIT, Math.max(SHORTEST_WAIT, time - Date.now()))
    this.timer = setTimeout(() => {
      this.timer = undefined
      this.requestDelivery()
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

  private cancelWakeUp(): void {
    clearTimeout(this.timer)
    this.timer = undefined
  }

  private canDeliver(): boolean {
    return this.ready && Date.now() < this.expiresAt
  }

  private deliver(): void {
    if (this.hasPending && Date.now() < this.backOff.retryAt) {
      this.wakeUpAt(this.backOff.retryAt)
      return
    }
    while (this.hasPending) {
      if (!this.canDeliver()) return
      if (!this.send(this.pending[0]!)) {
        this.wakeUpAt(this.backOff.fail())
        return
      }
      this.pending.shift()
    }
    this.backOff.reset()
    this.cancelWakeUp()
  }

  private send({ fields, head }: LogEntry): boolean {
    fields.cls_environment ??= this.environment // of its first attempt, whatever comes later
    try {
      const json = JSON.stringify({ ...fields, ...head })
      return getPlugin('qovaClsNative')?.reportNativeClsLog(json) === true
    } catch {
      return false
    }
  }
}
