// @vitest-environment jsdom
import { expect, it, vi } from 'vitest'
import { createApp, h, nextTick, ref, Transition, TransitionGroup } from 'vue'

it.each([
  { name: 'a single element', wrapper: Transition },
  { name: 'an element of a group', wrapper: TransitionGroup },
])('removes $name at once for people who want less motion', async ({ wrapper }) => {
  // Set before the import below, so that code which asks for the preference while loading already
  // gets this answer.
  vi.stubGlobal('matchMedia', () => ({ matches: true }))
  const { followReducedMotion } = await import('./reducedMotion')
  followReducedMotion()
  const isOpen = ref(true)
  const app = createApp(() => h(wrapper, () => (isOpen.value ? [h('p', { key: 1 })] : [])))
  const root = document.createElement('div')
  app.mount(root)
  expect(root.querySelector('p')).not.toBeNull()

  isOpen.value = false
  // Waits for the new render only, not for any animation frame. An element that still ran its
  // leaving transition would be found below.
  await nextTick()
  expect(root.querySelector('p')).toBeNull()
  app.unmount()
})
