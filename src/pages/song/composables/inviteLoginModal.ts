/** Invites a visitor who came by a friend's link to sign up: after a delay, and at most once a day. */
import { onScopeDispose, readonly, ref, watch } from 'vue'
import { isPageOccupied, usePage } from '@/runtime/lifecycle'
import { storage } from '@/runtime/storage'
import { authService } from '@/services/authService'
import { asRecord, parseRecord } from '@/utils/serverFields'

const KEY = 'qova_share_invite_login_modal_v1'
const PAUSE = 86_400_000
/** Time in ms until the next attempt while a sheet or another page covers this one. */
const TRY_AGAIN = 1_000

const keepState = (action: 'impression' | 'primary_click') =>
  storage.keep(KEY, JSON.stringify({ shownAt: Date.now(), action, version: 1 }))

export function useInviteLoginModal(options: {
  /** Returns the time in ms between `schedule` and the invitation. */
  delay: () => number
  isQuiet: () => boolean
  onShown: (delay: number) => void
}) {
  const { isVisible } = usePage()
  const isOpen = ref(false)
  let timer: ReturnType<typeof setTimeout> | undefined
  onScopeDispose(() => clearTimeout(timer))

  function mayShow(): boolean {
    const { shownAt } = asRecord(parseRecord(storage.get(KEY)))
    const isRested = !shownAt || Date.now() - Number(shownAt) > PAUSE
    return isRested && !options.isQuiet() && !authService.isAuthenticated()
  }

  function show(delay: number): void {
    if (!mayShow()) return
    if (!isVisible.value || isPageOccupied()) {
      timer = setTimeout(show, TRY_AGAIN, delay)
      return
    }
    isOpen.value = true
    keepState('impression')
    options.onShown(delay)
  }
  watch(authService.isAuthenticated, (isUser) => isUser && (isOpen.value = false))

  return {
    isOpen: readonly(isOpen),
    /** Starts the wait; each call restarts it. */
    schedule(): void {
      clearTimeout(timer)
      if (mayShow() && !isOpen.value) timer = setTimeout(show, options.delay(), options.delay())
    },
    close(): void {
      isOpen.value = false
    },
    accept(): void {
      isOpen.value = false
      keepState('primary_click')
    },
  }
}
