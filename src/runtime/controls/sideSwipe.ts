/** Sideways swipes on a screen. */
import { isRightToLeft } from '../measure'

/** Swipes from here inwards go back. */
const EDGE = 32

interface SideSwipeOptions {
  /** px across from which it counts. */
  distance?: number
  /** The smallest ratio of sideways to vertical movement. */
  ratio?: number
  /** The part of the height, from the top, in which it has to begin. */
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
      // The area's direction: a name under the finger may run the other way.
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
