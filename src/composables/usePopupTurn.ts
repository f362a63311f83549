/** A place in the line of popups, held while something wants to be seen on a page that is. */
import { computed, onScopeDispose, type Ref, ref, watch } from 'vue'
import { usePage } from '@/runtime/lifecycle'
import { isTopPopup, registerPopup, releasePopup, subscribePopups } from './popupCoordinator'

/** True when it may show. */
export function usePopupTurn(id: string, priority: number, isWanted: () => boolean): Ref<boolean> {
  const { isVisible } = usePage()
  const isFirst = ref(false)
  onScopeDispose(subscribePopups(() => (isFirst.value = isTopPopup(id))))
  const isWaiting = computed(() => isWanted() && isVisible.value)
  watch(isWaiting, (waits) => (waits ? registerPopup(id, priority) : releasePopup(id)), {
    immediate: true,
  })
  onScopeDispose(() => releasePopup(id))
  return computed(() => isWaiting.value && isFirst.value)
}
