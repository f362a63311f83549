/** Analytics events about listening in the player. */
import { watch } from 'vue'
import { songDurationSeconds } from '@/composables/player/songDuration'
import { usePlayer } from '@/composables/player/usePlayer'
import { usePage } from '@/runtime/lifecycle'
import { logservClient } from '@/services/logserv'
import type { ClientSong } from '@/services/songMapper'

const MINUTE = 60

export const songEvent = (action: string, song?: ClientSong) => ({
  action,
  page: 'player_page',
  object_type: 'song',
  object_id: song?.id ?? '',
  song_id: song?.id ?? '',
})

export function usePlayAnalytics() {
  const { currentSong, currentTime, duration, isPlaying, currentPlaybackId } = usePlayer()
  const { isVisible } = usePage()
  // What is known of the song being listened to. It is kept apart from the player's state, so that
  // after a change of song the event can still describe the former one.
  let shown: { song: ClientSong; playId: string; since: number; seconds: number } | undefined
  let isMinuteSent = false

  function trackPlayInterrupted(): void {
    if (!shown) return
    const { song, playId, since, seconds } = shown
    // After a seek forward the position is ahead of the time spent listening, so the smaller value
    // counts: at position 120 after 30 s, 30 is reported.
    const played = Math.min(seconds, (Date.now() - since) / 1000)
    const length = songDurationSeconds(song)
    logservClient.track('player_song_play_interrupted', {
      ...songEvent('song_play_interrupted', song),
      play_id: playId,
      song_name: song.title,
      play_duration: Math.round(played),
      play_percentage: length > 0 ? Math.round((played / length) * 100) : 0,
    })
  }

  watch(
    [currentSong, currentTime, isPlaying],
    ([song, time]) => {
      if (!song || !isVisible.value) return // another screen reports it
      if (shown?.song.id !== song.id) {
        if (time > 3) trackPlayInterrupted()
        shown = { song, playId: currentPlaybackId.value, since: Date.now(), seconds: 0 }
        isMinuteSent = false
      }
      shown.seconds = time
      // Clock time since the song was first seen here, pauses included. It is compared only when a
      // watched value changes, so the event goes out with the first such change after a full
      // minute.
      const elapsed = (Date.now() - shown.since) / 1000
      if (isMinuteSent || !isPlaying.value || elapsed < MINUTE) return
      // The position keeps changing after that minute, and without the flag each change would send
      // the event again. A new song clears it.
      isMinuteSent = true
      logservClient.track('player_song_play_one_minute', {
        ...songEvent('song_play_one_minute', song),
        play_id: currentPlaybackId.value,
        song_name: song.title,
        actual_play_duration: Math.round(elapsed),
        current_time: Math.round(time),
      })
    },
    { immediate: true },
  )

  return {
    /** Reports that the user leaves the song, or its screen, in the middle. */
    trackLeaving(): void {
      // The first 3 s and the last half second don't count as the middle: a song of 190 s is
      // reported between 3 and 189.5. With a duration of 0 nothing is reported.
      const isInside = currentTime.value > 3 && currentTime.value < duration.value - 0.5
      if (isInside) trackPlayInterrupted()
    },
  }
}
