// @vitest-environment jsdom
import { afterEach, expect, it, vi } from 'vitest'
import { type App, createApp, h, nextTick, ref } from 'vue'
import TextInput from './TextInput.vue'

/**
 * The state of the page around the field. It lives outside the component, so that a test can
 * change it while the field is open.
 */
const text = ref('')
const isOpen = ref(true)
const confirmed = vi.fn<() => void>()
const failed = vi.fn<(error: unknown) => void>()
let app: App

/** Opens a field whose page passes each typed text through `accept`. */
function openField(type: 'text' | 'email', accept = (typed: string) => typed): HTMLInputElement {
  text.value = ''
  isOpen.value = true
  app = createApp(() =>
    isOpen.value
      ? h(TextInput, {
          type,
          modelValue: text.value,
          onConfirm: confirmed,
          'onUpdate:modelValue': (typed: string) => (text.value = accept(typed)),
        })
      : null,
  )
  // Vue passes errors from event handlers and watchers to this function, where a test can check
  // that there were none.
  app.config.errorHandler = failed
  app.mount(document.body)
  const field = document.querySelector('input')!
  // With the focus, `show` also restores the cursor, the step that differs for e-mail fields.
  field.focus()
  return field
}

async function type(field: HTMLInputElement, typed: string) {
  field.value = typed
  field.dispatchEvent(new Event('input'))
  // `read` shows the page's version of the text one tick later, so the field is final only after
  // this.
  await nextTick()
}

// Unmounting also takes the field out of the body, so the next `querySelector('input')` finds the
// new one.
afterEach(() => {
  app.unmount()
  failed.mockClear()
})

it('can be emptied while the keyboard is still composing a word', async () => {
  const field = openField('text')
  field.dispatchEvent(new Event('compositionstart'))
  await type(field, 'a song about rain')
  // Emptying a filled field ends the composing state. Otherwise `show` would return early and
  // leave the old words.
  text.value = ''
  await nextTick()
  expect(field.value).toBe('')

  // The late event runs `read` again, which must report the empty text and not bring the words
  // back.
  field.dispatchEvent(new Event('compositionend'))
  expect(text.value).toBe('')
})

// These fields have no cursor to read, and setting one throws an error, which would reach
// `failed`.
it('shows an e-mail address as the page has corrected it', async () => {
  const field = openField('email', (typed) => typed.toLowerCase())
  await type(field, 'Noor@qova.example')
  expect(field.value).toBe('noor@qova.example')
  expect(failed).not.toHaveBeenCalled()
})

it.each([
  { how: 'while a word is composed', event: { isComposing: true }, times: 0 },
  { how: 'by Safari for the end of a word', event: { keyCode: 229 }, times: 0 },
  { how: 'after that', event: { keyCode: 13 }, times: 1 },
])('is confirmed $times times by an Enter sent $how', ({ event, times }) => {
  // Needed here because `afterEach` clears only `failed`.
  confirmed.mockReset()
  openField('text').dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', ...event }))
  expect(confirmed).toHaveBeenCalledTimes(times)
})

it('ignores keyboard events that arrive after its page was closed', async () => {
  const field = openField('text')
  field.dispatchEvent(new Event('compositionstart'))
  // The variable `field` outlives the removal, so its listeners still run, now without an element
  // in the component.
  isOpen.value = false
  await nextTick()
  field.dispatchEvent(new Event('compositionend'))
  field.dispatchEvent(new Event('select'))
  field.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }))
  expect(failed).not.toHaveBeenCalled()
})
