/**
 * Tells which line of the lyrics is sung. The player reports where it is a few times a second; in
 * between the clock goes on by itself and wakes only when the next line is due.
 */
import { onScopeDispose, readonly, ref, watch } from 'vue'
import { findLyricIndex, lyricLookupTime, lyricTimeOffsetSeconds } from '@/utils/lrc'
import { usePlayer } from '../usePlayer'

export interface PlayPosition {
  /** Seconds. */
  currentTime: number
  /** 0: unknown. */
  duration: number
  isPlaying: boolean
  /** A finger moves the position. */
  isDragging?: boolean
  /** False while nobody looks: the clock stands still. */
  isWatched?: boolean
}

/** A report that lags further behind the clock is a seek; a smaller lag is the player’s doing. */
const LARGEST_LAG = 0.45
/** How long the clock goes on without a report, when the sound may have stalled. */
const LONGEST_GUESS = 0.6
/** A list starts to move this much before the next line, and so is there in time. */
const scrollAheadSeconds = 0.3

export function useLyricsClock(
  /** In order of time. */
  getLines: () => readonly { time: number }[],
  getPosition: () => PlayPosition,
) {
  const { playbackRate } = usePlayer()
  /** -1: none, because the lines have no times. */
  const sungIndex = ref(-1)
  /** The line that a list should be scrolled to. */
  const scrollIndex = ref(-1)

  let reported = 0
  let reportedAt = 0
  /** The clock doesn't step back with the player's imprecision: it waits here for the sound. */
  let least = 0
  let isMoving = false
  let timer: ReturnType<typeof setTimeout> | undefined

  function clamp(time: number): number {
    const { duration } = getPosition()
    if (!Number.isFinite(time)) return 0
    return Math.min(duration > 0 ? duration : Infinity, Math.max(0, time))
  }
  function now(): number {
    const passed = isMoving ? Math.min((performance.now() - reportedAt) / 1000, LONGEST_GUESS) : 0
    return clamp(Math.max(least, reported + passed * playbackRate.value))
  }

  function findLines(): void {
    clearTimeout(timer)
    if (getPosition().isWatched === false) return
    const lines = getLines()
    if (!lines.some(({ time }) => time > 0)) {
      sungIndex.value = scrollIndex.value = -1
      return
    }
    const lookup = lyricLookupTime(now())
    sungIndex.value = findLyricIndex(lines, lookup)
    scrollIndex.value = findLyricIndex(lines, lookup + scrollAheadSeconds)
    if (!isMoving) return

    const nextSung = (lines[sungIndex.value + 1]?.time ?? Infinity) - lyricTimeOffsetSeconds
    const nextScroll =
      (lines[scrollIndex.value + 1]?.time ?? Infinity) - lyricTimeOffsetSeconds - scrollAheadSeconds
    const next = Math.min(nextSung, nextScroll)
    const wait = (next - reported) / playbackRate.value
    // later lines wait for the next report, and one after the song's end for good
    if (wait >= LONGEST_GUESS || clamp(next) < next) return
    timer = setTimeout(findLines, wait * 1000 - (performance.now() - reportedAt) + 1)
  }

  watch(
    () => {
      const { currentTime, duration, isPlaying, isDragging, isWatched } = getPosition()
      return [currentTime, duration, isPlaying, isDragging, isWatched, getLines()] as const
    },
    ([currentTime, , isPlaying, isDragging], [previousTime] = [] as never) => {
      const shown = now()
      // a pause alone leaves the line that was lit
      reported = currentTime === previousTime ? shown : clamp(currentTime)
      const follows = isPlaying && !isDragging && shown - reported < LARGEST_LAG
      least = follows ? shown : reported
      reportedAt = performance.now()
      isMoving = isPlaying && !isDragging
      findLines()
    },
    { immediate: true },
  )
  onScopeDispose(() => clearTimeout(timer))

  return { sungIndex: readonly(sungIndex), scrollIndex: readonly(scrollIndex) }
}
