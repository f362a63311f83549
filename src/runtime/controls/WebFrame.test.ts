// @vitest-environment jsdom
import { afterEach, expect, it, vi } from 'vitest'
import { h } from 'vue'
import { mountPage, resetRuntime } from '../testing'
import WebFrame from './WebFrame.vue'

afterEach(resetRuntime)

it.each([
  { answer: () => Promise.resolve(new Response()), outcome: 'loaded' },
  { answer: () => Promise.reject(new TypeError('Failed to fetch')), outcome: 'error' },
])('tells whether another site has loaded: $outcome', async ({ answer, outcome }) => {
  // Both cases send the same `load` event below; only the answer to this request differs, so the
  // outcome has to come from it.
  vi.stubGlobal('fetch', vi.fn<typeof fetch>(answer))
  const told: string[] = []
  const { element } = await mountPage(() =>
    h(WebFrame, {
      src: 'https://partner.example/offer',
      onLoaded: () => told.push('loaded'),
      onError: () => told.push('error'),
    }),
  )
  const frame = element.querySelector('iframe')!
  Object.defineProperty(frame, 'contentWindow', { value: null }) // other sites can't be read
  frame.dispatchEvent(new Event('load')) // the browser's own error page loads as well
  // The answer arrives asynchronously, hence the wait. Comparing the whole list also rejects a
  // wrong event told before the right one.
  await vi.waitFor(() => expect(told).toEqual([outcome]))
})
