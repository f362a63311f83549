/*
 * Takes one shared function through three requests, which fail, succeed and never end, to see when
 * callers join.
 */
import { expect, it, vi } from 'vitest'
import { singleFlight } from './singleFlight'

it('shares a running request, and starts a new one after its end, a failure or `forget`', async () => {
  // Never settles, so the third request is still running when the last call has to join it.
  const endless = new Promise<string>(() => {})
  const work = vi
    .fn<() => Promise<string>>()
    .mockRejectedValueOnce(new Error('offline'))
    .mockResolvedValueOnce('old')
    .mockReturnValueOnce(endless)
  const load = singleFlight(work)

  const failing = load()
  expect(load()).toBe(failing)
  await expect(failing).rejects.toThrow('offline')

  const old = load()
  load.forget()
  const fresh = load()
  expect(await old).toBe('old')
  expect(load()).toBe(fresh) // the new request is still shared, although the old one has ended
  expect(work).toHaveBeenCalledTimes(3)
})
