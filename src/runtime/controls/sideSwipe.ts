/** Sideways swipes on a screen. */
import { isRightToLeft } from '../measure'

/** Width in px of the edges, where a swipe goes back instead. */
const EDGE = 32

interface SideSwipeOptions {
  /** The shortest sideways movement that counts as a swipe, in px. */
  distance?: number
  /** The smallest ratio of sideways to vertical movement. */
  ratio?: number
  /** The upper part of the area in which a swipe has to begin, 0 to 1. */
  zone?: number
}

const takers = 'input, textarea, select, [contenteditable], [role=slider], video[controls]'

/**
 * True if the element under the finger uses sideways movements itself: a field, a slider or a row that
 * scrolls.
 */
function isTaken(target: Element, area: Element): boolean {
  if (target.closest(takers) || target.ownerDocument.getSelection()?.isCollapsed === false) {
    return true
  }
  for (let element: Element | null = target; element && element !== area;) {
    const { scrollWidth, clientWidth } = element
    const isWide = scrollWidth > clientWidth + 1
    if (isWide && /auto|scroll/.test(getComputedStyle(element).overflowX)) return true
    element = element.parentElement
  }
  return false
}

/** Reports a sideways swipe: 1 for the next item in reading order, -1 for the previous one. */
export function createSideSwipe(
  onSwipe: (way: 1 | -1) => void,
  { distance = 61, ratio = 1.5, zone = 0.6 }: SideSwipeOptions = {},
) {
  let start: { x: number; y: number; isRtl: boolean } | undefined
  return {
    begin({ touches, currentTarget, target }: TouchEvent) {
      const touch = touches[0]
      const { left, right, top, height } = (currentTarget as Element).getBoundingClientRect()
      const isInside =
        touch &&
        touches.length === 1 &&
        touch.clientY - top <= zone * height &&
        touch.clientX > left + EDGE &&
        touch.clientX < right - EDGE &&
        !isTaken(target as Element, currentTarget as Element)
      // Asks the area, because a name under the finger may have the other direction.
      const isRtl = isRightToLeft(currentTarget as Element)
      start = isInside ? { x: touch.clientX, y: touch.clientY, isRtl } : undefined
    },
    end({ changedTouches }: TouchEvent) {
      const touch = changedTouches[0]
      if (!start || !touch) return
      const across = touch.clientX - start.x
      const down = touch.clientY - start.y
      const { isRtl } = start
      start = undefined
      if (Math.abs(across) < distance || Math.abs(across) <= ratio * Math.abs(down)) return
      onSwipe(across < 0 !== isRtl ? 1 : -1)
    },
  }
}
