// @vitest-environment jsdom
import { createApp, h } from 'vue'
import { expect, it, vi } from 'vitest'
import { RuntimeError } from '@/runtime/error'
import { setupClientLogging } from './clientLogger'

it.each([
  { reason: 'navigateTo:fail cancelled', isError: false },
  { reason: 'navigateTo:fail page "pages/song/detail" not loaded', isError: true },
])('a tap that fails with "$reason" is reported as an error: $isError', async (row) => {
  const report = vi.fn()
  // Vue passes the rejected promise of an event handler to `app.config.errorHandler`.
  const tap = () => Promise.reject(new RuntimeError(row.reason, { cancelled: !row.isError }))
  const app = createApp(() => h('button', { onClick: tap }))
  // Has to be set before `setupClientLogging`, which wraps the handler it finds and calls it only
  // for errors that aren't cancellations.
  app.config.errorHandler = report
  setupClientLogging(app)
  const place = document.createElement('div')
  app.mount(place)
  place.querySelector('button')!.click()
  // Lets the rejection reach the handler first, as promise callbacks run before the timer.
  await new Promise((resolve) => setTimeout(resolve))
  expect(report).toHaveBeenCalledTimes(row.isError ? 1 : 0)
})
