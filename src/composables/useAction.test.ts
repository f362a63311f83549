/*
 * Checks what the user is told when an action fails, and that an action can't overlap itself. The
 * first test feeds rejected work through `useAction` and reads the shared `toast`, while the
 * second holds a promise open to make two calls meet.
 */
import { expect, it, vi } from 'vitest'
import { RuntimeError } from '@/runtime/error'
import { toast } from '@/runtime/feedback/messages'
import { buildApiError } from '@/services/base/apiError'
import { clickThrottle } from '@/utils/clickThrottle'
import { useAction } from './useAction'

/**
 * The second call follows at once and is refused. Its error is caught while the table below is
 * built, so the test uses the real one.
 */
const throttled = async () => {
  await clickThrottle('test')
  await clickThrottle('test')
}

it.each([
  {
    title: 'the message of the server',
    error: buildApiError({ data: { msg: 'Full' } }),
    told: 'Full',
  },
  {
    title: 'the fallback text for an unexpected error',
    error: new TypeError('x is undefined'),
    told: 'Failed to save',
  },
  {
    title: 'nothing if the user cancels',
    error: new RuntimeError('share:fail cancel', { cancelled: true }),
    told: undefined,
  },
  {
    title: 'nothing for a tap that was too soon',
    error: await throttled().catch((e: unknown) => e),
    told: undefined,
  },
])('shows $title', async ({ error, told }) => {
  // The toast outlives a test case, so a leftover text would hide that nothing was shown.
  toast.value = undefined
  const { run, isBusy } = useAction(() => Promise.reject(error), 'song.actions.failed_save')
  await expect(run()).resolves.toBeUndefined()
  // Without an expected text, `told && …` is undefined, which demands that no toast was set.
  expect(toast.value).toEqual(told && expect.objectContaining({ text: told }))
  expect(isBusy.value).toBe(false)
})

it('ignores a second call while the first is running', async () => {
  // `run` calls the work before its first pause, so `finish` holds the real resolver as soon as
  // `run(1)` returns.
  let finish: (answer: string) => void = () => {}
  const work = vi.fn<(id: number) => Promise<string>>(
    () => new Promise((resolve) => (finish = resolve)),
  )
  const { run, isBusy } = useAction(work, 'common.failed')
  const first = run(1)
  expect(isBusy.value).toBe(true)
  await expect(run(2)).resolves.toBeUndefined()
  finish('done')
  await expect(first).resolves.toBe('done')
  // The refused call never reached the work with its argument 2.
  expect(work.mock.calls).toEqual([[1]])
})
