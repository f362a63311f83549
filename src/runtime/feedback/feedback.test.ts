// @vitest-environment jsdom
import { beforeEach, expect, it, vi } from 'vitest'
import { backKeyTakers } from '../lifecycle'
import { resetRuntime } from '../testing'
import { showActionSheet, showChoiceDialog, showModal, showToast, showWaitingDialog } from './index'
import { questions, toast } from './messages'

beforeEach(resetRuntime)

it('closes the newest question first with the back key', async () => {
  const modal = showModal({ title: 'Leave?' })
  const choice = showChoiceDialog({ title: 'Update', message: '', buttons: ['Now', 'Later'] })
  const sheet = showActionSheet(['Save'])
  expect([backKeyTakers.ask(), backKeyTakers.ask(), backKeyTakers.ask()]).toEqual([
    true,
    true,
    true,
  ])
  await expect(sheet).rejects.toMatchObject({
    errMsg: 'showActionSheet:fail cancel',
    cancelled: true,
  })
  await expect(choice).resolves.toBe(-1)
  await expect(modal).resolves.toEqual({ confirmed: false, text: '' })
  expect(backKeyTakers.ask()).toBe(false)
})

it('confirms an empty text as well as none', async () => {
  const modal = showModal({ title: 'Rename', input: { value: '' } })
  const [question] = questions
  if (question?.kind === 'modal') question.answer('')
  await expect(modal).resolves.toEqual({ confirmed: true, text: '' })
})

it('gives each toast its whole time and shows no empty one', () => {
  vi.useFakeTimers()
  showToast('Saved')
  vi.advanceTimersByTime(1_500)
  showToast('Copied')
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
  'gives the back key to a waiting dialog with $options: $used, and tells once of its end',
  ({ options, used }) => {
    const ended = vi.fn<() => void>()
    const dialog = showWaitingDialog('Updating', options)
    dialog.onClose(ended)
    expect(backKeyTakers.ask()).toBe(used)
    dialog.setTitle('Nearly there')
    expect(questions).toHaveLength(1)
    dialog.close()
    dialog.close()
    expect(questions).toHaveLength(0)
    expect(ended).toHaveBeenCalledOnce()
  },
)
