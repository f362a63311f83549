import { onScopeDispose, readonly, ref, type Ref, watch } from 'vue'

const LOOK_AGAIN = 500
const OVERLAYS = '#stage-overlays > *, #stage-messages [role$="dialog"]'

const isSeen = (element: Element) => element.getClientRects().length > 0

/** True if a sheet or a dialog covers the page. */
export const isPageOverlaid = (): boolean => [...document.querySelectorAll(OVERLAYS)].some(isSeen)

const isUserBusy = () => document.activeElement?.matches('input, textarea') || isPageOverlaid()

/**
 * Becomes true when no sheet is open and no text field has the focus, and stays true as long as `isWanted`
 * is. Use it for popups that can wait.
 */
export function useFreeMoment(isWanted: () => boolean): Readonly<Ref<boolean>> {
  const isFree = ref(false)
  let timer: ReturnType<typeof setTimeout> | undefined

  function look(): void {
    isFree.value = !isUserBusy()
    if (!isFree.value) timer = setTimeout(look, LOOK_AGAIN)
  }
  watch(
    isWanted,
    (wanted) => {
      clearTimeout(timer)
      isFree.value = false
      if (wanted) look()
    },
    { immediate: true },
  )
  onScopeDispose(() => clearTimeout(timer))
  return readonly(isFree)
}
