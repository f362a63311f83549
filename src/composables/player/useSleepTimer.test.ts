/*
 * Checks the sleep timer on its own, with a mock in place of the player's pause function and a
 * fake clock. The tests share one timer, so each binds the mock anew and cancels the timer
 * afterwards. They follow it through its phases, from running over finishing to completed or off,
 * and also cover its label, its saved settings and the phone's own timer.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import type { MediaNotificationPlugin } from '@/native/qovaMediaNotification'
import { replacePlugin } from '@/native'
import { storage } from '@/runtime/storage'
import { bindSleepTimerPlayer, sleepTimer, useSleepTimer } from './useSleepTimer'

const PREFERENCES = 'qova_sleep_timer_preferences_v1'

const timer = useSleepTimer()
const stop = vi.fn<() => void>()
const phase = () => timer.state.value.phase
let playing = true

beforeEach(() => {
  vi.useFakeTimers()
  // A fixed start time makes the deadline that is sent to the phone predictable.
  vi.setSystemTime(1_000_000)
  stop.mockReset()
  playing = true
  bindSleepTimerPlayer(() => playing, stop)
})

afterEach(() => {
  // Cancelled while the fake clock is still in place, so that no phase or timer carries over into
  // the next test.
  sleepTimer.cancel()
  vi.useRealTimers()
})

it('stops the music when the time is up', () => {
  timer.start(1, false)
  vi.advanceTimersByTime(59_000)
  expect([timer.label.value, phase()]).toEqual(['00:01', 'running'])
  vi.advanceTimersByTime(1000)
  // The count of 0 shows that the timer also ends its own ticking.
  expect([stop.mock.calls.length, phase(), vi.getTimerCount()]).toEqual([1, 'completed', 0])
})

describe('when the last song may finish', () => {
  beforeEach(() => {
    timer.start(1, true)
    // The bound player reports that it is playing, so the timer doesn't stop it at the deadline
    // but goes into the phase `finishing`.
    vi.advanceTimersByTime(60_000)
  })

  it.each([
    { when: 'the song ends', act: () => sleepTimer.ended(), leaves: 'completed' },
    {
      when: 'the user switches that option off',
      act: () => timer.setFinishTrack(false),
      leaves: 'completed',
    },
    {
      when: 'the user plays another song',
      // The old song is stopped here too, but the timer ends up off instead of completed, so it
      // doesn't block the song that the user has chosen.
      act: () => sleepTimer.beforeManualPlay(),
      leaves: 'off',
    },
  ])('stops when $when', ({ act, leaves }) => {
    expect([phase(), stop.mock.calls.length]).toEqual(['finishing', 0])
    act()
    expect([phase(), stop.mock.calls.length]).toEqual([leaves, 1])
  })
})

it('starts no song by itself after the time is up, until the user plays one', () => {
  timer.start(1, false)
  vi.advanceTimersByTime(60_000)
  // The player asks `blocked` before a start that the user didn't request, and `ended` before it
  // moves on to another song.
  expect([sleepTimer.blocked(), sleepTimer.ended()]).toEqual([true, true])
  sleepTimer.beforeManualPlay()
  expect([sleepTimer.blocked(), phase()]).toEqual([false, 'off'])
})

it.each([
  [3661, '01:01:01'],
  [59.001, '01:00'],
])('shows %s s as %s', (seconds, text) => {
  timer.start(100)
  // The timer runs for 100 minutes, or 6,000,000 ms. For 3661 seconds the clock moves on by
  // 2,339,000 ms, which leaves 1 hour, 1 minute and 1 second.
  vi.advanceTimersByTime(6_000_000 - Math.ceil(seconds) * 1000)
  expect(timer.label.value).toBe(text)
})

it('accepts only whole minutes, up to 1439', () => {
  // 1439 comes last, as an accepted start also saves its minutes, which the check below reads.
  expect([0, 1440, 2.5, 1439].map((minutes) => timer.start(minutes))).toEqual([
    false,
    false,
    false,
    true,
  ])
  expect(storage.get(PREFERENCES)).toMatchObject({ minutes: 1439 })
})

it.each([
  { stored: { minutes: 45, finishTrack: true }, known: { minutes: 45, finishTrack: true } },
  { stored: { minutes: '45', finishTrack: true }, known: { minutes: 30, finishTrack: false } },
])('starts with the settings $known if $stored was saved', async ({ stored, known }) => {
  vi.resetModules()
  const { storage } = await import('@/runtime/storage')
  // Saved before the timer's module is loaded, so that the new copy finds the settings when it
  // starts.
  storage.set(PREFERENCES, stored)
  const { useSleepTimer } = await import('./useSleepTimer')
  expect(useSleepTimer().state.value).toMatchObject({ phase: 'off', ...known })
})

it("ends when the phone's own timer does, but ignores that of an earlier start", () => {
  // Does nothing until the timer registers its listener with the plugin, which then takes this
  // place.
  let ring = (_json: string) => {}
  const setQovaSleepTimerByJs = vi.fn<MediaNotificationPlugin['setQovaSleepTimerByJs']>()
  const restore = replacePlugin('qovaMediaNotification', {
    setQovaSleepTimerByJs,
    onQovaSleepTimerEventByJs: (listener: typeof ring) => void (ring = listener),
  } as unknown as MediaNotificationPlugin)
  timer.start(10)
  // Each start sends its own token. The phone returns it with its event, which lets the timer tell
  // a late event of the first start from one of the second.
  const { token: first } = setQovaSleepTimerByJs.mock.lastCall![0]
  timer.start(20)
  const { token, deadlineMs } = setQovaSleepTimerByJs.mock.lastCall![0]
  expect(deadlineMs).toBe(1_000_000 + 20 * 60_000)
  ring(JSON.stringify({ token: first, event: 'finished' }))
  expect(phase()).toBe('running')
  // The fake clock hasn't moved, so only the phone's event can have ended the timer.
  ring(JSON.stringify({ token, event: 'finished' }))
  expect([phase(), stop.mock.calls.length]).toEqual(['completed', 1])
  // A deadline of 0 is the last thing the phone is sent once the timer has ended.
  expect(setQovaSleepTimerByJs).toHaveBeenLastCalledWith(expect.objectContaining({ deadlineMs: 0 }))
  restore()
})
