/** The on-screen keyboard: its height, and how the page on top makes room for it. */
import { ref } from 'vue'
import { getDeviceProfile } from './device'
import { createHandlers } from './handlers'
import { topPage } from './stack'

/** Smaller changes of the visible area are the browser's own bars. */
const LEAST_HEIGHT = 100
const DURATION = 250
/** Distance in px between a text field and the keyboard, unless the field sets its own. */
const LEAST_GAP = 12
const textFields =
  'textarea, [contenteditable], input:not([type=checkbox], [type=radio], [type=button], [type=range], [type=file])'

/**
 * Tells whether a key belongs to a word that is still being composed, e.g. in Chinese. The Enter that ends it must not
 * send the text. Safari reports that key after the composition, but with this code.
 */
export const isForComposition = ({ isComposing, keyCode }: KeyboardEvent): boolean =>
  isComposing || keyCode === 229

/** Height of the grey block that stands in for a keyboard where there is none. */
export const simulatedHeight = ref(0)
const changed = createHandlers<[{ height: number; duration: number }]>()
let height = 0

/** Reports a height of 0 when the keyboard closes. */
export const onKeyboardHeight = changed.add

export function getKeyboardHeight(): number {
  return height
}

export function hideKeyboard(): void {
  if (typeof document === 'undefined') return
  const field = document.activeElement
  if (field instanceof HTMLElement && field.matches(textFields)) field.blur()
}

/** Sets the mode of the page on top. "nothing": the page makes room by itself. */
export function setSoftInputMode(mode: 'nothing' | 'resize' | 'pan'): void {
  const page = topPage()
  if (!page) return
  page.softInputMode = mode
  makeRoom()
}

/** The moved element, remembered because another page may cover it before the keyboard closes. */
let adjusted: HTMLElement | undefined

function makeRoom(): void {
  const page = topPage()
  const element = page?.element.value
  if (adjusted && adjusted !== element) adjusted.style.blockSize = adjusted.style.translate = ''
  adjusted = element
  if (!page || !element) return
  const field = document.activeElement
  // A field inside a frame can't be located from outside, so the frame is resized and scrolls to it.
  const isFramed = page.softInputMode === 'pan' && field instanceof HTMLIFrameElement
  const isResized = (page.softInputMode === 'resize' || isFramed) && height > 0
  element.style.blockSize = isResized ? `calc(100% - ${height}px)` : ''
  element.style.translate = ''
  if (page.softInputMode !== 'pan' || isFramed || height === 0) return

  if (!(field instanceof HTMLElement) || !element.contains(field)) return
  const { adjustPosition, cursorSpacing } = field.dataset
  if (adjustPosition === 'false') return
  const bottom = field.getBoundingClientRect().bottom + Number(cursorSpacing ?? LEAST_GAP)
  const covered = bottom - (element.getBoundingClientRect().bottom - height)
  if (covered > 0) element.style.translate = `0 ${-Math.min(covered, height)}px`
}

interface VirtualKeyboard extends EventTarget {
  /** If true, the keyboard covers the page, and the browser neither shrinks nor moves it. */
  overlaysContent: boolean
  readonly boundingRect: DOMRect
}
const virtualKeyboard = () =>
  (navigator as Navigator & { virtualKeyboard?: VirtualKeyboard }).virtualKeyboard

/**
 * Returns the height that the browser reports for the keyboard, or the height that the visible area lacks,
 * whichever is larger.
 */
function hiddenHeight(): number {
  const view = window.visualViewport
  const missing = view ? window.innerHeight - view.height * view.scale - view.offsetTop : 0
  return Math.max(missing, virtualKeyboard()?.boundingRect.height ?? 0)
}

function update(): void {
  const hidden = hiddenHeight()
  const hasField = document.activeElement?.matches(textFields) ?? false
  simulatedHeight.value = hasField ? getDeviceProfile().keyboardHeight : 0
  const next = simulatedHeight.value || (hidden > LEAST_HEIGHT ? Math.round(hidden) : 0)
  if (next !== height) {
    height = next
    const stage = document.getElementById('stage')
    stage?.style.setProperty('--keyboard-height', `${height}px`)
    changed.run({ height, duration: DURATION })
  }
  makeRoom()
}

export function followKeyboard(): () => void {
  function later({ target }: Event) {
    const isField = (target as Element).matches(textFields)
    // Waits, because no field has the focus for a moment when it moves from one to another.
    if (isField || height > 0) setTimeout(update)
  }
  const keyboard = virtualKeyboard()
  if (keyboard) keyboard.overlaysContent = true
  keyboard?.addEventListener('geometrychange', update)
  document.addEventListener('focusin', later)
  document.addEventListener('focusout', later)
  window.visualViewport?.addEventListener('resize', update)
  return () => {
    keyboard?.removeEventListener('geometrychange', update)
    document.removeEventListener('focusin', later)
    document.removeEventListener('focusout', later)
    window.visualViewport?.removeEventListener('resize', update)
  }
}
