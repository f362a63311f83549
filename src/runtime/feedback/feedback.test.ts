// @vitest-environment jsdom
import { beforeEach, expect, it, vi } from 'vitest'
import { backKeyTakers } from '../lifecycle'
import { resetRuntime } from '../testing'
import { showActionSheet, showChoiceDialog, showModal, showToast, showWaitingDialog } from './index'
import { questions, toast } from './messages'

beforeEach(resetRuntime)

it('the back key closes the newest dialog first', async () => {
  const modal = showModal({ title: 'Leave?' })
  const choice = showChoiceDialog({ title: 'Update', message: '', buttons: ['Now', 'Later'] })
  const sheet = showActionSheet(['Save'])
  // Each press reaches only the newest dialog, because the default handler in `ask` closes its
  // question and so gives up its claim on the key before answering.
  expect([backKeyTakers.ask(), backKeyTakers.ask(), backKeyTakers.ask()]).toEqual([
    true,
    true,
    true,
  ])
  // The sheet was rejected before this line awaits it, which is harmless as `showActionSheet`
  // returns an `ignorable` promise.
  await expect(sheet).rejects.toMatchObject({
    errMsg: 'showActionSheet:fail cancel',
    cancelled: true,
  })
  await expect(choice).resolves.toBe(-1)
  await expect(modal).resolves.toEqual({ confirmed: false, text: '' })
  expect(backKeyTakers.ask()).toBe(false)
})

it('a dialog for a text can be confirmed with an empty one', async () => {
  const modal = showModal({ title: 'Rename', input: { value: '' } })
  const [question] = questions
  // An empty string counts as confirmed because `showModal` compares the answer with undefined,
  // not with falsy values.
  if (question?.kind === 'modal') question.answer('')
  await expect(modal).resolves.toEqual({ confirmed: true, text: '' })
})

it('shows each toast for its full time, and ignores empty ones', () => {
  vi.useFakeTimers()
  showToast('Saved')
  vi.advanceTimersByTime(1_500)
  showToast('Copied')
  // "Copied" replaced the first timer at 1,500 ms and so lasts until 3,500. The empty text returns
  // before it touches that timer.
  showToast('')
  vi.advanceTimersByTime(1_500)
  expect(toast.value?.text).toBe('Copied')
  vi.advanceTimersByTime(500)
  expect(toast.value).toBeUndefined()
  vi.useRealTimers()
})

it.each([
  { options: {}, used: true },
  { options: { modal: false }, used: false },
  { options: { backKey: 'pass' as const }, used: false },
])(
  'a waiting dialog with $options blocks the back key: $used, and reports its end once',
  ({ options, used }) => {
    const ended = vi.fn<() => void>()
    const dialog = showWaitingDialog('Updating', options)
    dialog.onClose(ended)
    expect(backKeyTakers.ask()).toBe(used)
    // The new question keeps its id and its place in the list, so there is still one entry and
    // `close` can find it.
    dialog.setTitle('Nearly there')
    expect(questions).toHaveLength(1)
    dialog.close()
    // The second call finds no question to remove, so the handlers don't run again.
    dialog.close()
    expect(questions).toHaveLength(0)
    expect(ended).toHaveBeenCalledOnce()
  },
)
