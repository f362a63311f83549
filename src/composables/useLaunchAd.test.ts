// @vitest-environment jsdom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { defineComponent, nextTick, ref } from 'vue'
import { setDeviceProfile } from '@/runtime/device'
import { mountPage, resetRuntime } from '@/runtime/testing'
import type { AdItem } from '@/services/ads/adTypes'
import type { PreparedLaunchAd } from '@/services/ads/launchAd'
import * as opener from '@/services/ads/openAd'
import { setForcedUpdatePending } from '@/services/forcedUpdate'
import { registerPopup, releasePopup } from './popupCoordinator'
import { useLaunchAd } from './useLaunchAd'

/**
 * In milliseconds, while the slot's valid_until is in seconds: 1,000,000 / 1,000 + 60 = 1060.
 */
const NOW = 1_000_000

beforeEach(() => {
  resetRuntime()
  setDeviceProfile({ os: 'android', consent: 'given' })
  vi.useFakeTimers({
    toFake: ['Date', 'setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'],
    now: NOW,
  })
})
afterEach(() => {
  // Single cases set the update flag and register the popup, and either would keep the ad of the
  // next test from showing.
  setForcedUpdatePending(false)
  releasePopup('other')
  vi.useRealTimers()
  resetRuntime()
})

/**
 * Mounts and shows a page with a prepared ad. The countdown is left to the test, which calls
 * imageLoaded itself, and `finish` is a spy that tells when the ad is over.
 */
async function showAd({ seconds = 0, validFor = 60 } = {}) {
  const ad = { decision_id: 'moon', action: { type: 'none' } } as AdItem
  const prepared: PreparedLaunchAd = {
    slot: {
      render_type: 'splash',
      items: [ad],
      ttl_seconds: 60,
      display: { duration_seconds: seconds },
      valid_until: NOW / 1_000 + validFor,
    },
    image_path: 'ad.png',
    deadline: NOW,
  }
  const finish = vi.fn<() => void>()
  let launchAd!: ReturnType<typeof useLaunchAd>
  const page = await mountPage(
    defineComponent(() => {
      launchAd = useLaunchAd(() => prepared, ref(null), finish)
      return () => undefined
    }),
  )
  page.show()
  return { ...launchAd, page, finish }
}
const picture = { width: 390, height: 844 }

// A duration of 0 falls back to 5 seconds, 30 is cut to 10, and a validity of 2.5 seconds limits 8
// to a count that is rounded up to 3.
it.each([
  { seconds: 0, validFor: 60, counts: 5 },
  { seconds: 30, validFor: 60, counts: 10 },
  { seconds: 8, validFor: 2.5, counts: 3 },
])('an ad for $seconds s, valid for $validFor, counts from $counts', async ({ counts, ...ad }) => {
  const { imageLoaded, secondsLeft, finish } = await showAd(ad)
  imageLoaded(picture)
  expect(secondsLeft.value).toBe(counts)
  // The ad ends with its validity and not with the rounded count: in the last row it is still
  // there after 2,300 ms and gone at 2,700 ms.
  vi.advanceTimersByTime(Math.min(counts, ad.validFor) * 1_000 - 200)
  expect(finish).not.toHaveBeenCalled()
  vi.advanceTimersByTime(400)
  expect(finish).toHaveBeenCalledOnce()
})

it.each([
  { what: 'a question about consent', happens: () => registerPopup('other', 1_000) },
  { what: 'an update that comes first', happens: () => setForcedUpdatePending(true) },
  { what: 'no consent', happens: () => setDeviceProfile({ consent: 'refused' }) },
])('with $what there is no ad', async ({ happens }) => {
  // Happens before the page is mounted, so the ad must have finished by the time showAd returns.
  happens()
  const { finish } = await showAd()
  expect(finish).toHaveBeenCalledOnce()
})

it.each<{ what: string; happens(shown: Awaited<ReturnType<typeof showAd>>): void }>([
  { what: 'a more important popup', happens: () => registerPopup('other', 950) },
  { what: 'an update that comes first', happens: () => setForcedUpdatePending(true) },
  { what: 'another page', happens: ({ page }) => page.hide() },
  {
    what: 'a picture that is none',
    happens: ({ imageLoaded }) => imageLoaded({ width: 0, height: 0 }),
  },
  { what: 'a picture that does not come', happens: () => void vi.advanceTimersByTime(800) },
])('the ad gives way to $what', async ({ happens }) => {
  const shown = await showAd()
  expect(shown.finish).not.toHaveBeenCalled()
  happens(shown)
  // Waits for Vue's next flush, so that a reaction running in a watcher is counted too.
  await nextTick()
  expect(shown.finish).toHaveBeenCalledOnce()
})

it('an ad that leads nowhere goes on with the seconds that were left', async () => {
  let answer!: (isOpen: boolean) => void
  const open = vi.spyOn(opener, 'openAd')
  // Keeps the opening pending until the test calls `answer`. Each call of openAd replaces `answer`
  // with the resolver of its own promise.
  open.mockImplementation(() => new Promise((resolve) => (answer = resolve)))
  const { imageLoaded, openDestination, secondsLeft, finish } = await showAd()
  imageLoaded(picture)
  vi.advanceTimersByTime(2_000)

  const first = openDestination()
  void openDestination() // a second tap
  expect(open).toHaveBeenCalledOnce()
  // Longer than the whole countdown, which must stand still while the destination opens: 5 seconds
  // less the 2 that had passed leaves 3.
  vi.advanceTimersByTime(10_000)
  answer(false)
  await first
  expect([secondsLeft.value, finish.mock.calls.length]).toEqual([3, 0])
  vi.advanceTimersByTime(1_000)
  expect(secondsLeft.value).toBe(2)

  const second = openDestination()
  // Resolves the second opening. This one succeeds, so the ad finishes instead of counting on.
  answer(true)
  await second
  expect(finish).toHaveBeenCalledOnce()
})
