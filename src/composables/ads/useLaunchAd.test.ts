// @vitest-environment jsdom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { defineComponent, nextTick, ref } from 'vue'
import { setDeviceProfile } from '@/runtime/device'
import { mountPage, resetRuntime } from '@/runtime/testing'
import type { AdItem } from '@/services/ads/adTypes'
import type { PreparedLaunchAd } from '@/services/ads/launchAd'
import * as opener from '@/services/ads/openAd'
import { setForcedUpdatePending } from '@/services/forcedUpdate'
import { registerPopup, releasePopup } from '../popupCoordinator'
import { useLaunchAd } from './useLaunchAd'

const NOW = 1_000_000

beforeEach(() => {
  resetRuntime()
  // The state in which an ad may appear; the tests below each take away one condition.
  setDeviceProfile({ os: 'android', consent: 'given' })
  vi.useFakeTimers({
    toFake: ['Date', 'setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'],
    now: NOW,
  })
})
afterEach(() => {
  // A test may leave the forced update or the popup in place, and either would keep the ad of the
  // next test from showing.
  setForcedUpdatePending(false)
  releasePopup('other')
  vi.useRealTimers()
  resetRuntime()
})

/**
 * `seconds` is the display time that the server asks for, and `validFor` tells for how many
 * seconds from now the ad may be shown.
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
      // The composable has to run in a component's setup, so its result is handed out through a
      // variable that is set by the time the page is mounted.
      launchAd = useLaunchAd(() => prepared, ref(null), finish)
      return () => undefined
    }),
  )
  page.show()
  return { ...launchAd, page, finish }
}
const picture = { width: 390, height: 844 }

// With 0 seconds the ad gets the default of 5, and 30 are cut to 10. In the last row the validity
// of 2.5 seconds is shorter than the 8 asked for, and the number on screen is rounded up to 3.
it.each([
  { seconds: 0, validFor: 60, counts: 5 },
  { seconds: 30, validFor: 60, counts: 10 },
  { seconds: 8, validFor: 2.5, counts: 3 },
])('a $seconds s ad valid for $validFor s counts down from $counts', async ({ counts, ...ad }) => {
  const { imageLoaded, secondsLeft, finish } = await showAd(ad)
  imageLoaded(picture)
  expect(secondsLeft.value).toBe(counts)
  // The ad ends at the exact time, not at the rounded one: for the last row this checks at 2.3
  // seconds that it is still open, and at 2.7 that it has closed.
  vi.advanceTimersByTime(Math.min(counts, ad.validFor) * 1_000 - 200)
  expect(finish).not.toHaveBeenCalled()
  vi.advanceTimersByTime(400)
  expect(finish).toHaveBeenCalledOnce()
})

it.each([
  { what: 'an open consent dialog', happens: () => registerPopup('other', 1_000) },
  { what: 'a forced update', happens: () => setForcedUpdatePending(true) },
  { what: 'no privacy consent', happens: () => setDeviceProfile({ consent: 'refused' }) },
])('shows no ad with $what', async ({ happens }) => {
  // The obstacle is there before the ad is mounted, so the ad must finish without waiting for its
  // image; the next group of cases starts with an ad that is already open.
  happens()
  const { finish } = await showAd()
  expect(finish).toHaveBeenCalledOnce()
})

it.each<{ what: string; happens(shown: Awaited<ReturnType<typeof showAd>>): void }>([
  { what: 'a more important popup', happens: () => registerPopup('other', 950) },
  { what: 'a forced update', happens: () => setForcedUpdatePending(true) },
  { what: 'a change of page', happens: ({ page }) => page.hide() },
  {
    what: 'an empty image',
    happens: ({ imageLoaded }) => imageLoaded({ width: 0, height: 0 }),
  },
  { what: 'an image that does not load', happens: () => void vi.advanceTimersByTime(800) },
])('closes the ad because of $what', async ({ happens }) => {
  const shown = await showAd()
  expect(shown.finish).not.toHaveBeenCalled()
  happens(shown)
  // Gives watchers a tick to react to the change.
  await nextTick()
  expect(shown.finish).toHaveBeenCalledOnce()
})

it('continues the countdown where it stopped if the page of the ad does not open', async () => {
  let answer!: (isOpen: boolean) => void
  const open = vi.spyOn(opener, 'openAd')
  // The test answers by hand, so it decides how long the opening takes. Each call of `openAd`
  // replaces `answer` with its own.
  open.mockImplementation(() => new Promise((resolve) => (answer = resolve)))
  const { imageLoaded, openDestination, secondsLeft, finish } = await showAd()
  imageLoaded(picture)
  vi.advanceTimersByTime(2_000)

  const first = openDestination()
  void openDestination() // a second tap
  expect(open).toHaveBeenCalledOnce()
  // Ten seconds are longer than the whole countdown of 5, so the ad would have finished by now if
  // the time went on while its page opens.
  vi.advanceTimersByTime(10_000)
  answer(false)
  await first
  // Two of the 5 seconds had passed before the tap, so 3 are left.
  expect([secondsLeft.value, finish.mock.calls.length]).toEqual([3, 0])
  vi.advanceTimersByTime(1_000)
  expect(secondsLeft.value).toBe(2)

  const second = openDestination()
  // This answers the second opening, as the earlier refusal must have made the ad ready for
  // another tap. Only a page that did open finishes the ad.
  answer(true)
  await second
  expect(finish).toHaveBeenCalledOnce()
})
