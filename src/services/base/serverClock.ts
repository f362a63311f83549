/** The server's time, continued from its last answer by a clock that users can't change. */
import { monotonicNow } from '@/runtime/device'
import { SigningError } from './signingError'

const LONGEST_ROUND_TRIP = 10_000
const LARGEST_DRIFT = 30_000
const EARLIEST_TIME = 1_000_000_000

export class ServerClock {
  /** `server` in seconds, the two phone clocks in ms. */
  private reference?: { server: number; mono: number; wall: number }

  start(): number {
    return monotonicNow()
  }

  /** `started` is the reading taken before the request that fetched the time. */
  sync(serverTime: unknown, started: number): void {
    const mono = monotonicNow()
    const roundTrip = mono - started
    const isPlausible =
      typeof serverTime === 'number' &&
      Number.isFinite(serverTime) &&
      serverTime >= EARLIEST_TIME &&
      roundTrip >= 0 &&
      roundTrip <= LONGEST_ROUND_TRIP
    if (!isPlausible) throw new SigningError('SIGN_TIME_SYNC_FAILED')
    this.reference = { server: serverTime + roundTrip / 2000, mono, wall: Date.now() }
  }

  /**
   * Returns the time in seconds. Returns undefined before the first sync, and after the phone has slept or
   * its clock was set.
   */
  now(): number | undefined {
    if (!this.reference) return undefined
    const { server, mono, wall } = this.reference
    const elapsed = monotonicNow() - mono
    if (elapsed < 0 || Math.abs(Date.now() - wall - elapsed) > LARGEST_DRIFT) {
      this.invalidate()
      return undefined
    }
    return server + elapsed / 1000
  }

  invalidate(): void {
    this.reference = undefined
  }
}
