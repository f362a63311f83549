import { afterEach, expect, it, vi } from 'vitest'
import { createMemoryStore, storage, useTextStore } from './storage'

afterEach(() => {
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
  useTextStore()
})

it('says so when the phone is full, unless the app can do without the value', () => {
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

it('keeps values for this run where the browser forbids a page to store any', () => {
  vi.stubGlobal('localStorage', undefined)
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

it('reads a value that something else has broken as missing', () => {
  const store = createMemoryStore()
  useTextStore(store)
  storage.set('list', [1])
  store.setItem(store.key(0)!, '[1')

  expect(storage.get('list')).toBeUndefined()
})
