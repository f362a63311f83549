/*
 * Follows analytics events from `track` to the body of the HTTP request, on a fake clock and with
 * a fake top page. The first test goes through `logservClient` and its queue, which needs consent
 * and `setupLogserv`. The others create trackers directly, so they skip the queue and share only
 * what storage keeps.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { setPrivacyConsent } from '@/runtime/consent'
import { type HttpRequest, request } from '@/runtime/http'
import { leaveForeground } from '@/runtime/lifecycle'
import { getTopPage } from '@/runtime/navigation'
import { storage } from '@/runtime/storage'
import { clientLogger } from './clientLogger'
import { logservClient, setupLogserv } from './logserv'
import { createTracker } from './tracking/tracker'

vi.mock('@/runtime/http', () => ({ request: vi.fn<typeof request>() }))
// Only `getTopPage` is replaced; the rest of the navigation module stays real.
vi.mock('@/runtime/navigation', async (load) => ({
  ...(await load<object>()),
  getTopPage: vi.fn<typeof getTopPage>(),
}))

const post = vi.mocked(request)
const events = () => post.mock.calls.map(([call]) => (call as HttpRequest).body as any)

/**
 * `fullPath` carries no parameters, so those expected in `page_url` can only come from `options`.
 */
function openPage(options: Record<string, string>) {
  const route = 'pages/song/detail'
  vi.mocked(getTopPage).mockReturnValue({ id: 1, route, options, fullPath: route })
}

beforeEach(() => {
  vi.useFakeTimers({ now: 1_000_000 })
  storage.clear()
  openPage({})
  post.mockReset().mockResolvedValue({ statusCode: 200, headers: new Headers(), data: {} })
})

// Consent is looked up after 500 ms and then every 3,000 ms, so the last look within the first
// minute is at 57,500 ms. The next, at 60,500 ms, falls within the 3,000 ms that pass after the
// consent.
it('keeps events until the user agrees, and sends them in order with their own time and page', async () => {
  setPrivacyConsent(false)
  setupLogserv()
  const url = '/web?open_token=secret'
  const secrets = { open_token: 'secret', token: 'secret', prompt: 'For Mia', attachments: '[{}]' }
  openPage({ id: '12', from: 'my list', url, ...secrets })
  // Zero must arrive as "0" and not count as missing. The caller's `timestamp` replaces the
  // default in the properties, while `event_time` still comes from the clock.
  logservClient.track('first', { object_id: 0, timestamp: 5 })
  // Waits in the same queue as the events, so "first" goes out without a user and "second" with
  // one.
  logservClient.setUserId(42)
  openPage({})
  logservClient.track('second')
  await vi.advanceTimersByTimeAsync(60_000)
  expect(post).not.toHaveBeenCalled()

  setPrivacyConsent(true)
  await vi.advanceTimersByTimeAsync(3000)
  // The tracker comes from a dynamic import, which the fake clock doesn't control, so this polls
  // until both events are out.
  await vi.waitFor(() => expect(post).toHaveBeenCalledTimes(2))
  logservClient.track('third')
  vi.runAllTimers()

  // The page address is compared as a whole: it must lack the token, prompt and attachments, and
  // the token inside the nested `url` must be masked.
  expect(events()).toMatchObject([
    {
      event: 'first',
      event_type: 'custom',
      event_time: new Date(1_000_000).toISOString(),
      page_url: 'pages/song/detail?id=12&from=my%20list&url=%2Fweb%3Fopen_token%3D%5BREDACTED%5D',
      object_id: '0',
      user_id: '',
      properties: { timestamp: 5 },
    },
    { event: 'second', user_id: '42', page_url: 'pages/song/detail' },
    { event: 'third', user_id: '42' },
  ])
})

// The second tracker finds the campaign and client id of the first, but begins a session of its
// own.
it('remembers the phone and the campaign that brought the user', () => {
  openPage({ utm_source: 'poster', utm_term: '' })
  createTracker().track('one')
  openPage({})
  createTracker().track('two')
  vi.runAllTimers()
  const [one, two] = events()
  expect(one).toMatchObject({ utm_source: 'poster', utm_term: '' })
  expect(two).toMatchObject({ utm_source: 'poster', client_id: one.client_id })
  expect(two.log_session_id).not.toBe(one.log_session_id)
})

it('sends waiting events when the app goes to the background, and only once', () => {
  createTracker().track('last')
  expect(post).not.toHaveBeenCalled()
  leaveForeground()()
  expect(events()).toMatchObject([{ event: 'last' }])
  // Runs the timers that are left, to show that none sends the event again.
  vi.runAllTimers()
  expect(post).toHaveBeenCalledTimes(1)
})

it('logs a refused event, but not a broken connection', async () => {
  const logged = vi.spyOn(clientLogger, 'error').mockReturnValue()
  const tracker = createTracker()
  post.mockRejectedValue(new Error('request:fail timeout'))
  tracker.track('lost')
  // The rejection must be dealt with before the mock changes its answer, or "lost" could meet the
  // second reply.
  await vi.runAllTimersAsync()
  post.mockResolvedValue({ statusCode: 500, headers: new Headers(), data: { msg: 'full' } })
  tracker.track('refused')
  await vi.waitFor(() => expect(logged).toHaveBeenCalledTimes(1))
  expect(logged.mock.calls[0]![1]).toMatchObject({ message: 'HTTP 500: full' })
})
