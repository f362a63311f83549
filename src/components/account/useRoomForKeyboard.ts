/** Keeps a form above the keyboard, so that its button can be reached, and the focused field in view. */
import type { Ref } from 'vue'
import { onKeyboardHeight, setSoftInputMode } from '@/runtime/keyboard'
import { nextRender, onPageShow } from '@/runtime/lifecycle'

export function useRoomForKeyboard(scroller: Readonly<Ref<HTMLElement | null>>): void {
  const makeRoom = () => setSoftInputMode('resize')
  onPageShow(makeRoom)
  onKeyboardHeight(async ({ height }) => {
    if (!height) return
    await nextRender()
    scroller.value?.querySelector(':focus')?.scrollIntoView({ block: 'nearest' })
  })
}
