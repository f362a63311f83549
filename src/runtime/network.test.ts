// @vitest-environment jsdom
import { expect, it } from 'vitest'
import { onNetworkChange } from './network'

it('tells that the connection is back, though it was gone for less time than the page was busy', () => {
  const told: boolean[] = []
  onNetworkChange(({ isConnected }) => told.push(isConnected))
  expect(navigator.onLine).toBe(true)
  dispatchEvent(new Event('offline'))
  dispatchEvent(new Event('online'))
  expect(told).toEqual([false, true])
})
