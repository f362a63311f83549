/** Tracks each attempt to load the web page, and ends it after a time limit. */
import { computed, ref } from 'vue'
import { logservClient } from '@/services/logserv'
import { httpsOriginOf } from '@/services/webviewAuth'
import { randomText } from '@/utils/randomText'

const LOADS_WITHIN = 15_000

type Failure = 'document_timeout' | 'native_error'

export interface ViewError {
  code?: unknown
  errorCode?: unknown
  message?: string
  description?: string
}

/** Returns a number, or the browser's own name of the error. */
export function errorCodeOf({ code, errorCode, message, description }: ViewError) {
  // The number may be text: "-105" gives -105. Otherwise a name is sought in the texts, so
  // "net::ERR_TIMED_OUT" gives "ERR_TIMED_OUT", and `undefined` is returned if there is none.
  const number = code ?? errorCode
  if (Number.isInteger(number) || /^-?\d{1,6}$/.test(String(number))) return Number(number)
  return [code, message, description].join(' ').match(/\bERR_[A-Z0-9_]{1,48}/)?.[0]
}

export function useAttempts(sourceUrl: () => string, onFailure: () => void) {
  const pageId = `${Date.now().toString(36)}-${randomText()}`
  // Runs from idle through preparing and loading to ready. A failure or a cancel leads back to
  // idle.
  const state = ref<'idle' | 'preparing' | 'loading' | 'ready'>('idle')
  let attempt = 0
  let startedAt = 0
  let limit: ReturnType<typeof setTimeout> | undefined

  function track(result: string, reason?: string, error_code?: number | string) {
    logservClient.track('ad_webview_load', {
      attempt_id: `${pageId}-${attempt}`,
      target_origin: httpsOriginOf(sourceUrl()) ?? '',
      result,
      reason,
      error_code,
      elapsed_ms: Math.max(0, Date.now() - startedAt),
    })
  }

  function begin() {
    state.value = 'preparing'
    attempt++
    startedAt = Date.now()
    track('started')
  }
  function fail(reason: Failure, code?: number | string) {
    // A late error after a failure or a cancel is neither tracked nor reported again.
    if (state.value === 'idle') return
    clearTimeout(limit)
    track('failed', reason, code)
    state.value = 'idle'
    onFailure()
  }

  const isRunning = computed(() => state.value === 'preparing' || state.value === 'loading')
  return {
    state,
    isRunning,
    begin,
    fail,
    /** Call this when a page begins to load: the first one, or a later one that it links to. */
    load() {
      // A link in a finished page counts as a new attempt with its own number and start time. The
      // first load keeps those of `begin`, so its elapsed time includes the preparation.
      if (state.value === 'ready') begin()
      state.value = 'loading'
      clearTimeout(limit)
      // The third argument is handed to `fail` as its reason.
      limit = setTimeout(fail, LOADS_WITHIN, 'document_timeout')
    },
    loaded() {
      // Ignores a load event that arrives when no load is being timed, for instance after the time
      // limit.
      if (state.value !== 'loading') return
      clearTimeout(limit)
      state.value = 'ready'
      track('loaded')
    },
    cancel() {
      clearTimeout(limit)
      // Leaving a finished or failed page isn't tracked as cancelled.
      if (isRunning.value) track('cancelled', 'page_unloaded')
      state.value = 'idle'
    },
  }
}
