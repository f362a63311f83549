// @vitest-environment jsdom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { defineComponent, h, nextTick, ref } from 'vue'
import { mountPage, resetRuntime } from '@/runtime/testing'
import { logservClient } from '@/services/logserv'
import type { AdItem } from '@/services/ads/adTypes'
import { registerPopup, releasePopup } from '../popupCoordinator'
import { useAdImpression } from './useAdImpression'

/**
 * Reports to the latest observer which share of the ad is visible, from 0 to 1; it is set once an
 * observer has been created.
 */
let look: (ratio: number) => void

beforeEach(() => {
  resetRuntime()
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] })
  vi.stubGlobal(
    'IntersectionObserver',
    class {
      constructor(tell: (entries: { intersectionRatio: number }[]) => void) {
        look = (intersectionRatio) => tell([{ intersectionRatio }])
      }
      observe() {}
      disconnect() {}
    },
  )
})
afterEach(() => {
  releasePopup('other')
  vi.useRealTimers()
  vi.unstubAllGlobals()
  resetRuntime()
})

async function showAd() {
  const track = vi.spyOn(logservClient, 'track')
  const ad = { decision_id: 'a' } as AdItem
  let click = () => {}
  const Ad = defineComponent(() => {
    const element = ref<HTMLElement | null>(null)
    const { confirmClick } = useAdImpression(
      () => ad,
      () => true,
      element,
    )
    click = () => confirmClick()
    return () => h('div', { ref: element })
  })
  const page = await mountPage(Ad)
  page.show()
  const settle = async () => {
    // Showing the page takes several ticks to have an effect: a watcher runs after the update, and
    // `observe` then waits for another tick before it starts to observe.
    for (let turn = 0; turn < 4; turn++) await nextTick()
  }
  await settle()
  return { page, settle, click: () => click(), count: () => track.mock.calls.length }
}

it('an ad counts once, after at least half of it was visible for a second', async () => {
  const { count, click } = await showAd()
  // Half is just enough to start the second, but the drop to 0.4 after 900 ms cancels it, so the
  // next 1,000 ms count nothing.
  look(0.5)
  vi.advanceTimersByTime(900)
  look(0.4)
  vi.advanceTimersByTime(1_000)
  expect(count()).toBe(0)
  look(1)
  vi.advanceTimersByTime(1_000)
  // Leaving and coming back starts a new wait, but neither its end nor the click counts again,
  // because the ad's `decision_id` has been noted.
  look(0)
  look(1)
  vi.advanceTimersByTime(1_000)
  click()
  expect(count()).toBe(1)
})

it('an ad under another popup, or on a hidden page, does not count', async () => {
  const { page, settle, count, click } = await showAd()
  // A click normally counts an ad that wasn't counted yet, so it shows here whether the ad is
  // countable at all: first under a popup, then on a hidden page.
  registerPopup('other', 1)
  await settle()
  click()
  releasePopup('other')
  page.hide()
  await settle()
  click()
  expect(count()).toBe(0)
  page.show()
  await settle()
  // This counts without any call of `look`, since a click doesn't require that the ad was in view
  // for a second.
  click()
  expect(count()).toBe(1)
})

it('an ad that a sheet covers counts once the sheet has gone', async () => {
  const { count } = await showAd()
  const sheets = document.body.appendChild(document.createElement('div'))
  sheets.id = 'stage-overlays'
  const sheet = sheets.appendChild(document.createElement('div'))
  sheet.getClientRects = () => [{}] as unknown as DOMRectList // jsdom has no layout
  look(1)
  // The ad has been in view long enough, but each check finds the sheet and waits another second.
  // The checks fall at 1, 2 and 3 seconds, so the one at 4 seconds is the first without the sheet.
  vi.advanceTimersByTime(3_000)
  expect(count()).toBe(0)
  sheets.remove()
  vi.advanceTimersByTime(1_000)
  expect(count()).toBe(1)
})
