/** Keeps a substitute for a picture that failed to load, until its address changes or the network is back. */
import { type Ref, ref, watch } from 'vue'
import { onReachable } from '@/runtime/network'

/** True while the substitute is shown. The component that draws the picture sets it. */
export function usePictureFailure(src: () => string): Ref<boolean> {
  const failed = ref(false)
  watch(src, () => (failed.value = false))
  watch(failed, (_, __, onCleanup) => {
    if (!failed.value) return
    onCleanup(onReachable(() => (failed.value = false)))
  })
  return failed
}
