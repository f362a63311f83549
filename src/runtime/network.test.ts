// @vitest-environment jsdom
import { defineComponent, h } from 'vue'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { noteAnswer, onNetworkChange, onReachable } from './network'
import { mountPage, resetRuntime, setAppVisible } from './testing'

// The `offline` listener passes `false` to the check instead of reading `navigator.onLine`, which
// stays true in this test. Without that, the type wouldn't change and neither event would be
// reported.
it('reports an interruption even if the page only hears of it when it is over', () => {
  const told: boolean[] = []
  onNetworkChange(({ isConnected }) => told.push(isConnected))
  expect(navigator.onLine).toBe(true)
  dispatchEvent(new Event('offline'))
  dispatchEvent(new Event('online'))
  expect(told).toEqual([false, true])
})

describe('what has failed is tried again', () => {
  const retry = vi.fn<() => void>()
  const triesWithin = (ms: number) => {
    // Clearing first makes each count cover only its own span of time; what the mock does when
    // called is kept.
    retry.mockClear()
    vi.advanceTimersByTime(ms)
    return retry.mock.calls.length
  }
  beforeEach(() => {
    vi.useFakeTimers()
    resetRuntime()
    retry.mockReset()
  })
  afterEach(() => void vi.useRealTimers())

  it('after pauses that get longer, and at once when a request is answered that wasn’t before', () => {
    onReachable(retry)
    retry.mockImplementation(() => noteAnswer('a', false))
    noteAnswer('a', false)
    noteAnswer('b', false)
    expect([triesWithin(1000), triesWithin(1999), triesWithin(1)]).toEqual([1, 0, 1])
    // The pauses go on with 4, 8 and 16 seconds, then stay at 30, which makes 22 tries here.
    expect(triesWithin(600_000)).toBeLessThan(25)

    retry.mockReset()
    // "c" had never failed, so its answer says nothing new and starts no try.
    noteAnswer('c', true)
    expect(triesWithin(0)).toBe(0)
    noteAnswer('b', true)
    // After the immediate try, the others come at 1, 3, 7, 15 and 31 seconds. Then the pause has
    // reached its limit, and only another failure would start the timer again.
    expect([triesWithin(0), triesWithin(600_000)]).toEqual([1, 5]) // nobody has repeated "a" yet
    noteAnswer('a', true)
    expect([triesWithin(0), triesWithin(60_000)]).toEqual([1, 0])
  })

  it('only on the page that is on the screen', async () => {
    const Page = defineComponent(() => {
      onReachable(retry)
      return () => h('div')
    })
    const page = await mountPage(Page)
    page.hide()
    noteAnswer('a', false)
    // The try falls due while the page is covered, so it is only remembered until the page is
    // shown.
    expect(triesWithin(1000)).toBe(0)
    page.show()
    expect(retry).toHaveBeenCalledOnce()

    setAppVisible(false)
    noteAnswer('a', false)
    expect(triesWithin(60_000)).toBe(0)
    setAppVisible(true)
    expect(retry).toHaveBeenCalledOnce()
  })
})
