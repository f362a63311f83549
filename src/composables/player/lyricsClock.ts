/**
 * Tells which line of the lyrics is being sung. It is updated whenever the player reports its position, and
 * in between when the next line is due.
 */
import { onScopeDispose, readonly, ref, watch } from 'vue'
import { findLyricIndex, lyricLookupTime, lyricTimeOffsetSeconds } from '@/utils/lrc'
import { usePlayer } from './usePlayer'

/** Time by which a list moves to the next line early, so that it arrives when the line begins. */
const scrollAheadSeconds = 0.3

export function useLyricsClock(
  /** Returns the lines ordered by time. */
  getLines: () => readonly { time: number }[],
  /** False stops the lines, e.g. on a hidden page or while a finger moves the position. */
  isFollowing: () => boolean = () => true,
) {
  const { currentTime, isPlaying, isWaiting, getSmoothCurrentTime, msUntil } = usePlayer()
  /** -1 for lines without times. */
  const sungIndex = ref(-1)
  /** The line that a list should be scrolled to. */
  const scrollIndex = ref(-1)
  let timer: ReturnType<typeof setTimeout> | undefined

  function findLines(): void {
    const lines = getLines()
    if (!lines.some(({ time }) => time > 0)) {
      sungIndex.value = scrollIndex.value = -1
      return
    }
    const lookup = lyricLookupTime(getSmoothCurrentTime())
    sungIndex.value = findLyricIndex(lines, lookup)
    scrollIndex.value = findLyricIndex(lines, lookup + scrollAheadSeconds)

    const nextSung = (lines[sungIndex.value + 1]?.time ?? Infinity) - lyricTimeOffsetSeconds
    const nextScroll =
      (lines[scrollIndex.value + 1]?.time ?? Infinity) - lyricTimeOffsetSeconds - scrollAheadSeconds
    const wait = msUntil(Math.min(nextSung, nextScroll))
    if (wait < Infinity) timer = setTimeout(findLines, wait + 1)
  }

  watch(
    () => {
      const isMoving = isPlaying.value && !isWaiting.value
      return [isMoving, currentTime.value, isFollowing(), getLines()] as const
    },
    ([isMoving, ...now], [, ...before] = [] as never) => {
      clearTimeout(timer)
      // a pause doesn't change the line
      const isNew = now.some((fact, index) => fact !== before[index])
      if (isFollowing() && (isMoving || isNew)) findLines()
    },
    { immediate: true },
  )
  onScopeDispose(() => clearTimeout(timer))

  return { sungIndex: readonly(sungIndex), scrollIndex: readonly(scrollIndex) }
}
