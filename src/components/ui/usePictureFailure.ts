/** Pictures that did not load have a stand-in until there is another address, or a connection again. */
import { type Ref, ref, watch } from 'vue'
import { onNetworkChange } from '@/runtime/network'

/** True while the stand-in is to be shown; who draws the picture sets it. */
export function usePictureFailure(src: () => string): Ref<boolean> {
  const failed = ref(false)
  watch(src, () => (failed.value = false))
  watch(failed, (_, __, onCleanup) => {
    if (!failed.value) return
    onCleanup(onNetworkChange(({ isConnected }) => isConnected && (failed.value = false)))
  })
  return failed
}
