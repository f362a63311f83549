import { onMounted, onUnmounted, type Ref } from 'vue'
import { getSystemInfo } from '../device'

/** Calls `run` after a tap on the phone's status bar, unless a control is under the finger. */
export function onStatusBarTap(area: Readonly<Ref<HTMLElement | null>>, run: () => void) {
  let stage: HTMLElement | null | undefined

  function tap(event: MouseEvent) {
    const top = stage!.getBoundingClientRect().top
    if (event.clientY - top > getSystemInfo().statusBarHeight) return
    if ((event.target as Element).closest('button, a, input, label')) return
    const box = area.value?.getBoundingClientRect()
    // ignores covered pages, which are kept beside the screen
    if (box?.width && box.left < innerWidth && box.right > 0) run()
  }
  onMounted(() => {
    stage = area.value?.closest<HTMLElement>('#stage')
    stage?.addEventListener('click', tap)
  })
  onUnmounted(() => stage?.removeEventListener('click', tap))
}
