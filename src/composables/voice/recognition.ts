/** The state of speech recognition, for the screen. */
import { ref } from 'vue'

export interface RecognitionPreview {
  confirmedText: string
  /** May still change. */
  draftText: string
  displayText: string
}

export const nothingHeard: RecognitionPreview = {
  confirmedText: '',
  draftText: '',
  displayText: '',
}

/** Creates only the state. The code that changes it loads when it may be needed. */
export const createVoiceState = () => ({
  /** The button is held. */
  isListening: ref(false),
  /** The finger is so far up that letting go throws it away. */
  isCanceling: ref(false),
  /** Let go: the last words are awaited. */
  isRecognizing: ref(false),
  /** Recognising takes so long that the user is told. */
  showFinalizing: ref(false),
  recordingDurationMs: ref(0),
  recognitionPreview: ref(nothingHeard),
  /** 0 to 1. */
  audioLevel: ref(0),
  shouldCancelRecording: ref(false),
  /** px: where the finger was put down. */
  startPosY: ref(0),
})

export type VoiceState = ReturnType<typeof createVoiceState>
