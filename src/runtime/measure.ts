/** Positions and sizes on the stage, in px inside it. */
import {
  getCurrentScope,
  nextTick,
  onScopeDispose,
  readonly,
  ref,
  type ComponentPublicInstance,
  type Ref,
} from 'vue'
import { createHandlers } from './handlers'
import { topPage } from './stack'

export interface Box {
  left: number
  top: number
  right: number
  bottom: number
  width: number
  height: number
}
export interface WindowSize {
  windowWidth: number
  windowHeight: number
}
export type Scope = Element | ComponentPublicInstance | null
export type ScrolledBox = Box & {
  scrollTop: number
  scrollLeft: number
  scrollHeight: number
}

const hasDocument = typeof document !== 'undefined'
const getStage = () => (hasDocument ? document.getElementById('stage') : null)

/**
 * Searches the scope. Without one, searches the page on top, and if nothing is there, the whole document, as
 * popups lie beside the pages.
 */
function search(selector: string, scope?: Scope): Element[] {
  if (!hasDocument) return []
  const root = scope && '$el' in scope ? (scope.$el as Element) : (scope as Element | null)
  if (root) {
    // A component of several roots has a text node here; its parent holds them all.
    const element = root.nodeType === 1 ? root : root.parentElement
    if (!element) return []
    const found = [...element.querySelectorAll(selector)]
    return element.matches(selector) ? [element, ...found] : found
  }
  const inPage = topPage()?.element.value?.querySelectorAll(selector)
  return [...(inPage?.length ? inPage : document.querySelectorAll(selector))]
}

function boxOf(element: Element, origin: { left: number; top: number }): Box {
  const { left, top, width, height } = element.getBoundingClientRect()
  const x = left - origin.left
  const y = top - origin.top
  return { left: x, top: y, right: x + width, bottom: y + height, width, height }
}

const stageOrigin = () => getStage()?.getBoundingClientRect() ?? { left: 0, top: 0 }

/** Measures after the next render. Resolves with undefined if there is no such element. */
export async function measure(selector: string | Element, scope?: Scope): Promise<Box | undefined> {
  await nextTick()
  const element = typeof selector === 'string' ? search(selector, scope)[0] : selector
  return element && boxOf(element, stageOrigin())
}

/** Measures all elements that match, in document order. */
export async function measureAll(selector: string, scope?: Scope): Promise<Box[]> {
  await nextTick()
  const origin = stageOrigin()
  return search(selector, scope).map((element) => boxOf(element, origin))
}

export async function measureTogether<K extends string>(
  targets: Record<K, string>,
  scope?: Scope,
): Promise<Record<K, ScrolledBox | undefined>> {
  await nextTick()
  const origin = stageOrigin()
  const result = {} as Record<K, ScrolledBox | undefined>
  for (const name of Object.keys(targets) as K[]) {
    const element = search(targets[name], scope)[0]
    result[name] = element && {
      ...boxOf(element, origin),
      scrollTop: element.scrollTop,
      scrollLeft: element.scrollLeft,
      scrollHeight: element.scrollHeight,
    }
  }
  return result
}

/** Tells how much of the element can be seen, 0 to 1, whenever it passes a threshold. */
export function observeVisibility(
  target: string | Element,
  options: {
    thresholds?: number[]
    scope?: Scope
    /** Counts the parts visible in this scroller, wherever it is on the screen. */
    within?: Element | null
  },
  handler: (ratio: number) => void,
): () => void {
  if (typeof IntersectionObserver === 'undefined') return () => {}
  const observer = new IntersectionObserver(
    (entries) => handler(entries.at(-1)?.intersectionRatio ?? 0),
    { threshold: options.thresholds ?? [0], root: options.within },
  )
  let isOn = true
  void nextTick(() => {
    const element = typeof target === 'string' ? search(target, options.scope)[0] : target
    if (isOn && element) observer.observe(element)
  })
  const stop = () => {
    isOn = false
    observer.disconnect()
  }
  if (getCurrentScope()) onScopeDispose(stop)
  return stop
}

/** Calls the handler after the first layout, and whenever the size of one of the elements changes. */
export function observeSize(targets: Element[], handler: () => void): () => void {
  if (typeof ResizeObserver === 'undefined') return () => {}
  const observer = new ResizeObserver(handler)
  for (const target of targets) observer.observe(target)
  const stop = () => observer.disconnect()
  if (getCurrentScope()) onScopeDispose(stop)
  return stop
}

/** Also works in browsers that don't know the selector `:dir()`. */
export const isRightToLeft = (element: Element): boolean =>
  getComputedStyle(element).direction === 'rtl'

/** Returns a function that measures the width of a text on one line in this element's font, without layout. */
export function textMeasure(element: Element): (text: string) => number {
  const context = document.createElement('canvas').getContext('2d')
  if (!context) return () => 0
  context.font = getComputedStyle(element).font
  return (text) => context.measureText(text).width
}

export function getWindowSize(): WindowSize {
  const stage = getStage()
  if (stage?.clientWidth) {
    return { windowWidth: stage.clientWidth, windowHeight: stage.clientHeight }
  }
  if (typeof window === 'undefined') return { windowWidth: 390, windowHeight: 844 }
  return { windowWidth: window.innerWidth, windowHeight: window.innerHeight }
}

export const windowResized = createHandlers<[WindowSize]>()
export const onWindowResize = windowResized.add

/** Scrolls the page on top to an offset, or until the element is at its top. */
export async function scrollPageTo(target: string | number, duration = 300): Promise<void> {
  await nextTick()
  const scroller = topPage()?.scroller.value
  if (!scroller) return
  let end = target
  if (typeof end === 'string') {
    const element = search(end)[0]
    if (!element) return
    const above = element.getBoundingClientRect().top - scroller.getBoundingClientRect().top
    end = scroller.scrollTop + above
  }
  const from = scroller.scrollTop
  const distance = Math.min(end, scroller.scrollHeight - scroller.clientHeight) - from
  if (duration > 0 && !prefersReducedMotion.value) {
    const start = performance.now()
    for (let done = 0; done < 1;) {
      await new Promise((resolve) => onNextFrame(resolve))
      done = Math.min(1, (performance.now() - start) / duration)
      scroller.scrollTop = from + distance * (1 - (1 - done) ** 3)
    }
  } else scroller.scrollTop = from + distance
}

/** Returns a function that cancels the call. */
export function onNextFrame(handler: (time: number) => void): () => void {
  if (typeof requestAnimationFrame !== 'undefined' && !(hasDocument && document.hidden)) {
    const frame = requestAnimationFrame(handler)
    return () => cancelAnimationFrame(frame)
  }
  const timer = setTimeout(() => handler(performance.now()), 16)
  return () => clearTimeout(timer)
}

/** Runs the handler in the second frame from now, when everything present has been painted. */
export function onceDrawn(handler: () => void): () => void {
  let drop = onNextFrame(() => (drop = onNextFrame(handler)))
  return () => drop()
}

const reducedMotion = ref(false)
if (typeof matchMedia !== 'undefined') {
  const query = matchMedia('(prefers-reduced-motion: reduce)')
  reducedMotion.value = query.matches
  query.addEventListener?.('change', () => (reducedMotion.value = query.matches))
}
export const prefersReducedMotion: Readonly<Ref<boolean>> = readonly(reducedMotion)
