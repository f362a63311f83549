/**
 * Keeps the splash on screen for a minimum time, while an ad may load. A late ad is dropped, so that the user
 * never waits for it.
 */

const SHOWN_AT_LEAST = 1_500
const AD_WITHIN = 800

export interface LaunchAdGate {
  start(): void
  /** `ready` is not called after this. */
  cancel(): void
}

export function createLaunchAdGate<Ad>(options: {
  isAllowed(): boolean
  prepare(): Promise<Ad | undefined>
  ready(ad: Ad | undefined): void
}): LaunchAdGate {
  let state: 'idle' | 'pending' | 'waiting' | 'finished' = 'idle'
  let isShownEnough = false
  let splash: ReturnType<typeof setTimeout>
  let limit: ReturnType<typeof setTimeout>
  let found: Ad | undefined

  function finish() {
    if (state !== 'waiting' || !isShownEnough) return
    state = 'finished'
    options.ready(options.isAllowed() ? found : undefined)
  }

  function answer(ad?: Ad) {
    if (state !== 'pending') return
    clearTimeout(limit)
    state = 'waiting'
    found = ad
    finish()
  }

  return {
    start() {
      if (state !== 'idle') return
      state = 'pending'
      splash = setTimeout(() => {
        isShownEnough = true
        finish()
      }, SHOWN_AT_LEAST)
      if (!options.isAllowed()) return answer()
      limit = setTimeout(answer, AD_WITHIN)
      options.prepare().then(answer, () => answer())
    },
    cancel() {
      clearTimeout(splash)
      clearTimeout(limit)
      state = 'finished'
    },
  }
}
