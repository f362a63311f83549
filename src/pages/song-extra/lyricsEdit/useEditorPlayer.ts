/** Controls the player while the edited song is in it. */
import { computed } from 'vue'
import { songDurationSeconds } from '@/composables/player/songDuration'
import { usePlayer } from '@/composables/player/usePlayer'
import { translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import type { ClientSong } from '@/services/songMapper'

export type EditorPlayer = ReturnType<typeof useEditorPlayer>

export function useEditorPlayer(
  song: () => ClientSong | undefined,
  /** The song's length from the server; 0 if unknown. */
  seconds: () => number,
) {
  const player = usePlayer()
  const isCurrent = computed(() => {
    const edited = song()
    return edited !== undefined && player.currentSong.value?.id === edited.id
  })
  const isPlaying = computed(() => isCurrent.value && player.isPlaying.value)
  /** In seconds. */
  const position = computed(() => (isCurrent.value ? player.currentTime.value : 0))
  const duration = computed(
    () => (isCurrent.value && player.duration.value) || seconds() || songDurationSeconds(song()),
  )

  /** Returns false, and tells the user, if another song is in the player. */
  function requireCurrent(): boolean {
    if (!isCurrent.value) showToast(translate('song_extra.lyrics_edit.please_play_this_song_first'))
    return isCurrent.value
  }

  return {
    isCurrent,
    isPlaying,
    position,
    duration,
    requireCurrent,
    /** The song's position, also exact between two updates of the player, so that no tap is recorded late. */
    nowMs(): number {
      const seconds = isPlaying.value ? player.getSmoothCurrentTime() : position.value
      return Math.max(0, Math.round(seconds * 1000))
    },
    toggle(): void {
      const edited = song()
      if (isCurrent.value) return player.togglePlay()
      if (!edited?.audioUrl) {
        return showToast(translate('song_extra.lyrics_edit.audio_is_temporarily_unavailable'))
      }
      player.handlePlaySong(edited, true, { queuePolicy: 'standalone' })
    },
    seek(seconds: number): void {
      if (requireCurrent()) player.seekTo(seconds)
    },
  }
}
