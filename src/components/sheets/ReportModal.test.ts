// @vitest-environment jsdom
import { afterEach, expect, it, vi } from 'vitest'
import { h, nextTick, ref } from 'vue'
import { mountPage, resetRuntime } from '@/runtime/testing'
import { reportService } from '@/services/reportService'
import ReportModal from './ReportModal.vue'

afterEach(resetRuntime)

/**
 * Looked up anew at each use, so the test never holds on to an element that a render has replaced.
 */
const field = () => document.querySelector('textarea')!
const send = () => document.querySelector<HTMLButtonElement>('.footer button')!.click()

it('reports the comment named by `commentId`, and keeps the text if the server refuses it', async () => {
  const report = vi.spyOn(reportService, 'report')
  // Only the first report is refused; the line below answers the ones after it.
  report.mockResolvedValueOnce({ status: 40000, msg: 'Not now', data: {} })
  report.mockResolvedValue({ status: 20000, data: {} })
  const isOpen = ref(true)
  const heard: string[] = []
  await mountPage(() =>
    h(ReportModal, {
      visible: isOpen.value,
      commentId: 9,
      reason: 'Spam',
      'onUpdate:visible': (value: boolean) => (isOpen.value = value),
      onError: (text: string) => heard.push(text),
      onSuccess: () => heard.push('success'),
      onSubmit: () => heard.push('submit'),
      onClose: () => heard.push('close'),
    }),
  )
  await vi.waitFor(() => expect(field().value).toBe('Spam'))
  field().value = 'Spam, again'
  // Setting `value` from code fires no event, so the component learns of the new text only through
  // this one.
  field().dispatchEvent(new Event('input'))
  await nextTick()
  send()
  // The exact list shows that a refusal leads to the error alone, without 'success', 'submit' or
  // 'close'.
  await vi.waitFor(() => expect(heard).toEqual(['Not now']))
  expect(field().value).toBe('Spam, again')
  send()
  // The order matters here: 'success' comes before 'submit'. No 'close' is heard, although the
  // modal is hidden afterwards.
  await vi.waitFor(() => expect(heard).toEqual(['Not now', 'success', 'submit']))
  expect(report).toHaveBeenLastCalledWith(9, 'comment', 'Spam, again')
  expect(isOpen.value).toBe(false)
})
