/** The song under the lyrics that are edited, as far as it is the one that plays. */
import { computed } from 'vue'
import { songDurationSeconds } from '@/composables/player/songDuration'
import { usePlayer } from '@/composables/usePlayer'
import { translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import type { ClientSong } from '@/services/songMapper'

export type EditorPlayer = ReturnType<typeof useEditorPlayer>

export function useEditorPlayer(
  song: () => ClientSong | undefined,
  /** Its length as the server tells it; 0 when it doesn't. */
  seconds: () => number,
) {
  const player = usePlayer()
  const isCurrent = computed(() => {
    const edited = song()
    return edited !== undefined && player.currentSong.value?.id === edited.id
  })
  const isPlaying = computed(() => isCurrent.value && player.isPlaying.value)
  /** Seconds. */
  const position = computed(() => (isCurrent.value ? player.currentTime.value : 0))
  const duration = computed(
    () => (isCurrent.value && player.duration.value) || seconds() || songDurationSeconds(song()),
  )

  /** False after a word to the user. */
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
    /** Between two reports of the player, too: a tap must not be late. */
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
