/** Speech that becomes text in a composer. */
import { ref } from 'vue'
import { nothingHeard } from '@/composables/voice/recognition'

export function useVoiceTyping() {
  return {
    voiceInputEnabled: ref(false),
    isDesktopVoiceInput: ref(false),
    isListening: ref(false),
    isCanceling: ref(false),
    isRecognizing: ref(false),
    showFinalizing: ref(false),
    recordingDurationMs: ref(0),
    recognitionPreview: ref(nothingHeard),
    audioLevel: ref(0),
    shouldCancelRecording: ref(false),
    startPosY: ref(0),
    async startListening(_event: Event) {},
    handleTouchMoveRecording(_event: Event) {},
    stopListening() {},
    cancelListening() {},
    toggleDesktopListening(_event: Event) {},
  }
}
