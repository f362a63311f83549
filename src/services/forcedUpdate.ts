/** Blocks opening and closing pages while an update has to be installed. The update check sets it. */
import { ref } from 'vue'

const isPending = ref(false)

/** Reactive when called in watchers and computed values. */
export const isForcedUpdatePending = (): boolean => isPending.value

export function setForcedUpdatePending(pending: boolean): void {
  isPending.value = pending
}
