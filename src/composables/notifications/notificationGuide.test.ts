/*
 * Runs the guide's controller against a fake phone, a plain object with the clock, the time of the
 * last guide and whether the guide comes first among the popups. The tests change this object and
 * call the controller as a page would, then read `isVisible`, which the controller sets through
 * `change`.
 */
import { expect, it, vi } from 'vitest'
import {
  createNotificationGuideController,
  type NotificationGuideController,
  type NotificationStatus,
  notificationGuideIntervalMs as interval,
} from './notificationGuide'

function setUp({ status = 'denied' as NotificationStatus, lastShown = undefined as unknown } = {}) {
  const phone = { isFirst: true, isVisible: false, lastShown, now: 10 * interval }
  const enable = vi.fn(async () => {})
  const guide: NotificationGuideController = createNotificationGuideController({
    now: () => phone.now,
    readLastShown: () => phone.lastShown,
    recordShown: (time) => (phone.lastShown = time),
    query: async () => status,
    enable,
    canPresent: () => phone.isFirst,
    acquire: () => {},
    // Answers at once, while the controller is still withdrawing. If it still wanted its place
    // then, the guide would open again.
    release: () => guide.queueChanged(),
    change: (isVisible) => (phone.isVisible = isVisible),
    track: () => {},
    failure: () => {},
  })
  return { phone, guide, enable }
}

// The clock stands at ten intervals, so `9 * interval` is exactly one interval ago and just
// enough, while one more millisecond is too recent. The text `spoiled` becomes NaN, which counts
// as an invalid time and not as never shown.
it.each([
  { status: 'denied', lastShown: undefined, asks: true },
  { status: 'not determined', lastShown: 9 * interval, asks: true },
  { status: 'denied', lastShown: 9 * interval + 1, asks: false },
  { status: 'denied', lastShown: 'spoiled', asks: false },
  { status: 'authorized', lastShown: undefined, asks: false },
  { status: 'unknown', lastShown: undefined, asks: false },
] as const)('with $status, last shown at $lastShown, asks: $asks', async ({ asks, ...facts }) => {
  const { phone, guide } = setUp(facts)
  await guide.enter()
  expect(phone.isVisible).toBe(asks)
})

it('waits for more important popups, and does not return once it was seen', async () => {
  const { phone, guide } = setUp()
  phone.isFirst = false
  await guide.enter()
  expect(phone.isVisible).toBe(false)
  // Until `shown` is called, losing the first place only hides the guide, and it returns with the
  // next change of the queue. After that call, the same loss gives up its place for good.
  for (const isFirst of [true, false, true]) {
    phone.isFirst = isFirst
    guide.queueChanged()
    expect(phone.isVisible).toBe(isFirst)
  }
  guide.shown()
  phone.isFirst = false
  guide.queueChanged()
  phone.isFirst = true
  guide.queueChanged()
  expect(phone.isVisible).toBe(false)
})

it('closes when the user dismisses it', async () => {
  const { phone, guide } = setUp()
  await guide.enter()
  guide.shown()
  guide.dismiss()
  expect(phone.isVisible).toBe(false)
})

it('opens the settings once, and is not shown when the user comes back', async () => {
  const { phone, guide, enable } = setUp()
  await guide.enter()
  guide.shown()
  // The first call hides the guide before it waits for anything, so the second finds nothing to
  // confirm.
  await Promise.all([guide.confirm(), guide.confirm()])
  expect(enable).toHaveBeenCalledOnce()
  // The phone still reports `denied` here. What keeps the guide away is the time that `shown`
  // recorded.
  await guide.enter()
  expect(phone.isVisible).toBe(false)
})
