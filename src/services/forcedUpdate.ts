/** While an update has to be installed first, no page opens or closes. The update check sets it. */
import { ref } from 'vue'

const isPending = ref(false)

/** Watchers and computed values that call it follow a change. */
export const isForcedUpdatePending = (): boolean => isPending.value

export function setForcedUpdatePending(pending: boolean): void {
  isPending.value = pending
}
