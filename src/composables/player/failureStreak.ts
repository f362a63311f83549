/** How many songs have failed in a row: at some point it is no longer the songs. */

/** So much of a song shows that things work. */
const RECOVERED_AFTER = 5

export function createFailureStreak() {
  let failures: number[] = []
  let trackStart = 0

  return {
    /** True when that made too many. */
    add(most: number, within = Infinity): boolean {
      const now = Date.now()
      failures = [...failures.filter((time) => now - time <= within), now]
      return failures.length >= most
    },
    clear(): void {
      failures = []
    },
    beginTrack(position: number): void {
      trackStart = position
    },
    follow(position: number): void {
      if (position - trackStart >= RECOVERED_AFTER) failures = []
    },
  }
}
