import { onAppHide, onAppShow } from '@/runtime/lifecycle'

/** A wallet or store that hasn't opened by then won't answer any more. */
const OPENS_WITHIN = 60_000

/**
 * The answer of a wallet or store, or undefined once it is not to be expected any more: so many ms after the user
 * came back. While it lies over the app the clock rests.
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
