/*
 * Checks both retry helpers through the signal of `retryFailed`: a failed load is repeated with
 * its latest arguments, and failed ids are merged into one request.
 */
import { expect, it, vi } from 'vitest'
import { retryFailed } from '@/runtime/network'
import { collectFailed, keepTrying } from './keepTrying'

it('repeats the latest load if it has failed, until it succeeds', async () => {
  vi.spyOn(console, 'warn').mockReturnValue()
  const asked: string[] = []
  const load = keepTrying('[Test] a word', async (word: string) => {
    asked.push(word)
    if (asked.length < 4) throw new Error('503')
  })
  await Promise.all([load('old'), load('new')])
  // The third and fourth asks come from the first two signals; the other two prove that a success
  // ends the repeating.
  for (let signal = 0; signal < 4; signal++) {
    retryFailed()
    await Promise.resolve()
    await Promise.resolve()
  }
  expect(asked).toEqual(['old', 'new', 'new', 'new'])
})

it('asks once for the records of all requests that have failed', () => {
  const ask = vi.fn<(ids: number[]) => void>()
  const askAgain = collectFailed(ask)
  askAgain([1, 2])
  askAgain([2, 3])
  retryFailed()
  retryFailed()
  expect(ask.mock.calls).toEqual([[[1, 2, 3]]])
})
