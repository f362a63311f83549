/** Plays the recordings and videos of a conversation's messages, one at a time. */
import { computed, ref } from 'vue'
import { useAudioPreview } from '@/composables/player/useAudioPreview'
import { translate } from '@/locales/translate'
import { onPageHide } from '@/runtime/lifecycle'

/**
 * Marks the preview keys set here, so that `playingAudioUrl` can tell them from other keys and get
 * the address back: 'chat-attachment:a.mp3' gives 'a.mp3', and a key without the prefix gives ''.
 * Starting a video stops the audio first, and hiding the page clears `videoUrl`.
 */
const CLIP = 'chat-attachment:'

export function useAttachmentPlayback() {
  const { activeKey, status, toggle, stop } = useAudioPreview()
  const videoUrl = ref('')
  onPageHide(() => (videoUrl.value = ''))

  return {
    playingAudioUrl: computed(() => {
      const isOn = ['loading', 'seeking', 'playing'].includes(status.value)
      return isOn && activeKey.value.startsWith(CLIP) ? activeKey.value.slice(CLIP.length) : ''
    }),
    playAudio(src: string) {
      const errorMessage = translate('chat.container.audio_playback_failed')
      void toggle({ key: CLIP + src, src, errorMessage, stopOnSameKey: true })
    },
    videoUrl,
    playVideo(url: string) {
      stop()
      videoUrl.value = url
    },
  }
}
