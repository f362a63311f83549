/** Allows a phone six requests for log credentials an hour, however often the app is restarted. */
import { storage } from '@/runtime/storage'
import { getInstallId } from '@/utils/installId'
import { asRecord } from '@/utils/serverFields'
import { apiBaseUrl } from '../base/apiClient'

const clsRequestWindowMs = 3_600_000
const MOST_REQUESTS = 6

export class RequestBudget {
  private readonly requestBudgetStorageKey = `qova_cls_request_budget:${encodeURIComponent(apiBaseUrl)}:${getInstallId()}`
  private requestAttemptTimes: number[] = []
  private requestBlockedUntil = 0

  constructor() {
    const stored = asRecord(storage.get(this.requestBudgetStorageKey))
    const attempts: unknown[] = Array.isArray(stored.attempts) ? stored.attempts : []
    this.requestAttemptTimes = attempts
      .filter((time): time is number => Number.isFinite(time))
      .toSorted((one, other) => one - other)
      .slice(-MOST_REQUESTS)
    this.requestBlockedUntil = Number.isFinite(stored.blockedUntil)
      ? Math.max(0, stored.blockedUntil)
      : 0
  }

  /** Returns the time of the next allowed request, which is in the past if one is allowed now. */
  earliest(): number {
    const now = Date.now()
    this.requestAttemptTimes = this.requestAttemptTimes.filter(
      (time) => time > now - clsRequestWindowMs && time <= now, // the clock may have been set back
    )
    const next =
      this.requestAttemptTimes.length < MOST_REQUESTS
        ? 0
        : this.requestAttemptTimes[0]! + clsRequestWindowMs
    return Math.max(next, this.requestBlockedUntil)
  }

  spend(): void {
    this.requestAttemptTimes.push(Date.now())
    this.saveRequestBudget()
  }

  /** Stops requests for the time that the server asked for, else for an hour. */
  block(retryAfterMs = clsRequestWindowMs): void {
    this.requestBlockedUntil = Date.now() + retryAfterMs
    this.saveRequestBudget()
  }

  private saveRequestBudget(): void {
    storage.keep(this.requestBudgetStorageKey, {
      attempts: this.requestAttemptTimes,
      blockedUntil: this.requestBlockedUntil,
    })
  }
}
