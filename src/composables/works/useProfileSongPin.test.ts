/*
 * Plays through a pin that needs a replacement: the first request is refused with two candidates,
 * the chosen one turns out stale, and a second choice succeeds. Server answers are queued one by
 * one on a spy, so their order must follow the calls.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { appEvents } from '@/runtime/events'
import * as feedback from '@/runtime/feedback'
import { ApiError } from '@/services/base/apiError'
import { mapSong } from '@/services/songMapper'
import { songService } from '@/services/songService'
import { useProfileSongPin } from './useProfileSongPin'

/**
 * Positions follow the order of the ids: places(3, 2) puts song 3 first and song 2 second.
 */
const places = (...ids: number[]) =>
  ids.map((song_id, index) => ({ song_id, pin_position: index + 1, pinned_at: '' }))
/**
 * The list sits two levels deep, because offerPlaces reads it from the data field inside
 * error.data.
 */
const refusal = (errorKey: string, ...ids: number[]) =>
  new ApiError('Full', { status: 409, errorKey, data: { data: { pinned_songs: places(...ids) } } })

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

it('asks which pinned song to replace, and again if that one is no longer pinned', async () => {
  const toast = vi.spyOn(feedback, 'showToast').mockReturnValue()
  const call = vi.spyOn(songService, 'setPinnedState')
  const heard = vi.fn()
  appEvents.on('profile:song-pin-state-changed', heard)
  const pin = useProfileSongPin()
  // Must be public, or requestPin turns it down before any request.
  const song = mapSong({ id: 3, is_public: true })

  call.mockRejectedValueOnce(refusal('SONG_PIN_REPLACEMENT_REQUIRED', 1, 2))
  expect(await pin.requestPin(song)).toBe('replacement_required')
  vi.runAllTimers()
  expect(pin.replacementVisible.value).toBe(true)

  pin.selectedReplaceSongId.value = 1
  call.mockRejectedValueOnce(refusal('SONG_PIN_REPLACEMENT_STALE', 2, 4))
  await pin.confirmReplacement()
  expect(toast).toHaveBeenLastCalledWith('The top status has changed, please select again')
  expect(pin.replacementCandidates.value.map(({ id }) => id)).toEqual(['2', '4'])
  // Song 1 is missing from the new list, so the old choice must not survive.
  expect(pin.selectedReplaceSongId.value).toBeUndefined()

  pin.selectedReplaceSongId.value = 4
  const state = { song_id: 3, is_pinned: true, replaced_song_id: 4, pinned_songs: places(3, 2) }
  call.mockResolvedValueOnce({ status: 20000, data: state } as never)
  await pin.confirmReplacement()
  expect(call).toHaveBeenLastCalledWith(3, true, 4)
  // Neither refusal may send the event; only the successful answer does.
  expect(heard).toHaveBeenCalledExactlyOnceWith(state)
  expect(song).toMatchObject({ isPinned: true, pinPosition: 1 })
  expect(pin.replacementVisible.value).toBe(false)
})
