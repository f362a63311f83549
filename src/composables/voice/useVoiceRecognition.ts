/** Speech input by holding a button: the state for the screen, and the text after letting go. */
import { onScopeDispose, watch } from 'vue'
import { claimExclusiveAudio } from '@/composables/player/exclusiveAudio'
import { translate } from '@/locales/translate'
import { openAppSettings } from '@/runtime/device'
import { showModal, showToast } from '@/runtime/feedback'
import { takeBackKey } from '@/runtime/lifecycle'
import { storage } from '@/runtime/storage'
import { logservClient } from '@/services/logserv'
import { latestOnly } from '@/utils/latestOnly'
import { singleFlight } from '@/utils/singleFlight'
import { detectAppPlatform } from '@/utils/systemInfo'
import { createVoiceState, nothingHeard, type VoiceState } from './recognition'
import type { RecognitionError, StopReason } from './recognizer'
import { sharedRecognizer } from './sharedRecognizer'
import { touchHeight } from './touchHeight'
import { classifyVoiceError, voiceErrorTexts } from './voiceErrors'

/** Set at the first start. The phone itself asks for the microphone then, so the app doesn't ask as well. */
const PROMPTED_KEY = 'voice_microphone_permission_requested_v1'
const TICK_MS = 200
const FINALIZING_AFTER = 300

function isFirstStart(): boolean {
  if (storage.get(PROMPTED_KEY)) return false
  storage.keep(PROMPTED_KEY, 1)
  return true
}

/** Shows one dialog at a time, however many presses are refused. */
const offerSettings = singleFlight(async () => {
  const { confirmed } = await showModal({
    title: translate('ui.voice_recording.turn_on_microphone'),
    content: translate('ui.voice_recording.after_turning_it_on_you_can'),
    confirmText: translate('profile.voice_manager.go_to_settings'),
    cancelText: translate('chat.result.not_yet'),
  })
  if (confirmed) await openAppSettings()
})

export interface VoiceRecognitionOptions {
  onResult?(text: string): void
  /** Called instead of showing a toast. */
  onError?(text: string): void
  onCancel?(): void
  /** Distance in px that the finger has to move up to cancel. */
  cancelThreshold?: number
  state?: VoiceState
}

export function useVoiceRecognition({
  onResult,
  onError = (text) => showToast(text),
  onCancel,
  cancelThreshold = 50,
  state = createVoiceState(),
}: VoiceRecognitionOptions = {}) {
  const begin = latestOnly()
  /** True while the recogniser is working for this composer. */
  let isActive = false
  let isDisposed = false
  let ticker: ReturnType<typeof setInterval> | undefined
  let finalizing: ReturnType<typeof setTimeout> | undefined

  function rest({ keepsText = false } = {}) {
    isActive = false
    clearInterval(ticker)
    clearTimeout(finalizing)
    state.isListening.value = state.isCanceling.value = state.isRecognizing.value = false
    state.showFinalizing.value = false
    if (keepsText) return
    state.recognitionPreview.value = nothingHeard
    state.audioLevel.value = 0
  }

  /** The text that was shown so far; empty while the finger is cancelling. */
  const shownText = () =>
    state.shouldCancelRecording.value ? '' : state.recognitionPreview.value.displayText.trim()

  function report(error: RecognitionError, isFirst: boolean, isKept: boolean) {
    const category = classifyVoiceError(error)
    const isTold = !state.shouldCancelRecording.value && category !== 'conflict' && !isKept
    logservClient.track('voice_input_error', {
      error_code: error.code ?? '',
      error_category: category,
      error_phase: error.phase,
      duration_ms: error.durationMs,
      user_notified: isTold,
      platform: detectAppPlatform(),
    })
    if (!isTold) return
    const text = voiceErrorTexts[category]
    if (text) onError(translate(text))
    else if (!isFirst) void offerSettings()
  }

  async function startListening(startY = 0): Promise<boolean> {
    if (isDisposed || isActive) return false
    const isLatest = begin()
    const isFirst = isFirstStart()
    const isHeard = () => isLatest() && !state.shouldCancelRecording.value
    rest()
    state.shouldCancelRecording.value = false
    state.recordingDurationMs.value = 0
    state.startPosY.value = startY
    state.isListening.value = isActive = true
    claimExclusiveAudio(cancelListening) // the microphone would hear other sounds

    return sharedRecognizer.startRecognition({
      callbacks: {
        onStart() {
          const startedAt = Date.now()
          ticker = setInterval(() => {
            state.recordingDurationMs.value = Date.now() - startedAt
          }, TICK_MS)
        },
        onAudioLevel: (level) => isHeard() && (state.audioLevel.value = level),
        onPartialResult: (preview) => isHeard() && (state.recognitionPreview.value = preview),
        onRecognizing() {
          clearInterval(ticker)
          state.isListening.value = state.isCanceling.value = false
          state.isRecognizing.value = true
          finalizing = setTimeout(() => (state.showFinalizing.value = true), FINALIZING_AFTER)
        },
        onResult(text) {
          rest({ keepsText: true })
          if (isHeard() && text.trim()) onResult?.(text.trim())
        },
        onCancel() {
          rest()
          onCancel?.()
        },
        onError(error) {
          const shown = isLatest() ? shownText() : ''
          rest()
          if (shown) onResult?.(shown)
          report(error, isFirst, shown !== '')
        },
      },
    })
  }

  function end(reason: StopReason): boolean {
    if (reason !== 'complete') state.shouldCancelRecording.value = true
    if (!isActive) return false
    const isStopped = sharedRecognizer.stopRecognition(reason)
    if (sharedRecognizer.isIdle()) rest()
    return isStopped
  }
  const cancelListening = () => end('cancel')

  /** Frees the microphone at once for a call, another app or another page. The shown text stays. */
  function interruptListening() {
    if (!isActive) return
    const shown = shownText()
    cancelListening()
    if (shown) onResult?.(shown)
  }

  function cleanup() {
    isDisposed = true
    end('cleanup')
  }
  onScopeDispose(cleanup)
  watch(
    () => state.isListening.value || state.isRecognizing.value,
    (isBusy, _, onCleanup) => {
      if (isBusy) onCleanup(takeBackKey(() => (interruptListening(), true)))
    },
  )

  return {
    ...state,
    startListening,
    stopListening: () => end(state.shouldCancelRecording.value ? 'cancel' : 'complete'),
    cancelListening,
    interruptListening,
    /** Cancels the recording while the finger is moved up, and keeps it if the finger comes down again. */
    handleTouchMoveRecording(event: Event) {
      const height = touchHeight(event)
      if (!state.isListening.value || !height || !state.startPosY.value) return
      const isAway = state.startPosY.value - height > cancelThreshold
      state.isCanceling.value = state.shouldCancelRecording.value = isAway
    },
    cleanup,
  }
}
