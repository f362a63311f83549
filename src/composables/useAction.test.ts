import { expect, it, vi } from 'vitest'
import { RuntimeError } from '@/runtime/error'
import { toast } from '@/runtime/feedback/messages'
import { buildApiError } from '@/services/base/apiError'
import { clickThrottle } from '@/utils/clickThrottle'
import { useAction } from './useAction'

const throttled = async () => {
  await clickThrottle('test')
  await clickThrottle('test')
}

it.each([
  { title: "the server's words", error: buildApiError({ data: { msg: 'Full' } }), told: 'Full' },
  { title: 'no English of ours', error: new TypeError('x is undefined'), told: 'Failed to save' },
  { title: 'no giving up', error: new RuntimeError('share:fail cancel'), told: undefined },
  { title: 'no second tap', error: await throttled().catch((e: unknown) => e), told: undefined },
])('tells $title', async ({ error, told }) => {
  toast.value = undefined
  const { run, isBusy } = useAction(() => Promise.reject(error), 'song.actions.failed_save')
  await expect(run()).resolves.toBeUndefined()
  expect(toast.value).toEqual(told && expect.objectContaining({ text: told }))
  expect(isBusy.value).toBe(false)
})

it('drops a tap while it works', async () => {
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
  expect(work.mock.calls).toEqual([[1]])
})
