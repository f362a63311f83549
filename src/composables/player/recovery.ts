/**
 * Recovers from a failed song by playing the next one, until so many have failed that the songs aren't the
 * cause. Without a network the song waits, as every other one would fail too. A connected phone may still
 * reach nothing, so the song is also retried now and then.
 */
import { getNetworkType, nextConnection } from '@/runtime/network'
import { latestOnly } from '@/utils/latestOnly'

const SKIP_AFTER = 500
/** Longest wait in ms for the network. Music that starts again much later would startle the user. */
const WAITS_FOR_NETWORK = 10 * 60_000
const FIRST_RETRY = 5_000
const LONGEST_PAUSE = 60_000
/** Seconds after which a song counts as working. */
const WORKS_AFTER = 5

export interface RecoveryParts {
  /**
   * The recovery gives up after this many failures within this time in ms, unless a song has worked in
   * between.
   */
  limit(): { failures: number; within: number }
  skip(): void
  /** Called when the song has to wait for the network. `retry` follows, or `giveUp` if that takes too long. */
  wait(isFirst: boolean): void
  retry(): void
  giveUp(): void
}

export function createRecovery({ limit, skip, wait, retry, giveUp }: RecoveryParts) {
  const begin = latestOnly()
  let skipAfterErrorTimer: ReturnType<typeof setTimeout> | undefined
  let failures: number[] = []
  let trackStartPosition = 0
  /** The running network failure: its start, and the number of retries. */
  let outage: { since: number; retries: number } | undefined

  /** Cancels the recovery, when the user plays, pauses or chooses another song meanwhile. */
  function cancel(): void {
    begin()
    clearTimeout(skipAfterErrorTimer)
  }

  async function recover(isNetworkFailure: boolean): Promise<void> {
    const isLatest = begin()
    const isOffline = (await getNetworkType()) === 'none'
    if (!isLatest()) return
    if (!isOffline && !isNetworkFailure) return isEnough() ? giveUp() : skip()
    wait(outage === undefined)
    outage ??= { since: Date.now(), retries: 0 }
    const left = outage.since + WAITS_FOR_NETWORK - Date.now()
    const pause = Math.min(LONGEST_PAUSE, FIRST_RETRY * 2 ** outage.retries++)
    const isConnected = await nextConnection(isOffline ? left : Math.min(left, pause))
    if (!isLatest()) return
    if (isConnected || (!isOffline && pause < left)) return retry()
    outage = undefined
    giveUp()
  }

  function isEnough(): boolean {
    const now = Date.now()
    const { failures: most, within } = limit()
    failures = [...failures.filter((time) => now - time <= within), now]
    return failures.length >= most
  }

  return {
    cancel,
    songFailed(isNetworkFailure: boolean): void {
      cancel()
      skipAfterErrorTimer = setTimeout(recover, SKIP_AFTER, isNetworkFailure)
    },
    /** Call this when a song starts. `position` is in seconds. */
    beginTrack(position: number): void {
      trackStartPosition = position
    },
    follow(position: number): void {
      if (position - trackStartPosition < WORKS_AFTER) return
      failures = []
      outage = undefined
    },
  }
}
