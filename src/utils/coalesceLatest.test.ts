/*
 * Checks how calls are merged, using a loader whose promise the test settles by hand.
 */
import { expect, it, vi } from 'vitest'
import { coalesceLatest } from './coalesceLatest'

it('runs once for simultaneous calls, and once more for all calls during that run', async () => {
  // Holds the resolver of the latest run, so the first stays open while "c" and "d" arrive.
  let end = () => {}
  const work = vi.fn<(text: string) => Promise<void>>(
    () => new Promise((resolve) => (end = resolve)),
  )
  const load = coalesceLatest(work)
  const [first, second] = [load('a'), load('b')]
  expect(first).toBe(second)
  await vi.waitFor(() => expect(work).toHaveBeenCalledWith('b'))
  void load('c')
  void load('d')
  end()
  await vi.waitFor(() => expect(work).toHaveBeenCalledTimes(2))
  end()
  await first
  expect(work.mock.calls).toEqual([['b'], ['d']])

  // A failed run must not block later calls.
  work.mockRejectedValueOnce(new Error('no'))
  await expect(load('e')).rejects.toThrow('no')
  work.mockResolvedValue()
  await load('f')
  expect(work).toHaveBeenLastCalledWith('f')
})
