// @vitest-environment jsdom
import { afterEach, expect, it } from 'vitest'
import { h, nextTick, ref } from 'vue'
import CodeField from '@/components/ui/CodeField.vue'
import { mountPage, resetRuntime } from '@/runtime/testing'
import PhoneField from './PhoneField.vue'

// The input is looked up in the whole document, where a field left by an earlier case would be
// found first.
afterEach(resetRuntime)

// The last number mixes digits of five scripts. In the one before it, the calling code is dropped
// and the twelfth digit cut off, but the spaces stay and don't count towards the 11.
it.each([
  { field: 'code', typed: '12 34-567', taken: '123456' },
  { field: 'code', typed: '١٢٣٤٥٦', taken: '123456' },
  { field: 'phone', typed: '+86 138 0000 11112', taken: '138 0000 1111' },
  { field: 'phone', typed: '１３８00۰۰၁၁១៩', taken: '13800001119' },
])('the $field field turns "$typed" into $taken', async ({ field, typed, taken }) => {
  const text = ref('')
  const props = {
    label: '',
    modelValue: '',
    'onUpdate:modelValue': (next: string) => (text.value = next),
  }
  await mountPage({
    setup: () => () =>
      field === 'code'
        ? h(CodeField, { ...props, sendText: '', modelValue: text.value })
        : h(PhoneField, { ...props, countryCode: '86', maxLength: 11, modelValue: text.value }),
  })
  const input = document.querySelector('input')!
  input.value = typed
  input.dispatchEvent(new Event('input'))
  await nextTick()
  // Checks the input as well as the model, since rejected characters could stay visible while the
  // model is already right.
  expect([text.value, input.value]).toEqual([taken, taken])
})
