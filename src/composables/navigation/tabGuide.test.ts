// @vitest-environment jsdom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { ref } from 'vue'
import { mountPage, resetRuntime, setAppVisible } from '@/runtime/testing'
import { setDeviceProfile } from '@/runtime/device'
import { useTabGuide } from './tabGuide'
import { minorModeState } from '../useMinorMode'
import type { TabKey } from './useTabNavigation'

beforeEach(() => {
  resetRuntime()
  // The waits before the one of 60 seconds add up to 28.5 seconds, so the hint is shown and
  // remembered on the first day, and the later steps fall on the next.
  vi.useFakeTimers({ now: new Date(2026, 11, 20, 23, 59) })
})
afterEach(() => {
  resetRuntime()
  vi.useRealTimers()
})

it('points to the other tab for a few seconds, once a day, after a first look at the page', async () => {
  setAppVisible(false)
  const tab = ref<TabKey>('vibe')
  let target!: ReturnType<typeof useTabGuide>
  await mountPage({
    setup() {
      target = useTabGuide(() => tab.value)
      return () => null
    },
  })
  await vi.advanceTimersByTimeAsync(10_000)
  setAppVisible(true)
  // The ten hidden seconds don't count. The wait starts when the app is visible: 2000 ms for the
  // first look, then 1500 ms until the hint, 3500 in all.
  await vi.advanceTimersByTimeAsync(3_499)
  expect(target.value).toBeUndefined()
  await vi.advanceTimersByTimeAsync(1)
  expect(target.value).toBe('chat')
  await vi.advanceTimersByTimeAsync(5_000)
  expect(target.value).toBeUndefined()

  tab.value = 'chat'
  await vi.advanceTimersByTimeAsync(10_000)
  expect(target.value).toBeUndefined()
  await vi.advanceTimersByTimeAsync(60_000) // past midnight
  tab.value = 'mine'
  await vi.advanceTimersByTimeAsync(10_000)
  expect(target.value).toBeUndefined()
  setDeviceProfile({ os: 'android' })
  minorModeState.value = { enabled: true }
  tab.value = 'vibe'
  await vi.advanceTimersByTimeAsync(10_000)
  expect(target.value).toBeUndefined()
  minorModeState.value = { enabled: false }
  // Minor mode isn't watched, so only the change of tab makes a new plan. The first look is over
  // by now, which leaves just the 1500 ms.
  tab.value = 'chat'
  await vi.advanceTimersByTimeAsync(1_500)
  expect(target.value).toBe('vibe')
})
