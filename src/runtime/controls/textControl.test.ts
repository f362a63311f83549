// @vitest-environment jsdom
import { afterEach, expect, it, vi } from 'vitest'
import { type App, createApp, h, nextTick, ref } from 'vue'
import TextField from './TextField.vue'

const text = ref('')
const isOpen = ref(true)
const failed = vi.fn<(error: unknown) => void>()
let app: App

/** A field whose page keeps what `accept` leaves of the text. */
function openField(type: 'text' | 'email', accept = (typed: string) => typed): HTMLInputElement {
  text.value = ''
  isOpen.value = true
  app = createApp(() =>
    isOpen.value
      ? h(TextField, {
          type,
          modelValue: text.value,
          'onUpdate:modelValue': (typed: string) => (text.value = accept(typed)),
        })
      : null,
  )
  app.config.errorHandler = failed
  app.mount(document.body)
  const field = document.querySelector('input')!
  field.focus()
  return field
}

async function type(field: HTMLInputElement, typed: string) {
  field.value = typed
  field.dispatchEvent(new Event('input'))
  await nextTick()
}

afterEach(() => {
  app.unmount()
  failed.mockClear()
})

it('is empty after sending, though the keyboard was still composing the last word', async () => {
  const field = openField('text')
  field.dispatchEvent(new Event('compositionstart'))
  await type(field, 'a song about rain')
  text.value = ''
  await nextTick()
  expect(field.value).toBe('')

  field.dispatchEvent(new Event('compositionend'))
  expect(text.value).toBe('')
})

it('shows what the page makes of an e-mail address', async () => {
  const field = openField('email', (typed) => typed.toLowerCase())
  await type(field, 'Noor@qova.example')
  expect(field.value).toBe('noor@qova.example')
  expect(failed).not.toHaveBeenCalled()
})

it('bears what its keyboard still sends when its page is closed', async () => {
  const field = openField('text')
  field.dispatchEvent(new Event('compositionstart'))
  isOpen.value = false
  await nextTick()
  field.dispatchEvent(new Event('compositionend'))
  field.dispatchEvent(new Event('select'))
  field.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }))
  expect(failed).not.toHaveBeenCalled()
})
