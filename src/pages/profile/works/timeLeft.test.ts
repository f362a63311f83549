/*
 * Checks the wording and rounding of the time left, with the clock fixed.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { timeLeftText } from './timeLeft'

afterEach(() => void vi.useRealTimers())

it.each([
  [{ remainingSeconds: 90_000 }, 'Permanently deleted after 2 days'],
  [{ remainingSeconds: 86_400 }, 'Permanently deleted after 1 days'],
  [{ remainingSeconds: 86_399 }, 'Permanently deleted after 24 hours'],
  [{ remainingSeconds: 30 }, 'Permanently deleted after 1 hours'],
  // the server's times are in UTC+8
  [{ deleteExpireAt: '2026-03-05 10:00:00' }, 'Permanently deleted after 2 hours'],
  [{ deleteExpireAt: '2026-03-01 10:00:00' }, 'The recovery period has ended'],
  [{ deleteExpireAt: 'soon' }, 'The recovery period has ended'],
  [{}, 'Permanently deleted after 7 days'],
])('a deleted song with %j shows: %s', (song, text) => {
  // Midnight UTC is 08:00 in UTC+8, so 10:00 on the server is two hours away. Date.UTC counts
  // months from 0, so 2 is March.
  vi.useFakeTimers({ now: Date.UTC(2026, 2, 5) })
  expect(timeLeftText(song)).toBe(text)
})
