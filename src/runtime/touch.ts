/** Makes touch events from mouse events, and passes on those that would get lost. */

const names = { mousedown: 'touchstart', mousemove: 'touchmove', mouseup: 'touchend' } as const
type TouchName = (typeof names)[keyof typeof names] | 'touchcancel'

/** The element on which the mouse was pressed. As with a finger, it gets all events until the release. */
let target: Element | undefined
let isMouse = false
let dropsClick = false

function send(name: TouchName, mouse: MouseEvent): boolean {
  const { clientX, clientY, pageX, pageY, screenX, screenY } = mouse
  const place = { clientX, clientY, pageX, pageY, screenX, screenY }
  const point = { identifier: 0, target: target!, ...place }
  const touch = typeof Touch === 'undefined' ? (point as unknown as Touch) : new Touch(point)
  const isDown = name === 'touchstart' || name === 'touchmove'
  const touches = isDown ? [touch] : []
  return dispatch(target!, name, { touches, targetTouches: touches, changedTouches: [touch] })
}

type Touches = Record<'touches' | 'targetTouches' | 'changedTouches', Touch[]>

function dispatch(element: EventTarget, name: string, touches: Touches): boolean {
  const common = { bubbles: true, cancelable: true, composed: true }
  // Some desktop browsers have no touch events at all.
  const event =
    typeof Touch === 'undefined'
      ? Object.assign(new UIEvent(name, common), touches)
      : new TouchEvent(name, { ...common, ...touches })
  return element.dispatchEvent(event)
}

function pointed(event: PointerEvent): void {
  isMouse = event.pointerType === 'mouse'
}

function pressed(event: MouseEvent): void {
  dropsClick = false
  if (!isMouse || event.button !== 0 || !(event.target instanceof Element)) return
  target = event.target
  if (send('touchstart', event)) return
  // If a handler cancels the touch, nothing is selected or clicked, as on a phone.
  event.preventDefault()
  dropsClick = true
}

function moved(event: MouseEvent): void {
  if (!target) return
  if (event.buttons === 0) return lifted(event)
  if (!send('touchmove', event)) event.preventDefault()
}

function lifted(event: MouseEvent): void {
  if (!target) return
  if (!send('touchend', event)) dropsClick = true
  target = undefined
}

function clicked(event: MouseEvent): void {
  if (!dropsClick || event.detail === 0) return
  dropsClick = false
  event.preventDefault()
  event.stopImmediatePropagation()
}

/** Keeps the browser from dragging pictures and links. */
function dragged(event: DragEvent): void {
  if (target) event.preventDefault()
}

/**
 * Passes on the events of a finger if the element that it touched has been removed, such as a line of lyrics.
 * They go to the nearest element around it that is still there.
 */
export function keepTouches(): () => void {
  function follow(start: TouchEvent) {
    if (start.targetTouches.length > 1) return // another finger on it is followed already
    const [touched, ...around] = start.composedPath()
    const done = new AbortController()
    function pass(event: Event) {
      const { touches, targetTouches, changedTouches } = event as TouchEvent
      if (targetTouches.length === 0) done.abort()
      if ((touched as Node).isConnected) return
      const heir = around.find((place) => place instanceof Element && place.isConnected)
      if (heir) {
        dispatch(heir, event.type, {
          touches: [...touches],
          targetTouches: [...targetTouches],
          changedTouches: [...changedTouches],
        })
      }
    }
    for (const name of ['touchmove', 'touchend', 'touchcancel']) {
      touched!.addEventListener(name, pass, { passive: true, signal: done.signal })
    }
  }
  window.addEventListener('touchstart', follow, { capture: true, passive: true })
  return () => window.removeEventListener('touchstart', follow, { capture: true })
}

export function installMouseTouches(): () => void {
  const handlers = {
    pointerdown: pointed,
    mousedown: pressed,
    mousemove: moved,
    mouseup: lifted,
    click: clicked,
    dragstart: dragged,
  }
  const entries = Object.entries(handlers) as [string, EventListener][]
  for (const [name, handler] of entries) window.addEventListener(name, handler, true)
  return () => {
    for (const [name, handler] of entries) window.removeEventListener(name, handler, true)
  }
}
