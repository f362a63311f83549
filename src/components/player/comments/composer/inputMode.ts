/**
 * Switches between the keyboard and the emoji panel. While one replaces the other, the room below the field
 * keeps its height, so that the field doesn't move.
 */
import { computed, ref } from 'vue'

/** Height in px of a panel that opens before any keyboard was seen. */
const USUAL_HEIGHT = 300
/** Longest time in ms to keep room for the keyboard, which never comes on phones with real keys. */
const KEYBOARD_COMES_WITHIN = 1_500

export function createCommentInputMode({ keyboardSettleDelay = 90 } = {}) {
  const mode = ref<'none' | 'text' | 'emoji'>('none')
  /** True when the field should have the focus. */
  const isFocused = ref(false)
  const keyboardHeight = ref(0)
  /** Height in px kept free for the emoji panel, or for the keyboard until it has opened. */
  const heldHeight = ref(0)
  let lastKeyboardHeight = USUAL_HEIGHT
  let isKeyboardComing = false
  let wasKeyboardSeen = false
  let settling: ReturnType<typeof setTimeout> | undefined
  let holding: ReturnType<typeof setTimeout> | undefined

  function stop() {
    clearTimeout(settling)
    clearTimeout(holding)
  }
  function enter(next: typeof mode.value, height: number) {
    stop()
    mode.value = next
    isFocused.value = false
    heldHeight.value = height
    isKeyboardComing = wasKeyboardSeen = false
  }
  const dismiss = () => enter('none', 0)
  const taken = () => Math.max(keyboardHeight.value, heldHeight.value)

  function letGo() {
    clearTimeout(holding)
    heldHeight.value = 0
    isKeyboardComing = false
  }
  function requestText() {
    if (mode.value === 'text' && isFocused.value) return
    enter('text', taken())
    isKeyboardComing = true
    holding = setTimeout(letGo, KEYBOARD_COMES_WITHIN)
  }

  function settle() {
    if (mode.value !== 'text') return
    if (keyboardHeight.value > 0) {
      lastKeyboardHeight = keyboardHeight.value
      wasKeyboardSeen = true
      letGo()
    } else if (wasKeyboardSeen && !isKeyboardComing) dismiss() // the phone's own key has closed the keyboard
  }

  return {
    mode,
    isFocused,
    /** Height of the emoji panel: the room that the keyboard doesn't take. */
    panelHeight: computed(() => Math.max(0, heldHeight.value - keyboardHeight.value)),
    requestText,
    requestEmoji: () => enter('emoji', taken() || lastKeyboardHeight),
    keyboardChanged(height: number) {
      keyboardHeight.value = height
      if (isKeyboardComing) heldHeight.value = taken()
      clearTimeout(settling)
      settling = setTimeout(settle, keyboardSettleDelay)
    },
    focus() {
      if (mode.value !== 'text') requestText()
      isFocused.value = true
    },
    blur: () => void (isFocused.value = false),
    dismiss,
    stop,
  }
}
