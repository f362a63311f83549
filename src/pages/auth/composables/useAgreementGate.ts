/** Runs an action only after the user has agreed to the terms. */
import { onScopeDispose, ref, watch } from 'vue'
import { agreePrivacy } from '@/utils/privacy'

export function useAgreementGate(hasAgreed: () => boolean, agree: () => void) {
  const isAsking = ref(false)
  let waiting: (() => void) | undefined

  watch(
    isAsking,
    (asks) => {
      if (!asks) waiting = undefined
    },
    { flush: 'sync' },
  )

  /** Returns false if the user has to be asked first. The action runs once they agree. */
  function pass(action: () => void): boolean {
    if (hasAgreed()) {
      agreePrivacy()
      return true
    }
    if (!isAsking.value) waiting = action
    isAsking.value = true
    return false
  }

  function accept() {
    const action = waiting
    isAsking.value = false
    if (!action) return
    agree()
    action()
  }

  onScopeDispose(() => (isAsking.value = false))
  return { isAsking, pass, accept }
}
