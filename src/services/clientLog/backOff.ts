/** Waits after repeated failures: 1, 2, 5, then 10 minutes. */
const clsRetryBackoffMs = [60_000, 120_000, 300_000, 600_000]

export class BackOff {
  private failures = 0
  /** The time of the next try; 0 when nothing has failed. */
  retryAt = 0

  fail(notBefore = 0): number {
    const step = clsRetryBackoffMs[Math.min(this.failures++, clsRetryBackoffMs.length - 1)]!
    return (this.retryAt = Math.max(notBefore, Date.now() + step))
  }

  reset(): void {
    this.failures = 0
    this.retryAt = 0
  }
}
