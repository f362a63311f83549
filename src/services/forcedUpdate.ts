/** Tells whether an update has to be installed. Until it is, no page can be opened or closed. */
import { ref } from 'vue'

const isPending = ref(false)

/** Reactive when called in watchers and computed values. */
export const isForcedUpdatePending = (): boolean => isPending.value

export function setForcedUpdatePending(pending: boolean): void {
  isPending.value = pending
}
