/** Lets a form end above the keyboard, where its button can be reached, and shows the field with the focus. */
import type { Ref } from 'vue'
import { onKeyboardHeight, setSoftInputMode } from '@/runtime/keyboard'
import { nextRender, onPageShow, usePage } from '@/runtime/lifecycle'

export function useRoomForKeyboard(scroller: Readonly<Ref<HTMLElement | null>>): void {
  const makeRoom = () => setSoftInputMode('resize')
  if (usePage().isVisible.value) makeRoom() // the form came after its page
  onPageShow(makeRoom)
  onKeyboardHeight(async ({ height }) => {
    if (!height) return
    await nextRender()
    scroller.value?.querySelector(':focus')?.scrollIntoView({ block: 'nearest' })
  })
}
