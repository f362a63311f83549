import { onAppHide, onAppShow } from '@/runtime/lifecycle'

/** Time in ms for a wallet or store to open. If none has opened by then, no answer is expected. */
const OPENS_WITHIN = 60_000

/**
 * Returns the answer of a wallet or store, or undefined if none came within `answersWithin` ms after the
 * user's return. The time stops while the wallet covers the app.
 */
export function unlessSilent<T>(answer: Promise<T>, answersWithin: number): Promise<T | undefined> {
  let timer: ReturnType<typeof setTimeout> | undefined
  const stops: (() => void)[] = []
  const silence = new Promise<undefined>((resolve) => {
    const wait = (ms: number) => {
      clearTimeout(timer)
      timer = setTimeout(resolve, ms, undefined)
    }
    wait(OPENS_WITHIN)
    stops.push(
      onAppShow(() => wait(answersWithin)),
      onAppHide(() => clearTimeout(timer)),
    )
  })
  return Promise.race([answer, silence]).finally(() => {
    clearTimeout(timer)
    for (const stop of stops) stop()
  })
}
