/** Keeps texts such as "5 minutes ago" up to date: they read `minutesPassed`. */
import { shallowRef } from 'vue'

export const minutesPassed = shallowRef(0)
let timer: ReturnType<typeof setInterval> | undefined

/** Starts or stops the clock, which should only run while the app is on the screen. */
export function runMinuteClock(isOn: boolean): void {
  clearInterval(timer)
  if (!isOn) return
  const tick = () => void minutesPassed.value++
  tick()
  timer = setInterval(tick, 60_000)
}
