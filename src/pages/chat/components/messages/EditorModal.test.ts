// @vitest-environment jsdom
import { beforeEach, expect, it, vi } from 'vitest'
import { defineComponent, h, nextTick } from 'vue'
import { mountPage, resetRuntime } from '@/runtime/testing'
import EditorModal from './EditorModal.vue'

/**
 * `vi.mock` is moved above the imports, so its factory can only use a variable that `vi.hoisted`
 * creates just as early. Resolving to false stands for a user who declines to discard.
 */
const confirmDiscard = vi.hoisted(() => vi.fn<() => Promise<boolean>>(async () => false))
vi.mock('@/composables/confirmDiscard', () => ({ confirmDiscard }))

beforeEach(resetRuntime)

it.each(['button', '.mask'])('asks before a tap on %s discards changes', async (target) => {
  // Both cases share the mock, so the count from the first would break `toHaveBeenCalledOnce` in
  // the second.
  confirmDiscard.mockClear()
  const draft = { title: 'First Light', lyrics: '[Verse]\nOne line' }
  await mountPage(defineComponent(() => () => h(EditorModal, { draft })))
  await nextTick()
  const title = document.querySelector('input')!
  title.value = 'Last Light'
  title.dispatchEvent(new Event('input'))
  await nextTick()
  const places = [...document.querySelectorAll<HTMLElement>(target)]
  // The pattern accepts either the label Cancel or no text, which fits both the button and the
  // bare mask.
  places.find(({ textContent }) => /^\s*(Cancel)?\s*$/.test(textContent!))!.click()
  await vi.waitFor(() => expect(confirmDiscard).toHaveBeenCalledOnce())
  expect(title.isConnected && title.value).toBe('Last Light')
})
