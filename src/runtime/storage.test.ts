/*
 * Checks how the store behaves when the browser refuses to write, refuses access or returns
 * damaged text. Each test puts its own store or global in place, and `useTextStore` makes the
 * module forget the one it used before.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { createMemoryStore, storage, useTextStore } from './storage'

afterEach(() => {
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
  useTextStore()
})

it('when the phone is full, `set` throws, but `keep` only logs a warning', () => {
  const full = createMemoryStore()
  full.setItem = () => {
    throw new Error('QuotaExceededError')
  }
  useTextStore(full)
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {})

  expect(() => storage.set('draft', 'a')).toThrow('storage:fail QuotaExceededError')
  expect(() => storage.keep('hint', 'a')).not.toThrow()
  expect(warn).toHaveBeenCalledOnce()
})

it('keeps values in memory if the browser forbids the page to store any', () => {
  vi.stubGlobal('localStorage', undefined)
  // The stub above has recorded the original, so `unstubAllGlobals` can restore it after this
  // getter has replaced the stub.
  Object.defineProperty(globalThis, 'localStorage', {
    configurable: true,
    get() {
      throw new Error('SecurityError')
    },
  })
  useTextStore()

  storage.set('list', [1, 2])
  expect(storage.get('list')).toEqual([1, 2])
  expect(storage.get('missing')).toBeUndefined()
})

it('returns undefined for a damaged value', () => {
  const store = createMemoryStore()
  useTextStore(store)
  storage.set('list', [1])
  // The only key in the store, taken from there so that the test needn't know the prefix.
  store.setItem(store.key(0)!, '[1')

  expect(storage.get('list')).toBeUndefined()
})
