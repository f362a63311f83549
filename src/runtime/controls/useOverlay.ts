import { onBeforeUnmount, type Ref, shallowRef, watch } from 'vue'
import { takeBackKey, usePage } from '../lifecycle'
import { overlayTarget, trapFocus } from './overlay'

/**
 * Handles the back key and the focus for a sheet or dialog above the pages. While it is open, the back key
 * calls `onBackKey`, and the focus stays in `root`. When it closes, it gives up both.
 */
export function useOverlay(
  isOpen: () => boolean,
  root: Readonly<Ref<HTMLElement | null>>,
  onBackKey: () => void,
) {
  const target = shallowRef<HTMLElement>()
  const page = usePage()
  let release: (() => void) | undefined
  let focusedBefore: HTMLElement | null = null

  watch(
    isOpen,
    (open) => {
      release?.()
      release = undefined
      if (!open) return
      target.value = overlayTarget()
      focusedBefore = document.activeElement as HTMLElement | null
      release = takeBackKey(() => {
        onBackKey()
        return true
      }, page)
    },
    { immediate: true },
  )
  watch(root, (element) => {
    if (!element || !isOpen()) return
    const returnFocus = trapFocus(element, focusedBefore)
    const returnKey = release
    release = () => {
      returnKey?.()
      returnFocus()
    }
  })
  onBeforeUnmount(() => release?.())

  return { target, isPageVisible: page.isVisible }
}
