/*
 * Tests the preview functions against a fake player whose refs the tests set by hand. Starting a
 * song changes the fake's state, while toggling and seeking are only recorded, so a test has to
 * move the clock itself.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { ref, shallowRef } from 'vue'
import type { ClientSong } from '@/services/songMapper'
import { type PreviewTrack, usePlayerPreview } from './usePlayerPreview'

/**
 * Hoisted because vi.mock runs before the imports and its factory needs this object.
 */
const player = vi.hoisted(() => ({}) as Record<string, any>)
vi.mock('../player/usePlayer', () => ({ usePlayer: () => player }))

beforeEach(() => {
  // Refills the same object instead of replacing it, since the mocked usePlayer keeps returning
  // that one.
  Object.assign(player, {
    currentSong: shallowRef<ClientSong>(),
    isPlaying: ref(false),
    isWaiting: ref(false),
    currentTime: ref(0),
    duration: ref(0),
    handlePlaySong: vi.fn<(song: ClientSong) => void>((song) => {
      player.currentSong.value = song
      player.isPlaying.value = true
    }),
    togglePlay: vi.fn<() => void>(),
    seekTo: vi.fn<(seconds: number) => void>(),
    setIsPlayerExpanded: vi.fn<(isExpanded: boolean) => void>(),
  })
})

const track: PreviewTrack = {
  id: 'score:m1:c1',
  title: 'Violin',
  audioUrl: 'https://a.example/1.mp3',
  coverUrl: '',
  duration: '15',
}

it('plays a track without a queue and without opening the player, and restarts it after its end', () => {
  const { preview, isPreviewPlaying, previewDuration, seekPreview } = usePlayerPreview()
  expect([previewDuration(track), isPreviewPlaying(track)]).toEqual([15, false])
  seekPreview(track, 5)
  expect(player.seekTo).not.toHaveBeenCalled()

  preview(track)
  expect(player.handlePlaySong.mock.calls[0][2]).toEqual({
    source: 'mine',
    queuePolicy: 'standalone',
  })
  expect(player.setIsPlayerExpanded).toHaveBeenLastCalledWith(false)
  expect(isPreviewPlaying(track)).toBe(true)
  // The fake reports a duration of 0, so the limit comes from the track's own "15", and 99 becomes
  // 15.
  seekPreview(track, 99)
  expect(player.seekTo).toHaveBeenLastCalledWith(15)

  // Paused at 15 of 15 seconds counts as over, so one seek to 0 precedes the single toggle.
  player.isPlaying.value = false
  player.currentTime.value = 15
  preview(track)
  expect(player.seekTo).toHaveBeenLastCalledWith(0)
  expect(player.togglePlay).toHaveBeenCalledTimes(1)
})

it('recognises a song by its id, even if its address has changed', () => {
  const { preview, isPreviewActive } = usePlayerPreview()
  preview({ ...track, backendId: 7 })
  expect(isPreviewActive({ ...track, backendId: 7, audioUrl: 'signed anew' })).toBe(true)
  // The address is the same, but the playing song has a server id and this track has none.
  expect(isPreviewActive(track)).toBe(false)
})
