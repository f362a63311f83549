// @vitest-environment jsdom
import { expect, it, vi } from 'vitest'
import { createApp } from 'vue'
import ScrollArea from './ScrollArea.vue'

it('ignores scrolling and touches after it was closed', () => {
  const told = vi.fn<() => void>()
  const failed = vi.fn<() => void>()
  const app = createApp(ScrollArea, { pullToRefresh: true, onScroll: told })
  // Errors thrown in the component's handlers end up here, so the test can check that there were
  // none.
  app.config.errorHandler = failed
  const area = app.mount(document.createElement('div')).$el as HTMLElement
  area.dispatchEvent(new Event('scroll'))
  app.unmount()
  area.dispatchEvent(new Event('scroll'))
  area.dispatchEvent(Object.assign(new Event('touchstart'), { touches: [{ clientY: 0 }] }))
  // The single call is from the scroll before unmounting; the later scroll and touch add neither a
  // call nor an error.
  expect([told.mock.calls.length, failed.mock.calls]).toEqual([1, []])
})
