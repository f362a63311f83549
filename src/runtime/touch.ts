/** Touch events from the mouse, so that screens handle touches only. A finger's own are left alone. */

const names = { mousedown: 'touchstart', mousemove: 'touchmove', mouseup: 'touchend' } as const
type TouchName = (typeof names)[keyof typeof names] | 'touchcancel'

/** The moved and lifted finger belongs to the element that it first touched. */
let target: Element | undefined
let isMouse = false
let dropsClick = false

function send(name: TouchName, mouse: MouseEvent): boolean {
  const { clientX, clientY, pageX, pageY, screenX, screenY } = mouse
  const place = { clientX, clientY, pageX, pageY, screenX, screenY }
  const point = { identifier: 0, target: target!, ...place }
  const touch = typeof Touch === 'undefined' ? (point as unknown as Touch) : new Touch(point)
  const isDown = name === 'touchstart' || name === 'touchmove'
  const lists = { touches: isDown ? [touch] : [], changedTouches: [touch] }
  const common = { bubbles: true, cancelable: true, composed: true }
  // Some desktop browsers have no touch events at all.
  const event =
    typeof Touch === 'undefined'
      ? Object.assign(new UIEvent(name, common), lists, { targetTouches: lists.touches })
      : new TouchEvent(name, { ...common, ...lists, targetTouches: lists.touches })
  return target!.dispatchEvent(event)
}

function pointed(event: PointerEvent): void {
  isMouse = event.pointerType === 'mouse'
}

function pressed(event: MouseEvent): void {
  dropsClick = false
  if (!isMouse || event.button !== 0 || !(event.target instanceof Element)) return
  target = event.target
  if (send('touchstart', event)) return
  // As with a finger: a refused touch selects nothing and clicks nothing.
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

/** The browser would carry a picture or a link away. */
function dragged(event: DragEvent): void {
  if (target) event.preventDefault()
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
