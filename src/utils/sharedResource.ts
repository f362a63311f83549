/**
 * Data of the server that many screens show, read by one request for all of them:
 *
 *     const credits = sharedResource({ load: loadCredits, freshFor: 60_000, dropOn: ['user'] })
 *     onPageShow(() => credits.refresh())
 */
import { computed, readonly, ref, type Ref, shallowRef, watch } from 'vue'
import { localeRevision } from '@/locales/translate'
import { onReachable } from '@/runtime/network'
import { onUserChanged } from './authToken'
import { latestOnly } from './latestOnly'
import { singleFlight } from './singleFlight'

interface ResourceOptions<Value> {
  load: () => Promise<Value>
  /** Time in ms during which only a forced refresh asks the server. */
  freshFor?: number
  /**
   * The changes that make the value outdated. With "user" it is cleared at once; with "locale" it is shown
   * until the new one has loaded.
   */
  dropOn?: ('user' | 'locale')[]
}

export interface SharedResource<Value> {
  /** Can be written, too. Answers to earlier requests are then ignored. */
  value: Ref<Value>
  isLoading: Readonly<Ref<boolean>>
  /**
   * The reason why the last request failed. The value stays, and the request is repeated when it may succeed.
   */
  error: Readonly<Ref<unknown>>
  /** Never rejects. */
  refresh(force?: boolean): Promise<void>
}

export function sharedResource<Value>(
  options: ResourceOptions<Value> & { initial: Value },
): SharedResource<Value>
export function sharedResource<Value>(
  options: ResourceOptions<Value>,
): SharedResource<Value | undefined>
export function sharedResource<Value>({
  load,
  initial,
  freshFor = 0,
  dropOn = [],
}: ResourceOptions<Value> & { initial?: Value }): SharedResource<Value | undefined> {
  const known = shallowRef(initial)
  const isLoading = ref(false)
  const error = shallowRef<unknown>()
  const begin = latestOnly()
  let loadedAt = -Infinity
  let isWanted = false

  const ask = singleFlight(async () => {
    const isLatest = begin()
    isLoading.value = true
    try {
      const loaded = await load()
      if (isLatest()) keep(loaded)
    } catch (cause) {
      if (!isLatest()) return
      console.warn('[SharedResource] nothing new:', cause)
      error.value = cause
      isLoading.value = false
    }
  })

  function forgetAnswers() {
    begin()
    ask.forget()
    isLoading.value = false
    error.value = undefined
  }

  function keep(value: Value | undefined) {
    forgetAnswers()
    loadedAt = Date.now()
    known.value = value
  }

  async function refresh(force = false): Promise<void> {
    isWanted = true
    if (force || Date.now() - loadedAt >= freshFor) await ask()
  }

  const retry = () => void (error.value === undefined || refresh(true))
  onReachable(retry)

  if (dropOn.includes('user')) {
    onUserChanged(() => {
      forgetAnswers()
      loadedAt = -Infinity
      isWanted = false
      known.value = initial
    })
  }
  if (dropOn.includes('locale')) {
    // Runs at once, so that nobody joins a request in the old language.
    watch(
      localeRevision,
      () => {
        forgetAnswers()
        loadedAt = -Infinity
        if (isWanted) void refresh(true)
      },
      { flush: 'sync' },
    )
  }

  return {
    value: computed({ get: () => known.value, set: keep }),
    isLoading: readonly(isLoading),
    error: readonly(error),
    refresh,
  }
}
