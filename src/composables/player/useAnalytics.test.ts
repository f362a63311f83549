/*
 * Checks that plays, plays to the end and shares reach a mocked songService only as often as they
 * should count, and that callers hear the count or the error. The trackers keep their state at
 * module level, so the storage and the play tracking are emptied before each test. Fake timers
 * hold the clock still, so a time window passes only where a test moves it.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { storage } from '@/runtime/storage'
import { songService } from '@/services/songService'
import { syncLogUserId } from '@/utils/logUserIds'
import { useAnalytics } from './useAnalytics'
import { useSocialState } from '../social/useSocialState'

const { trackPlayCount, trackPlayEndCount, trackShareCount, clearPlayTrackingState } =
  useAnalytics()
const answer = (data: object) => async () => ({ status: 20000, data })

beforeEach(() => {
  vi.useFakeTimers()
  storage.clear()
  clearPlayTrackingState()
  vi.spyOn(console, 'error').mockImplementation(() => {})
})

afterEach(() => vi.useRealTimers())

describe('a play', () => {
  it('is counted once, even if it is reported again, until the tracking is cleared', async () => {
    const send = vi.spyOn(songService, 'incrementPlayCount').mockImplementation(answer({}))
    const play = () => trackPlayCount(1, undefined, undefined, 'a')
    // Both calls start before the first answer arrives, so the debounce entry alone has to stop
    // the second.
    await Promise.all([play(), play()])
    // A minute outlasts the ten-second debounce; from here only the remembered key 1:a holds the
    // play back.
    vi.advanceTimersByTime(60_000)
    await play()
    expect(send).toHaveBeenCalledTimes(1)
    clearPlayTrackingState()
    await play()
    expect(send).toHaveBeenCalledTimes(2)
  })

  it('can be reported again at once if it was not counted', async () => {
    const send = vi.spyOn(songService, 'incrementPlayEndCount')
    // The refused report gives up its debounce entry, so the second call is sent at the same clock
    // time. Its success keeps the entry, which drops the third.
    send.mockResolvedValueOnce({ status: 500, msg: 'busy', data: {} })
    send.mockImplementation(answer({ play_end_count: 3 }))
    const [onCount, onError] = [vi.fn<(count: number) => void>(), vi.fn<(error: unknown) => void>()]
    await trackPlayEndCount(1, onCount, onError)
    await trackPlayEndCount(1, onCount, onError)
    await trackPlayEndCount(1, onCount, onError)
    expect(onError.mock.calls).toEqual([[new Error('busy')]])
    expect(onCount.mock.calls).toEqual([[3]])
  })
})

describe('a share', () => {
  const onCount = vi.fn<(count: number) => void>()
  const onError = vi.fn<(error: unknown) => void>()
  const share = (channel: string, songId = 7) => trackShareCount(songId, channel, onCount, onError)
  let sent: string[]

  beforeEach(() => {
    sent = []
    onCount.mockReset()
    onError.mockReset()
    syncLogUserId(5)
    vi.spyOn(songService, 'incrementShareCount').mockImplementation(async (id, channel) => {
      sent.push(`${id} ${channel}`)
      // Counted shares return 11, then 12, while a count that is merely read gives 99, so the
      // numbers show which way each call took.
      return { status: 20000, data: { share_count: 10 + sent.length } }
    })
    vi.spyOn(songService, 'getBasicInfoBatch').mockImplementation(
      answer([{ id: 7, share_count: 99 }]),
    )
  })

  it('counts once in ten minutes for each channel and user', async () => {
    await Promise.all([share('friend'), share('friend')])
    await share('timeline')
    await share('friend')
    await share('email')
    expect(sent).toEqual(['7 friend', '7 timeline'])
    expect(onCount.mock.calls.flat()).toEqual([11, 11, 12, 99])
    expect(useSocialState().songCounts.get(7)?.shareCount).toBe(99)

    syncLogUserId(6)
    await share('friend')
    syncLogUserId(5)
    // At exactly 600,000 ms the earlier share is no longer recent.
    vi.advanceTimersByTime(600_000)
    await share('friend')
    expect(sent.slice(2)).toEqual(['7 friend', '7 friend'])
    expect(onError).not.toHaveBeenCalled()
  })

  it.each([
    { address: '127.0.0.1', counted: 0 },
    { address: ' 8.8.8.8 ', counted: 1 },
  ])('by a guest at $address counts $counted time(s)', async ({ address, counted }) => {
    syncLogUserId('')
    vi.spyOn(songService, 'getShareClientIp').mockImplementation(answer({ client_ip: address }))
    await share('friend')
    // Either the share is sent or onError hears of it: 0 and 1 for the loopback address, 1 and 0
    // for the other.
    expect([sent.length, onError.mock.calls.length]).toEqual([counted, 1 - counted])
  })
})
