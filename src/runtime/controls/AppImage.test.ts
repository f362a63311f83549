// @vitest-environment jsdom
import { h, nextTick } from 'vue'
import { expect, it } from 'vitest'
import { setDeviceProfile } from '../device'
import { mountPage, resetRuntime } from '../testing'
import AppImage from './AppImage.vue'

it('loads a broken picture again when the phone is connected again', async () => {
  resetRuntime()
  await mountPage(() => h(AppImage, { src: 'https://media.qova.example/banner.svg' }))
  const picture = () => document.querySelector('img')!
  // Kept for the comparison below: a reload has to put a new element in place, not reuse the
  // failed one.
  const broken = picture()
  setDeviceProfile({ network: 'none' })
  broken.dispatchEvent(new Event('error'))
  await nextTick()
  setDeviceProfile({ network: 'wifi' })
  await nextTick()
  expect(picture()).not.toBe(broken)
  // The events are sent by hand, as the test loads no real picture. This one ends the second
  // attempt.
  picture().dispatchEvent(new Event('load'))
  await nextTick()
  expect(picture().classList).not.toContain('broken')
})
