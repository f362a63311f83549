/*
 * Tests how the stored list of waiting shares is read and how a retry works through it. The clock
 * stands still and the storage is emptied before each test. The table puts raw values into the
 * storage and compares the tokens that come back, while the last test replaces the request with
 * one prepared answer per share.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { storage } from '@/runtime/storage'
import { apiClient } from './base/apiClient'
import {
  effectiveShareKeys,
  readEffectiveShareMeta,
  readPendingEffectiveShares,
  retryPendingEffectiveShares,
} from './effectiveShares'

const NOW = 1_800_000_000_000
const DAY = 86_400_000
/**
 * Valid by default; `age` is in ms, and `more` overrides single fields to spoil a share.
 */
const share = (shareToken: string, age = 0, more = {}) => ({
  shareToken,
  songId: 7,
  sharedAt: NOW - age,
  pending: true,
  ...more,
})
const tokens = () => readPendingEffectiveShares().map(({ shareToken }) => shareToken)
const keep = (key: keyof typeof effectiveShareKeys, value: unknown) =>
  storage.set(effectiveShareKeys[key], JSON.stringify(value))

beforeEach(() => {
  storage.clear()
  vi.spyOn(Date, 'now').mockReturnValue(NOW)
  vi.spyOn(console, 'warn').mockReturnValue()
})

describe('the shares that still have to be registered', () => {
  // Tokens need at least 8 permitted characters: "short" has 5, and "with.dot1" is long enough but
  // contains a dot. Of the duplicates, the later record counts, so "token-one" moves behind
  // "token-two".
  it.each([
    { stored: 'a share without a list', value: share('token-one'), read: ['token-one'] },
    { stored: 'a share over a day old', value: [share('token-old', DAY + 1)], read: [] },
    { stored: 'a share a day old', value: [share('token-old', DAY)], read: ['token-old'] },
    {
      stored: 'invalid shares',
      value: [share('short'), share('with.dot1'), share('no-song1', 0, { songId: '' }), null, 3],
      read: [],
    },
    {
      stored: 'a duplicate',
      value: [share('token-one', 5), share('token-two', 3), share('token-one', 1)],
      read: ['token-two', 'token-one'],
    },
    {
      stored: 'seven shares',
      value: [6, 5, 4, 3, 2, 1, 0].map((age) => share(`token-${age}-old`, age)),
      read: [4, 3, 2, 1, 0].map((age) => `token-${age}-old`),
    },
  ])('with $stored in the storage: $read', ({ value, read }) => {
    keep('pending', value)
    expect(tokens()).toEqual(read)
    // The first read may rewrite the storage, so the second one checks that the rewritten list
    // reads the same.
    expect(tokens()).toEqual(read)
  })
})

it('keeps refused shares for another try, and never replaces the last share by an older one', async () => {
  keep('registered', { shareToken: 'token-new', songId: '7', sharedAt: NOW, registered: true })
  keep('pending', [share('token-one', 9), share('token-two', 5), share('token-three', 1)])
  // The oldest share goes first, so the answers belong to "token-one", "token-two" and
  // "token-three" in this order.
  vi.spyOn(apiClient, 'post')
    // An earlier request has registered it, but its answer was lost.
    .mockResolvedValueOnce({ status: 20000, data: { recorded: false, result_code: 'duplicate' } })
    .mockResolvedValueOnce({ status: 20000, data: { recorded: false } })
    .mockRejectedValueOnce(new Error('offline'))
  const [first, second] = await Promise.all([
    retryPendingEffectiveShares(),
    retryPendingEffectiveShares(),
  ])
  expect([first, second]).toEqual([true, true])
  // Both calls share one run; separate runs would send more than three requests.
  expect(apiClient.post).toHaveBeenCalledTimes(3)
  expect(tokens()).toEqual(['token-two', 'token-three'])
  // "token-one" was registered just now but shared 9 ms before "token-new", so it doesn't take its
  // place.
  expect(readEffectiveShareMeta()?.shareToken).toBe('token-new')
})
