/*
 * Runs the conversion reports from the public functions down to the stored queue, with only the
 * posting to the server replaced. Each test starts with empty storage, a given consent and a fixed
 * date, then looks at the posted bodies, the queue and the marks for sent events. Launches are
 * simulated by calling the launch function again, with the clock moved between calls. The last two
 * tests check the queue limit and the removal of WeChat ids directly, without sending.
 */
import { afterEach, beforeEach, describe, expect, it, type MockInstance, vi } from 'vitest'
import { setDeviceProfile } from '@/runtime/device'
import { storage } from '@/runtime/storage'
import { resetRuntime } from '@/runtime/testing'
import { apiClient } from '../base/apiClient'
import { sendAttributionEvent, trackLaunchConversions, trackPurchaseConversion } from '.'
import { withoutWechat } from './attributionEvent'
import { addPending, isSent, readPending } from './eventStore'

let post: MockInstance<typeof apiClient.post>
const sent = () => post.mock.calls.map(([, body]) => body?.event_name)

beforeEach(() => {
  // Only the date is faked. Real timers keep running, which `vi.waitFor` needs for its repeated
  // checks.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-03-01T12:00:00') })
  vi.spyOn(console, 'info').mockReturnValue()
  vi.spyOn(console, 'warn').mockReturnValue()
  resetRuntime()
  setDeviceProfile({ os: 'android', consent: 'given' })
  post = vi.spyOn(apiClient, 'post').mockResolvedValue({ status: 20000, data: undefined })
})
afterEach(() => void vi.useRealTimers())

describe('a launch of the app', () => {
  it('reports the first start before anything else, and repeats that until it is sent', async () => {
    // The first launch fails to send and queues the event. The second fails to resend it and stops
    // there, as the event is still pending, so the queue holds it once.
    post.mockRejectedValue(new Error('offline'))
    await trackLaunchConversions()
    await trackLaunchConversions()
    expect(readPending().map(({ event_name }) => event_name)).toEqual(['activate'])
    post.mockClear().mockResolvedValue({ status: 20000, data: undefined })

    vi.setSystemTime(new Date('2026-03-04T09:00:00'))
    await trackLaunchConversions()
    await trackLaunchConversions()
    // From 1 to 4 March is 3 days. The queued event goes out first, and only once it is marked as
    // sent does the same launch go on to the retention report. The next launch finds both sent.
    expect(sent()).toEqual(['activate', 'd3_retention'])
    expect(readPending()).toEqual([])
  })

  it('reports nothing two days after the first start', async () => {
    await trackLaunchConversions()
    // The difference is 2 days, which is not among the reported 1, 3 and 7.
    vi.setSystemTime(new Date('2026-03-03T09:00:00'))
    await trackLaunchConversions()
    expect(sent()).toEqual(['activate'])
  })
})

it('nothing is sent, or kept for later, before the user agrees', async () => {
  setDeviceProfile({ consent: 'refused' })
  storage.remove('qova_app_privacy_agreed')
  await sendAttributionEvent('login', { eventId: 'login:1' })
  expect(post).not.toHaveBeenCalled()
  expect(readPending()).toEqual([])
})

it.each([
  [19.999, 20],
  ['8.575', 8.58],
  ['', undefined],
])('a purchase counts once, in whole cents: %j', async (revenue, sentRevenue) => {
  trackPurchaseConversion({ tradeNo: ' T1 ', revenue })
  // `trackPurchaseConversion` returns no promise, so the test waits for the mark that is set after
  // a successful post.
  await vi.waitFor(() => expect(isSent('purchase:T1')).toBe(true))
  // The number now comes as `orderId` and without spaces, yet gives the same event id,
  // `purchase:T1`. The skip is reported before anything is awaited, so it can be checked at once.
  trackPurchaseConversion({ orderId: 'T1', revenue })
  expect(console.info).toHaveBeenLastCalledWith(
    '[AdAttribution] ad_attribution_event_skipped',
    expect.objectContaining({ reason: 'local_sent' }),
  )
  expect(post.mock.calls.map(([, body]) => body)).toEqual([
    expect.objectContaining({ order_id: 'T1', revenue: sentRevenue, currency: 'CNY' }),
  ])
})

it('the queue keeps the newest 50 events, each only once', () => {
  const event = (id: number) => ({ event_id: `e${id}`, event_name: 'login' }) as never
  // The 51st event pushes out e1, which leaves e2 to e51. Adding e2 again moves it to the end, so
  // e3 becomes the oldest.
  for (let id = 1; id <= 51; id++) addPending(event(id))
  addPending(event(2))
  const ids = readPending().map(({ event_id }) => event_id)
  expect(ids).toHaveLength(50)
  expect([ids[0], ids.at(-1)]).toEqual(['e3', 'e2'])
})

it('removes WeChat ids from events, at any depth', () => {
  const event = { wechat_openid: 1, properties: { list: [{ WeChat_id: 2, kept: 3 }] } }
  expect(withoutWechat(event)).toEqual({ properties: { list: [{ kept: 3 }] } })
})
