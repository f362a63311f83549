/*
 * Checks when a shared resource asks the server, which answers it accepts and what it shows after
 * a failure. Unless a case prepares other results, each request stays open until the case calls
 * its resolver in `answers`, so an event can be placed between a request and its answer. Time is
 * faked, so a value ages only when a case moves the clock.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { type EffectScope, effectScope } from 'vue'
import { setLocalePreference } from '@/locales/translate'
import { setDeviceProfile } from '@/runtime/device'
import { leaveForeground } from '@/runtime/lifecycle/app'
import { writeAuthToken } from './authToken'
import { sharedResource } from './sharedResource'

const load = vi.fn<() => Promise<string>>()
const answers: ((answer: string) => void)[] = []
let scope: EffectScope
/**
 * The resource sets up its watchers inside this scope, so that stopping the scope after a case
 * also ends its locale watcher.
 */
const create = () =>
  scope.run(() =>
    sharedResource({ load, initial: 'nothing', freshFor: 1_000, dropOn: ['user', 'locale'] }),
  )!

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(console, 'warn').mockReturnValue()
  scope = effectScope()
  answers.length = 0
  load.mockReset().mockImplementation(() => new Promise((resolve) => answers.push(resolve)))
  // Sets language and user back before a resource exists, as the cases below change both.
  setLocalePreference('en')
  writeAuthToken('somebody')
})
afterEach(() => {
  scope.stop()
  vi.useRealTimers()
})

it('loads once for simultaneous callers, and again if it is outdated or a refresh is forced', async () => {
  load.mockReset().mockResolvedValue('news')
  const { value, refresh } = create()
  // The second call is forced, yet it joins the running request, so both together load once.
  await Promise.all([refresh(), refresh(true)])
  await refresh()
  expect([value.value, load.mock.calls.length]).toEqual(['news', 1])
  await refresh(true)
  // Exactly `freshFor` counts as outdated already: this is the third load, after the shared and
  // the forced one.
  vi.advanceTimersByTime(1_000)
  await refresh()
  expect(load).toHaveBeenCalledTimes(3)
})

// `asked` counts the requests. A new user clears the value and waits for the next refresh; a new
// language keeps it and asks again at once, which is why `isLoading` is true only there.
it.each([
  { event: 'a new user', happens: () => writeAuthToken('other'), shows: 'nothing', asked: 1 },
  { event: 'a new language', happens: () => setLocalePreference('ja'), shows: 'old', asked: 2 },
])('shows $shows after $event, and ignores late answers', async ({ happens, shows, asked }) => {
  const { value, isLoading, refresh } = create()
  value.value = 'old'
  // Forced, because writing the value counts as loading it and makes it fresh.
  const late = refresh(true)
  happens()
  expect(isLoading.value).toBe(asked > 1)
  answers[0]!('late')
  await late
  expect([value.value, load.mock.calls.length]).toEqual([shows, asked])
})

it('ignores the answer to a request if a value was written meanwhile', async () => {
  const { value, refresh } = create()
  const late = refresh()
  value.value = 'written'
  answers[0]!('late')
  await late
  expect(value.value).toBe('written')
})

it.each([
  { event: 'the app is shown again', happens: () => leaveForeground()() },
  {
    event: 'the network returns',
    happens() {
      setDeviceProfile({ network: 'none' })
      setDeviceProfile({ network: 'wifi' })
    },
  },
])('keeps its value after a failure, and tries again when $event', async ({ happens }) => {
  const { value, error, refresh } = create()
  value.value = 'old'
  load.mockRejectedValueOnce(new Error('503')).mockResolvedValue('news')
  await refresh(true)
  expect([value.value, error.value]).toEqual(['old', new Error('503')])
  happens()
  await vi.waitFor(() => expect(value.value).toBe('news'))
  // The success has cleared the error, so the same event causes no third request.
  happens()
  expect([error.value, load.mock.calls.length]).toEqual([undefined, 2])
})
