/**
 * Tells which line of the lyrics is sung. The player reports where it is a few times a second; in
 * between the clock goes on by itself and wakes only when the next line is due.
 */
import { onScopeDispose, readonly, ref, watch } from 'vue'
import { findLyricIndex, lyricLookupTime, lyricTimeOffsetSeconds } from '@/utils/lrc'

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

/** A report further off than this is a jump; a smaller step back is the player's imprecision. */
const JUMP = 0.35
const DRIFT = 0.45
/** How far the clock goes on without a report, when the sound may have stalled. */
const LONGEST_GUESS = 0.6
/** A list starts to move this much before the next line, and so is there in time. */
const scrollAheadSeconds = 0.3

export function useLyricsClock(
  /** In order of time. */
  getLines: () => readonly { time: number }[],
  getPosition: () => PlayPosition,
) {
  /** -1: none, because the lines have no times. */
  const sungIndex = ref(-1)
  /** The line that a list should be scrolled to. */
  const scrollIndex = ref(-1)

  let base = 0
  let reportedAt = 0
  let isMoving = false
  let timer: ReturnType<typeof setTimeout> | undefined

  function clamp(time: number): number {
    const { duration } = getPosition()
    if (!Number.isFinite(time)) return 0
    return Math.min(duration > 0 ? duration : Infinity, Math.max(0, time))
  }
  function guess(): number {
    const passed = Math.min((performance.now() - reportedAt) / 1000, LONGEST_GUESS)
    return isMoving ? clamp(base + passed) : base
  }

  function findLines(): void {
    clearTimeout(timer)
    const lines = getLines()
    if (!lines.some(({ time }) => time > 0)) {
      sungIndex.value = scrollIndex.value = -1
      return
    }
    const time = guess()
    const lookup = lyricLookupTime(time)
    sungIndex.value = findLyricIndex(lines, lookup)
    scrollIndex.value = findLyricIndex(lines, lookup + scrollAheadSeconds)
    if (!isMoving || getPosition().isWatched === false) return

    const nextSung = (lines[sungIndex.value + 1]?.time ?? Infinity) - lyricTimeOffsetSeconds
    const nextScroll =
      (lines[scrollIndex.value + 1]?.time ?? Infinity) - lyricTimeOffsetSeconds - scrollAheadSeconds
    const next = Math.min(nextSung, nextScroll)
    // later lines wait for the next report
    const isNear = next < clamp(base + LONGEST_GUESS) - 0.001
    if (isNear) timer = setTimeout(findLines, (next - time) * 1000 + 1)
  }

  watch(
    () => {
      const { currentTime, duration, isPlaying, isDragging, isWatched } = getPosition()
      return [currentTime, duration, isPlaying, isDragging, isWatched, getLines()] as const
    },
    ([currentTime, , isPlaying, isDragging], [previousTime, , wasPlaying] = [] as never) => {
      const shown = guess()
      const reported = clamp(currentTime)
      const isNews = currentTime !== previousTime
      const isJump =
        !isPlaying ||
        isDragging ||
        Math.abs(reported - clamp(previousTime ?? currentTime)) > JUMP ||
        Math.abs(reported - shown) > DRIFT
      // a pause alone leaves the line that was lit
      if (!isNews && isPlaying !== wasPlaying && wasPlaying !== undefined) base = shown
      else base = isJump ? reported : Math.max(reported, shown)
      reportedAt = performance.now()
      isMoving = isPlaying && !isDragging
      findLines()
    },
    { immediate: true },
  )
  onScopeDispose(() => clearTimeout(timer))

  return { sungIndex: readonly(sungIndex), scrollIndex: readonly(scrollIndex) }
}
