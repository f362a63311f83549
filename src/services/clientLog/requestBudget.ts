/** At most six requests for log credentials an hour on one phone, restarts included. */
import { storage } from '@/runtime/storage'
import { getInstallId } from '@/utils/installId'
import { asRecord } from '@/utils/serverFields'
import { apiBaseUrl } from '../base/apiClient'

const WINDOW = 3_600_000
const MOST_REQUESTS = 6

export class RequestBudget {
  private readonly key = `qova_cls_request_budget:${encodeURIComponent(apiBaseUrl)}:${getInstallId()}`
  private attempts: number[] = []
  private blockedUntil = 0

  constructor() {
    const stored = asRecord(storage.get(this.key))
    const attempts: unknown[] = Array.isArray(stored.attempts) ? stored.attempts : []
    this.attempts = attempts
      .filter((time): time is number => Number.isFinite(time))
      .toSorted((one, other) => one - other)
      .slice(-MOST_REQUESTS)
    this.blockedUntil = Number.isFinite(stored.blockedUntil) ? Math.max(0, stored.blockedUntil) : 0
  }

  /** When the next request may be made; the past when it may be now. */
  earliest(): number {
    this.attempts = this.attempts.filter((time) => time > Date.now() - WINDOW)
    const next = this.attempts.length < MOST_REQUESTS ? 0 : this.attempts[0]! + WINDOW
    return Math.max(next, this.blockedUntil)
  }

  spend(): void {
    this.attempts.push(Date.now())
    this.save()
  }

  /** As the server asked; for an hour when it named no time. */
  block(retryAfter = WINDOW): void {
    this.blockedUntil = Date.now() + retryAfter
    this.save()
  }

  private save(): void {
    const { attempts, blockedUntil } = this
    storage.keep(this.key, { attempts, blockedUntil })
  }
}
