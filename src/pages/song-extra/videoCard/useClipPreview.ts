/** Plays the chosen clip. If the user moves the clip meanwhile, it plays again from its new start. */
import { computed, type Ref } from 'vue'
import { useAudioPreview } from '@/composables/player/useAudioPreview'
import { translate } from '@/locales/translate'
import type { ClientSong } from '@/services/songMapper'
import type { AudioRange } from '@/utils/audioRange'

export function useClipPreview(song: Ref<ClientSong | undefined>, range: Ref<AudioRange>) {
  const preview = useAudioPreview()
  const isBusy = computed(() => ['loading', 'seeking'].includes(preview.status.value))
  let wasPlaying = false
  let hasChanged = false

  function toggle(): void {
    // A tap during a drag cancels the restart that endDrag would make.
    wasPlaying = false
    const { id = '', audioUrl = '' } = song.value ?? {}
    if (!audioUrl || isBusy.value) return
    preview.toggle({
      key: `video-card:${id}`,
      src: audioUrl,
      startTime: range.value.start,
      endTime: range.value.end,
      stopOnSameKey: true,
      showErrorToast: true,
      errorMessage: translate('song_extra.video_gen.this_music_is_temporarily_unavailable_for'),
    })
  }

  function beginDrag(): void {
    wasPlaying = preview.isPlaying.value
    hasChanged = false
    // Sound that is still loading would begin at the old start, so it is stopped. It doesn't count
    // as playing and isn't started again.
    if (isBusy.value) preview.stop()
  }

  function change(next: AudioRange): void {
    hasChanged = true
    // Stops at the first real change and not when the drag begins, so a touch that moves nothing
    // lets the music play on.
    if (wasPlaying && preview.isPlaying.value) preview.stop()
    range.value = next
  }

  function endDrag(): void {
    const playsOn = wasPlaying && hasChanged
    wasPlaying = false
    hasChanged = false
    // Runs after the flags are cleared, and reads the range that change has set. As change has
    // stopped the sound, toggle starts it and doesn't switch it off.
    if (playsOn) toggle()
  }

  return {
    isBusy,
    isPlaying: preview.isPlaying,
    currentTime: preview.currentTime,
    stop: preview.stop,
    toggle,
    beginDrag,
    change,
    endDrag,
  }
}
