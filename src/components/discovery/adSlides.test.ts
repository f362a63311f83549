/*
 * Checks the order, titles and removal of slides, and which one stays current. Each test feeds
 * `useAdSlides` a source it can replace, then reads the computed slides. Failed pictures are
 * reported by hand, as nothing is drawn here.
 */
import { expect, it, vi } from 'vitest'
import { effectScope, nextTick, shallowRef } from 'vue'
import type { AdItem } from '@/services/ads/adTypes'
import type { Promotion } from '@/services/promotionService'
import { useAdSlides } from './adSlides'

const action = {}
const promotion = (id: string) => ({ id, title: id, coverUrl: `${id}.svg` }) as Promotion
const ad = (...pictures: string[]): AdItem => ({
  decision_id: 'd',
  title: 'Song week',
  action,
  asset: { image_url: 'own.svg' },
  banners: pictures.map((image_url) => ({
    id: image_url,
    title: image_url,
    asset: { image_url },
    action,
  })),
})

/**
 * The scope owns the watcher, as there is no component. `source` is shallow, so only replacing its
 * whole value is noticed.
 */
function start(first: { ad?: AdItem; promotions: Promotion[] }) {
  const source = shallowRef(first)
  const adFailed = vi.fn()
  const card = effectScope().run(() => useAdSlides(() => source.value, adFailed))!
  return { source, adFailed, ...card, titles: () => card.slides.value.map(({ title }) => title) }
}

it('shows promotions before an ad’s banners, and never a file name as a title', () => {
  const promotions = [promotion('a'), promotion('b')]
  // With no banners, as in the next line, the ad's own picture and title make a single slide.
  expect(start({ ad: ad('x', 'summer.JPG'), promotions }).titles()).toEqual(['a', 'b', 'x', ''])
  expect(start({ ad: ad(), promotions: [] }).titles()).toEqual(['Song week'])
})

it('keeps the current slide in view when others are added before it, and shows another if it is removed', async () => {
  const { source, index, current } = start({ promotions: [promotion('a'), promotion('b')] })
  index.value = 1
  // "b" moves from index 1 to 2, and the index follows it.
  source.value = { promotions: [promotion('c'), promotion('a'), promotion('b')] }
  await nextTick()
  expect(current.value?.title).toBe('b')
  // "b" is gone, so index 2 is cut to 0, the last valid one. The watcher is synchronous, so no
  // tick is needed.
  source.value = { promotions: [promotion('c')] }
  expect(current.value?.title).toBe('c')
})

it('removes banners whose pictures fail to load, and reports the ad as failed after the last one', () => {
  const { slides, index, current, pictureFailed, adFailed } = start({
    ad: ad('x', 'y'),
    promotions: [promotion('a')],
  })
  const [promoted, x, y] = slides.value
  pictureFailed(promoted!)
  index.value = 1
  pictureFailed(x!)
  // A repeated report must change nothing.
  pictureFailed(x!)
  expect([slides.value.length, current.value?.title, adFailed.mock.calls.length]).toEqual([
    2,
    'a',
    0,
  ])
  // This was the ad's last slide, so `adFailed` is called once, and the promotion remains.
  pictureFailed(y!)
  expect([slides.value.length, adFailed.mock.calls.length]).toEqual([1, 1])
})
