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
  /** The finger is so far up that letting go cancels the recording. */
  isCanceling: ref(false),
  /** The button was released, and the last words are awaited. */
  isRecognizing: ref(false),
  /** Recognising takes long, so a hint is shown. */
  showFinalizing: ref(false),
  recordingDurationMs: ref(0),
  recognitionPreview: ref(nothingHeard),
  /** 0 to 1. */
  audioLevel: ref(0),
  shouldCancelRecording: ref(false),
  /** Height in px at which the finger went down. */
  startPosY: ref(0),
})

export type VoiceState = ReturnType<typeof createVoiceState>
