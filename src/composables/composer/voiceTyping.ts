/** Turns speech into text while the voice button is pressed. Loaded before the first press. */
import type { Ref } from 'vue'
import { ensureAiConsent } from '@/composables/aiConsent'
import { useAuth } from '@/composables/useAuth'
import type { VoiceState } from '@/composables/voice/recognition'
import { useVoiceRecognition } from '@/composables/voice/useVoiceRecognition'
import { joinRecognitionText } from '@/composables/voice/transcript'
import { translate } from '@/locales/translate'
import { showModal } from '@/runtime/feedback'
import { storage } from '@/runtime/storage'

const CONSENT_KEY = 'voice_asr_consent_v1'

async function ensureSpeechConsent(): Promise<boolean> {
  if (storage.get(CONSENT_KEY) === 'agreed') return true
  const { confirmed } = await showModal({
    title: translate('ui.voice_consent.speech_to_text'),
    content: translate('ui.voice_consent.identified_content_is_encrypted_and_processed'),
    confirmText: translate('ui.voice_consent.agree_to_use'),
    cancelText: translate('chat.result.not_yet'),
  })
  if (confirmed) storage.keep(CONSENT_KEY, 'agreed')
  return confirmed
}

/** Appends the heard text, with a space where it needs one. White space typed by the user is kept. */
const append = (text: string, heard: string) =>
  !text || /\s$/.test(text) ? text + heard : joinAtEnd(text, heard)

const joinAtEnd = (text: string, heard: string) =>
  text + joinRecognitionText([text.at(-1)!, heard]).slice(1)

export function createVoiceTyping(text: Ref<string>, state: VoiceState, requestLogin: () => void) {
  const recognition = useVoiceRecognition({
    state,
    onResult: (heard) => (text.value = append(text.value, heard)),
  })

  return {
    stop: recognition.stopListening,
    cancel: recognition.cancelListening,
    interrupt: recognition.interruptListening,
    move: recognition.handleTouchMoveRecording,
    /** Checks after each question whether the button is still held, as the answers take time. */
    async start(height: number, isHeld: () => boolean): Promise<void> {
      if (!(await ensureAiConsent()) || !isHeld()) return
      if (!useAuth().isAuthenticated()) return requestLogin()
      if (!(await ensureSpeechConsent()) || !isHeld()) return
      const isRecording = await recognition.startListening(height)
      if (isRecording && !isHeld()) recognition.cancelListening()
    },
  }
}
