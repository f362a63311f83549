/*
 * Plays a song of 190 s up to second 57 and checks the event sent on leaving. The song is set
 * first, because the watcher in `usePlayAnalytics` records it at once. The fake clock then has to
 * run for longer than 57 s, as the reported time is capped by the time that has passed.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { effectScope, nextTick } from 'vue'
import { usePlayer } from '@/composables/player/usePlayer'
import { logservClient } from '@/services/logserv'
import type { ClientSong } from '@/services/songMapper'
import { usePlayAnalytics } from './playAnalytics'

beforeEach(() => void vi.useFakeTimers())

it('reports how much of a song was played when the user leaves it', async () => {
  const track = vi.spyOn(logservClient, 'track').mockReturnValue()
  const { currentSong, currentTime, duration } = usePlayer()
  currentSong.value = { id: '7', title: 'Porch Light', duration: '03:10' } as ClientSong
  duration.value = 190
  const scope = effectScope()
  const { trackLeaving } = scope.run(usePlayAnalytics)!
  vi.advanceTimersByTime(60_000)
  currentTime.value = 57
  // The watcher notes the new position only when Vue flushes; without this the event would report
  // 0 seconds.
  await nextTick()
  trackLeaving()
  scope.stop()
  expect(track.mock.lastCall).toEqual([
    'player_song_play_interrupted',
    expect.objectContaining({ song_id: '7', play_duration: 57, play_percentage: 30 }),
  ])
})
