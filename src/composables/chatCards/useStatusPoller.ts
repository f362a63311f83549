/** Follows something that the server prepares, on one card or on several at once. */
import { onScopeDispose, readonly, ref, type Ref, shallowRef, watch } from 'vue'
import { onNetworkChange } from '@/runtime/network'
import { failureText } from '@/services/base/refusal'
import { latestOnly } from '@/utils/latestOnly'
import { usePolling } from '../usePolling'

export interface StatusPoller<State> {
  /** The last known state. It stays while the server can't be reached. */
  state: Readonly<Ref<State | undefined>>
  /** The reason why the last request failed; empty if it didn't. */
  error: Readonly<Ref<string>>
  /** Requests the state at once, even if polling has ended. */
  refresh(): Promise<void>
}

const SLOWEST = 30_000
const STEP = 2000

/** The refresh functions of the cards that follow each id. */
const followers = new Map<string, Set<() => Promise<void>>>()

/** Makes every card that follows this id request the state now. */
export async function refreshStatus(id: string): Promise<void> {
  await Promise.all([...(followers.get(id) ?? [])].map((refresh) => refresh()))
}

/** Requests the state at growing intervals, until `isFinal` returns true. */
export function useStatusPoller<State extends { status: string }>(
  id: () => string,
  fetch: (id: string) => Promise<State>,
  isActive: () => boolean,
  isFinal: (state: State) => boolean,
): StatusPoller<State> {
  const state = shallowRef<State>()
  const error = ref('')
  const begin = latestOnly()
  let polls = 0
  let failures = 0
  let isDue = false

  async function ask(): Promise<void> {
    isDue = false
    const asked = id()
    if (!asked || !isActive()) return
    const isLatest = begin()
    try {
      const answer = await fetch(asked)
      if (!isLatest()) return ask() // the id has changed, or a refresh has made this answer outdated
      state.value = answer
      error.value = ''
      failures = 0
      if (isFinal(answer)) polling.stop()
      else polling.start()
    } catch (reason) {
      if (!isLatest()) return ask()
      failures++
      error.value = failureText(reason, 'chat.melody_preview.failed_connect_just_now_try_again')
    }
    polls++
  }

  function pause(): number {
    if (failures) return Math.min(SLOWEST, STEP * 2 ** Math.min(failures, 4))
    if (['needs_input', 'failed'].includes(state.value?.status ?? '')) return SLOWEST
    return Math.min(4 * STEP, STEP * (1 + Math.floor(polls / 3)))
  }

  const polling = usePolling(ask, pause)

  /** Requests the state now, and again if a request was running, as its answer may be out of date. */
  function refresh(): Promise<void> {
    begin()
    isDue = true
    return polling.refresh().then(() => (isDue ? refresh() : undefined))
  }

  watch(
    [id, isActive],
    ([now, active], [before], onCleanup) => {
      if (now !== before) state.value = undefined
      polling.stop()
      begin()
      polls = 0
      failures = 0
      if (!active || !now) return
      const known = followers.get(now) ?? new Set()
      followers.set(now, known.add(refresh))
      onCleanup(() => {
        known.delete(refresh)
        if (!known.size) followers.delete(now)
      })
      polling.start()
    },
    { immediate: true, flush: 'sync' },
  )
  onScopeDispose(
    onNetworkChange(({ isConnected }) => {
      if (isConnected && polling.isRunning.value) void refresh()
    }),
  )

  return { state, error: readonly(error), refresh }
}
