/*
 * Writes tokens and checks what readers and handlers see afterwards, first with a working storage
 * and then with one that fails to save. The token outlives a single test, so the first one ends
 * signed out.
 */
import { expect, it, vi } from 'vitest'
import { computed } from 'vue'
import { createMemoryStore, useTextStore } from '@/runtime/storage'
import { onUserChanged, readAuthToken, writeAuthToken } from './authToken'

it('calls handlers when another user signs in and when the user signs out', () => {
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

it('keeps the token in memory if the storage is full', () => {
  const store = createMemoryStore()
  useTextStore(store)
  writeAuthToken('of the user before')
  vi.spyOn(console, 'warn').mockReturnValue()
  // Mocked only after the first write, so that an old token is really stored and could wrongly
  // come back.
  vi.spyOn(store, 'setItem').mockImplementation(() => {
    throw new Error('quota exceeded')
  })
  writeAuthToken('new')
  expect(readAuthToken()).toBe('new')
  writeAuthToken('')
  expect(readAuthToken()).toBe('')
})
