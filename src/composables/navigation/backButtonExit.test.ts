/*
 * Replaces the feedback, lifecycle and navigation modules with mocks, takes the handler that
 * `installBackButtonExit` gives to `onBackPress`, and presses it by hand while fake timers move
 * `Date.now`. The presses build on each other, since the time of the last one is kept outside the
 * handler.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { showToast } from '@/runtime/feedback'
import { onBackPress } from '@/runtime/lifecycle'
import { getOpenPages, quitApp } from '@/runtime/navigation'
import { installBackButtonExit } from './backButtonExit'

vi.mock('@/runtime/feedback', () => ({ showToast: vi.fn<typeof showToast>() }))
vi.mock('@/runtime/lifecycle', () => ({ onBackPress: vi.fn<typeof onBackPress>() }))
vi.mock('@/runtime/navigation', () => ({
  getOpenPages: vi.fn<typeof getOpenPages>(),
  quitApp: vi.fn<typeof quitApp>(),
}))

afterEach(() => vi.useRealTimers())

it('quits the app if back is pressed twice within two seconds on the only open page', () => {
  vi.useFakeTimers()
  installBackButtonExit()
  const press = vi.mocked(onBackPress).mock.lastCall![0]
  const page = { id: 1, route: 'pages/index/index', options: {}, fullPath: '' }
  vi.mocked(getOpenPages).mockReturnValue([page, page])
  expect(press()).toBe(false)

  vi.mocked(getOpenPages).mockReturnValue([page])
  // The press after 2500 ms is too late for the two seconds, so it shows a second toast and starts
  // the wait again. The one 1500 ms later quits.
  for (const pause of [0, 2500]) {
    vi.advanceTimersByTime(pause)
    expect(press()).toBe(true)
  }
  expect([vi.mocked(showToast).mock.calls.length, vi.mocked(quitApp).mock.calls.length]).toEqual([
    2, 0,
  ])
  vi.advanceTimersByTime(1500)
  press()
  expect(quitApp).toHaveBeenCalledTimes(1)
})
