/** The height by which the keyboard covers the window, for pages that make room themselves. */
import { computed, onScopeDispose, ref, watch } from 'vue'
import { getKeyboardHeight, onKeyboardHeight, setSoftInputMode } from '@/runtime/keyboard'
import { onPageShow, usePage } from '@/runtime/lifecycle'
import { getWindowSize, onWindowResize } from '@/runtime/measure'

/**
 * Time in ms before the keyboard counts as closed, as it closes for a moment when the focus moves to
 * another field.
 */
const CLOSES_AFTER = 32
/** Time in ms in which a smaller window may still be left over from a closed keyboard. */
const SETTLES_AFTER = 400
/** Differences in px up to this size come from the phone's own bars, and are too small to move a page for. */
const NEGLIGIBLE = 24

export interface KeyboardHeightEvent {
  height?: number
  detail?: { height?: number }
}

/** Used by fields that don't follow the keyboard. */
export const keyboardInsetStub = {
  keyboardInset: ref(0),
  keyboardHeight: ref(0),
  isKeyboardVisible: ref(false),
}

export function useKeyboardInset({ active = () => true }: { active?: () => boolean } = {}) {
  const { isVisible } = usePage()
  const isActive = computed(() => isVisible.value && active())
  const keyboardHeight = ref(0)
  const windowHeight = ref(getWindowSize().windowHeight)
  /** Height of the window without the keyboard. */
  const fullHeight = ref(windowHeight.value)
  let isFocused = false
  let closing: ReturnType<typeof setTimeout> | undefined
  let settling: ReturnType<typeof setTimeout> | undefined

  function measureWindow() {
    windowHeight.value = getWindowSize().windowHeight
    const isPlausible = windowHeight.value >= fullHeight.value - NEGLIGIBLE
    if (isActive.value && !keyboardHeight.value && isPlausible)
      fullHeight.value = windowHeight.value
  }

  /**
   * Takes over the new height of a window that stays smaller without the keyboard: the phone was turned, or
   * its screen was split.
   */
  function settle() {
    clearTimeout(settling)
    settling = setTimeout(() => {
      if (!isActive.value || isFocused || keyboardHeight.value) return
      windowHeight.value = getWindowSize().windowHeight
      fullHeight.value = windowHeight.value
    }, SETTLES_AFTER)
  }

  function setHeight(height: number) {
    keyboardHeight.value = height
    measureWindow()
    if (height) clearTimeout(settling)
    else settle()
  }

  function follow({ height, detail }: KeyboardHeightEvent) {
    const next = height ?? detail?.height
    if (next === undefined || !Number.isFinite(next) || next < 0) return
    clearTimeout(closing)
    if (next === 0 && keyboardHeight.value) closing = setTimeout(setHeight, CLOSES_AFTER, 0)
    else setHeight(next)
  }

  onPageShow(() => setSoftInputMode('nothing'))
  onKeyboardHeight(follow)
  onWindowResize(() => {
    measureWindow()
    settle()
  })
  watch(
    isActive,
    (isOn) => {
      if (!isOn) isFocused = false
      else setHeight(getKeyboardHeight())
    },
    { immediate: true },
  )
  onScopeDispose(() => {
    clearTimeout(closing)
    clearTimeout(settling)
  })

  return {
    keyboardInset: computed(() => {
      if (!isActive.value || !keyboardHeight.value) return 0
      const given = Math.max(0, fullHeight.value - windowHeight.value)
      const covered = keyboardHeight.value - given
      return covered > NEGLIGIBLE ? covered : 0
    }),
    keyboardHeight: computed(() => keyboardHeight.value),
    isKeyboardVisible: computed(() => isActive.value && keyboardHeight.value > 0),
    handleInputKeyboardHeightChange(event: KeyboardHeightEvent) {
      if (isActive.value) follow(event)
    },
    handleInputFocus() {
      if (!isActive.value) return
      measureWindow()
      isFocused = true
    },
    handleInputBlur() {
      isFocused = false
      if (isActive.value && !keyboardHeight.value) settle()
    },
  }
}
