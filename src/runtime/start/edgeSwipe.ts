/** A swipe from the edge where reading begins goes back; the page follows the finger. */
import { backKeyTakers } from '../lifecycle'
import { prefersReducedMotion } from '../measure'
import { pressBack } from '../navigation/backKey'
import { openPages, topPage } from '../stack'
import { belowFrame, play, setSwiped, topFrame } from './motion'

const EDGE = 24
const START = 10
/** A swipe goes back if it covers this part of the width, or if it is faster than `FAST`, in px per ms. */
const ENOUGH = 0.35
const FAST = 0.5

interface Swipe {
  x: number
  y: number
  time: number
  part: number
  width: number
  isMoving: boolean
  /** The two pages that it moves, whatever opens or closes meanwhile. */
  top: HTMLElement | undefined
  below: HTMLElement | undefined
}

function setFrame(element: HTMLElement | undefined, frame: Keyframe | undefined): void {
  if (!element) return
  element.style.transform = String(frame?.transform ?? '')
  element.style.opacity = String(frame?.opacity ?? '')
  element.toggleAttribute('data-moving', frame !== undefined)
}

export function followEdgeSwipe(stage: HTMLElement): void {
  let swipe: Swipe | undefined

  /** Returns the distance from the edge inwards, in either reading direction. */
  function distance(touch: Touch): number {
    const { left, right } = stage.getBoundingClientRect()
    return document.documentElement.dir === 'rtl' ? right - touch.clientX : touch.clientX - left
  }

  function started(event: TouchEvent) {
    void ended(event) // a second finger cancels the swipe
    const { touches } = event
    const touch = touches[0]
    const x = touch ? distance(touch) : Infinity
    if (!touch || touches.length > 1 || x > EDGE || openPages().length < 2) return
    if (backKeyTakers.isHeard) return
    const { width } = stage.getBoundingClientRect()
    const [below, top] = openPages()
      .slice(-2)
      .map((page) => page.element.value)
    const time = performance.now()
    swipe = { x, y: touch.clientY, time, part: 0, width, isMoving: false, top, below }
  }

  function moved(event: TouchEvent) {
    const touch = event.touches[0]
    if (!swipe || !touch) return
    const x = distance(touch) - swipe.x
    if (!swipe.isMoving) {
      if (Math.abs(touch.clientY - swipe.y) > START) swipe = undefined
      if (!swipe || x < START) return
      swipe.isMoving = true
    }
    if (event.cancelable) event.preventDefault()
    swipe.part = Math.max(0, Math.min(1, x / swipe.width))
    if (prefersReducedMotion.value) return
    setFrame(swipe.top, topFrame(swipe.part))
    setFrame(swipe.below, belowFrame(swipe.part))
  }

  async function ended(event: TouchEvent) {
    const done = swipe
    swipe = undefined
    if (!done?.isMoving) return
    const speed = (done.part * done.width) / (performance.now() - done.time)
    const { top, below } = done
    const isOnTop = () => topPage()?.element.value === top
    if (event.type === 'touchend' && isOnTop() && (done.part > ENOUGH || speed > FAST)) {
      setSwiped(done.part)
      await pressBack()
      setSwiped(0)
    }
    setFrame(top, undefined)
    setFrame(below, undefined)
    if (!isOnTop() || prefersReducedMotion.value) return
    if (top) void play(top, [topFrame(done.part), topFrame(0)])
    if (below) void play(below, [belowFrame(done.part), belowFrame(0)])
  }

  stage.addEventListener('touchstart', started, { passive: true })
  stage.addEventListener('touchmove', moved, { passive: false })
  stage.addEventListener('touchend', ended)
  stage.addEventListener('touchcancel', ended)
}
