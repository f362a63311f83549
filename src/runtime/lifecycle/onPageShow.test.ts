// @vitest-environment jsdom
import { defineComponent, h, nextTick, ref } from 'vue'
import { beforeEach, expect, it } from 'vitest'
import { mountPage, resetRuntime } from '../testing'
import { onPageShow } from './index'

beforeEach(resetRuntime)

// A component mounted on a visible page has missed the page's show event, so its handler runs on
// mounting instead. On a hidden page it must wait for the next show.
it.each(['at first', 'while the page is visible', 'while the page is hidden'])(
  'runs once per appearance in a component mounted %s',
  async (moment) => {
    let shown = 0
    const isWanted = ref(moment === 'at first')
    const Part = defineComponent(() => {
      onPageShow(() => shown++)
      return () => h('p')
    })
    const page = await mountPage(() => isWanted.value && h(Part))
    if (moment === 'while the page is hidden') page.hide()
    isWanted.value = true
    await nextTick()
    expect(shown).toBe(moment === 'while the page is hidden' ? 0 : 1)
    // Another round adds exactly one call in each case, which proves that the handler isn't
    // registered twice.
    page.hide()
    page.show()
    expect(shown).toBe(moment === 'while the page is hidden' ? 1 : 2)
  },
)
