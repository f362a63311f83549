// @vitest-environment jsdom
import { expect, it, vi } from 'vitest'
import { createApp, h, reactive } from 'vue'
import BottomPopup from './BottomPopup.vue'

it('opens above all popups that are already open, even at its second opening', async () => {
  const open = reactive({ menu: true, details: false })
  // The popups are rendered in this fixed order, so any other order in the document comes from the
  // order of opening.
  const names = ['menu', 'details'] as const
  const popup = (name: (typeof names)[number]) => h(BottomPopup, { show: open[name] }, () => name)
  const app = createApp({ render: () => names.map(popup) })
  app.mount(document.createElement('div'))
  // Compares the panels in document order, where the last one lies on top, and retries, as a popup
  // needn't come or go at once.
  const shows = (...wanted: string[]) =>
    vi.waitFor(() => {
      const panels = [...document.querySelectorAll('[role=dialog]')]
      expect(panels.map((panel) => panel.textContent)).toEqual(wanted)
    })

  await shows('menu')
  open.menu = false
  await shows()
  open.details = true
  await shows('details')
  open.menu = true
  await shows('details', 'menu')
  app.unmount()
})
