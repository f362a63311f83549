/**
 * What follows when a song fails: the next one gets its turn, until so many have failed that it is no
 * longer the songs. Without a network the song waits for it, for every other one would fail too.
 */
import { getNetworkType, nextConnection } from '@/runtime/network'
import { latestOnly } from '@/utils/latestOnly'

const SKIP_AFTER = 500
/** Music that began again much later would startle its user. */
const WAITS_FOR_NETWORK = 10 * 60_000
/** Seconds of a song that show that things work. */
const WORKS_AFTER = 5

export interface RecoveryParts {
  /** So many failures in so many ms, with no song between them that worked, are enough. */
  limit(): { failures: number; within: number }
  skip(): void
  /** Until the network is back: then `retry`, or `giveUp` when that takes too long. */
  wait(): void
  retry(): void
  giveUp(): void
}

export function createRecovery({ limit, skip, wait, retry, giveUp }: RecoveryParts) {
  const begin = latestOnly()
  let skipAfterErrorTimer: ReturnType<typeof setTimeout> | undefined
  let failures: number[] = []
  let trackStartPosition = 0

  /** Whoever plays, pauses or chooses another song meanwhile has decided otherwise. */
  function cancel(): void {
    begin()
    clearTimeout(skipAfterErrorTimer)
  }

  async function recover(): Promise<void> {
    const isLatest = begin()
    const network = await getNetworkType()
    if (!isLatest()) return
    if (network !== 'none') return isEnough() ? giveUp() : skip()
    wait()
    const isConnected = await nextConnection(WAITS_FOR_NETWORK)
    if (!isLatest()) return
    if (isConnected) retry()
    else giveUp()
  }

  function isEnough(): boolean {
    const now = Date.now()
    const { failures: most, within } = limit()
    failures = [...failures.filter((time) => now - time <= within), now]
    return failures.length >= most
  }

  return {
    cancel,
    songFailed(): void {
      cancel()
      skipAfterErrorTimer = setTimeout(recover, SKIP_AFTER)
    },
    /** Seconds, as all positions. */
    beginTrack(position: number): void {
      trackStartPosition = position
    },
    follow(position: number): void {
      if (position - trackStartPosition >= WORKS_AFTER) failures = []
    },
  }
}
