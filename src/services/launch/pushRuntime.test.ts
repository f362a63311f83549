/*
 * Feeds hand-made push messages to the real handler and checks which navigation or report call
 * follows. The handler is registered once for the whole run and its callback is caught in
 * `receive`, so each test plays the push service by calling that. The spies in `heard` stand in
 * for navigation, page lookup, the unread count and the console. The last test leaves the handler
 * out and calls the report function directly on a fake clock.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import * as definition from '@/runtime/definition'
import { RuntimeError } from '@/runtime/error'
import * as navigation from '@/runtime/navigation'
import * as push from '@/runtime/push'
import * as badge from '../notificationBadge'
import { registerPushHandler, reportPushJobClick } from './pushRuntime'

let receive: Parameters<typeof push.onPushMessage>[0]
vi.spyOn(push, 'onPushMessage').mockImplementation((handler) => {
  receive = handler
  return () => {}
})
// Has to come after the spy above, as registering calls `onPushMessage` at once. Calling it again
// in a test would do nothing, because the module remembers that it is registered.
registerPushHandler() // once per start of the app

const spies = () => ({
  navigateTo: vi.spyOn(navigation, 'navigateTo').mockResolvedValue({} as never),
  reLaunch: vi.spyOn(navigation, 'reLaunch').mockResolvedValue(),
  switchTab: vi.spyOn(navigation, 'switchTab').mockResolvedValue(),
  report: vi.spyOn(badge.notificationBadgeApi, 'reportPushClick').mockResolvedValue({} as never),
  refresh: vi.spyOn(badge, 'syncUnreadCount').mockResolvedValue(),
  warn: vi.spyOn(console, 'warn').mockReturnValue(),
  page: vi.spyOn(definition, 'getPageDefinition').mockImplementation((route) => ({
    route,
    component: vi.fn(),
    isInner: route === 'pages/campaign/web',
  })),
})
let heard: ReturnType<typeof spies>
beforeEach(() => void (heard = spies()))

const centre = '/pages/profile/notifications'

describe('a tapped notification', () => {
  // "offers" isn't a known category, so it is dropped and the plain list opens. In the row with
  // `#top`, the message's category replaces the one in the address, while `x=1` and the fragment
  // stay. The campaign page is an inner page according to the spy, so the list opens instead of
  // it.
  it.each([
    { route: '/pages/song/detail?id=7', opens: '/pages/song/detail?id=7' },
    { notification_category: 'likes', opens: `${centre}?category=likes` },
    { notification_category: 'offers', opens: centre },
    {
      route: `${centre}?category=system&x=1#top`,
      notification_category: 'likes',
      opens: `${centre}?x=1&category=likes#top`,
    },
    { route: `${centre}?profileTab=notices`, opens: `${centre}?profileTab=notices` },
    { route: 'pages/profile/notification-detail?id=3', opens: centre },
    { route: '/pages/campaign/web?url=https%3A%2F%2Felsewhere.example', opens: centre },
  ])('opens its page: $route $notification_category', ({ opens, ...fields }) => {
    // The fields arrive as JSON text and one level down, under `data`, so this also covers the
    // unpacking of the payload.
    receive({ type: 'click', payload: JSON.stringify({ data: fields }) })
    // Nothing is awaited before this, so the navigation must start in the same turn as the tap.
    expect(heard.navigateTo).toHaveBeenCalledExactlyOnceWith(opens)
    expect(heard.reLaunch).not.toHaveBeenCalled()
  })

  it.each([
    { why: 'the page can not be opened', cancelled: false, restarts: 1, switches: 0 },
    { why: 'it is a tab', cancelled: false, isTab: true, restarts: 0, switches: 1 },
    { why: 'an update is required', cancelled: true, restarts: 0, switches: 0 },
  ])('closes the open pages only if nothing else works: $why', async (row) => {
    const { cancelled, isTab = false, restarts, switches } = row
    vi.spyOn(definition, 'isTabRoute').mockReturnValue(isTab)
    // Both kinds of failure reject alike. Only `cancelled` tells the handler to leave the open
    // pages as they are.
    heard.navigateTo.mockRejectedValue(new RuntimeError('navigateTo:fail', { cancelled }))
    receive({ type: 'click', payload: { route: '/pages/song/detail?id=7' } })
    // A real timer of zero length lets the rejection and the fallback in the handler's `catch` run
    // before the calls are counted.
    await new Promise((resolve) => setTimeout(resolve))
    expect(heard.reLaunch).toHaveBeenCalledTimes(restarts)
    expect(heard.switchTab).toHaveBeenCalledTimes(switches)
  })
})

// The second call comes before the first rejection is handled, so job 5 still counts as reported
// and is skipped. The failure then forgets the id and tries again after 1,000 ms, which gives two
// calls. That attempt fails too, but is only logged, so the count is still two after 10,000 ms.
it('a push job is reported once, and a second time only after a failure', async () => {
  vi.useFakeTimers()
  heard.report.mockRejectedValue(new Error('offline'))
  reportPushJobClick({ push_job_id: 5 })
  reportPushJobClick({ route: '/pages/song/detail?push_job_id=5' }, { silent: true })
  expect(heard.report).toHaveBeenCalledOnce()
  await vi.advanceTimersByTimeAsync(10_000)
  expect(heard.report).toHaveBeenCalledTimes(2)
  vi.useRealTimers()
})
