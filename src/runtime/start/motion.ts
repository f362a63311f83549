/** The motion between pages: the new one slides over the old one, which moves back a little. */
import { prefersReducedMotion } from '../measure'

const DURATION = 300
const EASE = 'cubic-bezier(0.2, 0.8, 0.2, 1)'
/** Distance that the page below moves aside, in parts of its width, and its remaining brightness. */
const ASIDE = 0.25
const DIMMED = 0.55

/** Distance that a finger had moved the pages when it was lifted. The motion continues from there. */
let swiped = 0
export function setSwiped(part: number): void {
  swiped = part
}
export const getSwiped = (): number => swiped

const canMove = (element: Element) =>
  !prefersReducedMotion.value && !document.hidden && typeof element.animate === 'function'

const isRightToLeft = () => document.documentElement.dir === 'rtl'

const slid = (part: number): Keyframe => ({
  transform: `translateX(${(isRightToLeft() ? -1 : 1) * part * 100}%)`,
})

/** The look of a rising page and of the one below, when the rising one has sunk by `part`. */
export const risingFrame = (part: number): Keyframe => ({
  transform: `translateY(${part * 100}%)`,
})
export const restingFrame = (part: number): Keyframe => ({
  transform: 'none',
  opacity: DIMMED + (1 - DIMMED) * part,
})

/** The look of the page on top and of the one below, when the top one has left by `part`. */
export const topFrame = (part: number): Keyframe => slid(part)
export const belowFrame = (part: number): Keyframe => ({
  ...slid((part - 1) * ASIDE),
  opacity: DIMMED + (1 - DIMMED) * part,
})

export async function play(
  element: HTMLElement,
  frames: Keyframe[],
  duration = DURATION,
): Promise<void> {
  if (!canMove(element)) return
  element.dataset.moving = '' // keeps a covered page visible until the end
  await element.animate(frames, { duration, easing: EASE }).finished.catch(() => {})
  const isHeld = element.style.transform !== '' // by a finger
  if (!isHeld && element.getAnimations().length === 0) delete element.dataset.moving
}
