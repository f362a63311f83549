// @vitest-environment jsdom
import { expect, it } from 'vitest'
import { onNetworkChange } from './network'

it('reports an interruption even if the page only hears of it when it is over', () => {
  const told: boolean[] = []
  onNetworkChange(({ isConnected }) => told.push(isConnected))
  expect(navigator.onLine).toBe(true)
  dispatchEvent(new Event('offline'))
  dispatchEvent(new Event('online'))
  expect(told).toEqual([false, true])
})
