// @vitest-environment jsdom
import { defineComponent, h, nextTick, ref } from 'vue'
import { beforeEach, expect, it } from 'vitest'
import { mountPage, resetRuntime } from '../testing'
import { whileSeen } from './index'

beforeEach(resetRuntime)

it('doesn’t redraw a covered page until it is visible again', async () => {
  const seconds = ref<number>()
  let drawn = 0
  const Clock = defineComponent(() => {
    const shown = whileSeen(() => seconds.value)
    return () => h('p', `${shown.value}, ${++drawn}`)
  })
  const page = await mountPage(Clock)
  page.hide()
  await nextTick()
  const before = page.element.textContent
  // The last step sets 5 and ends the loop, so the page has missed five values by the time it is
  // shown.
  for (seconds.value = 1; seconds.value < 5; seconds.value++) await nextTick()
  expect(page.element.textContent).toBe(before)
  page.show()
  await nextTick()
  // The second number counts renders: one at mounting and one on the return, with none for the
  // values in between.
  expect(page.element.textContent).toBe('5, 2')
})
