/** A swipe from the edge where reading begins goes back; the page follows the finger. */
import { backKeyTakers } from '../lifecycle'
import { prefersReducedMotion } from '../measure'
import { pressBack } from '../navigation/backKey'
import { openPages } from '../stack'
import { belowFrame, play, setSwiped, topFrame } from './motion'

const EDGE = 24
const START = 10
/** Past this part of the width, or faster than this many px a ms, it counts. */
const ENOUGH = 0.35
const FAST = 0.5

interface Swipe {
  x: number
  y: number
  time: number
  part: number
  width: number
  isMoving: boolean
}

function setFrame(element: HTMLElement | undefined, frame: Keyframe | undefined): void {
  if (!element) return
  element.style.transform = String(frame?.transform ?? '')
  element.style.opacity = String(frame?.opacity ?? '')
  element.toggleAttribute('data-moving', frame !== undefined)
}

export function followEdgeSwipe(stage: HTMLElement): void {
  let swipe: Swipe | undefined

  const pages = () => {
    const [below, top] = openPages().slice(-2)
    return { top: top?.element.value, below: top && below?.element.value }
  }

  /** From the edge inwards, in either reading direction. */
  function distance(touch: Touch): number {
    const { left, right } = stage.getBoundingClientRect()
    return document.documentElement.dir === 'rtl' ? right - touch.clientX : touch.clientX - left
  }

  function started({ touches }: TouchEvent) {
    const touch = touches[0]
    const x = touch ? distance(touch) : Infinity
    swipe = undefined
    if (!touch || touches.length > 1 || x > EDGE || openPages().length < 2) return
    if (backKeyTakers.isHeard) return
    const { width } = stage.getBoundingClientRect()
    swipe = { x, y: touch.clientY, time: performance.now(), part: 0, width, isMoving: false }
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
    const { top, below } = pages()
    setFrame(top, topFrame(swipe.part))
    setFrame(below, belowFrame(swipe.part))
  }

  async function ended(event: TouchEvent) {
    const done = swipe
    swipe = undefined
    if (!done?.isMoving) return
    const speed = (done.part * done.width) / (performance.now() - done.time)
    const { top, below } = pages()
    const before = openPages().length
    if (event.type === 'touchend' && (done.part > ENOUGH || speed > FAST)) {
      setSwiped(done.part)
      await pressBack()
      setSwiped(0)
    }
    setFrame(top, undefined)
    setFrame(below, undefined)
    if (openPages().length < before || prefersReducedMotion.value) return
    if (top) void play(top, [topFrame(done.part), topFrame(0)])
    if (below) void play(below, [belowFrame(done.part), belowFrame(0)])
  }

  stage.addEventListener('touchstart', started, { passive: true })
  stage.addEventListener('touchmove', moved, { passive: false })
  stage.addEventListener('touchend', ended)
  stage.addEventListener('touchcancel', ended)
}
