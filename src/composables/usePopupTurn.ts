/** Takes a place in the queue of popups, as long as the popup is wanted and its page is visible. */
import { computed, type MaybeRefOrGetter, onScopeDispose, type Ref, ref, toValue, watch } from 'vue'
import { useFreeMoment } from '@/runtime/controls/useFreeMoment'
import { usePage } from '@/runtime/lifecycle'
import { isTopPopup, registerPopup, releasePopup, subscribePopups } from './popupCoordinator'

/** True when the popup may show. It never interrupts an open sheet, typing or recording. */
export function usePopupTurn(
  id: string,
  priority: MaybeRefOrGetter<number>,
  isWanted: () => boolean,
): Readonly<Ref<boolean>> {
  const { isVisible } = usePage()
  const isFirst = ref(false)
  onScopeDispose(subscribePopups(() => (isFirst.value = isTopPopup(id))))
  const isWaiting = computed(() => isWanted() && isVisible.value)
  watch(
    [isWaiting, () => toValue(priority)],
    ([waits, place]) => (waits ? registerPopup(id, place) : releasePopup(id)),
    { immediate: true },
  )
  onScopeDispose(() => releasePopup(id))
  return useFreeMoment(() => isWaiting.value && isFirst.value)
}
