import { expect, it, vi } from 'vitest'
import { computed } from 'vue'
import { createMemoryStore, useTextStore } from '@/runtime/storage'
import { onUserChanged, readAuthToken, writeAuthToken } from './authToken'

it('drops state whenever another user takes over, or nobody is left', () => {
  const dropState = vi.fn<() => void>()
  const isSignedIn = computed(() => readAuthToken() !== '')
  const stop = onUserChanged(dropState)
  const seen = ['a', 'a', 'b', '', ''].map((token) => {
    writeAuthToken(token)
    return [isSignedIn.value, dropState.mock.calls.length]
  })
  expect(seen).toEqual([
    [true, 1],
    [true, 1], // the same token again
    [true, 2],
    [false, 3],
    [false, 3],
  ])
  stop()
})

it('signs in until the app ends on a phone without room for the token', () => {
  const store = createMemoryStore()
  useTextStore(store)
  writeAuthToken('of the user before')
  vi.spyOn(console, 'warn').mockReturnValue()
  vi.spyOn(store, 'setItem').mockImplementation(() => {
    throw new Error('quota exceeded')
  })
  writeAuthToken('new')
  expect(readAuthToken()).toBe('new')
  writeAuthToken('')
  expect(readAuthToken()).toBe('')
})
