/** Records speech for live recognition: frames of 40 ms at 16,000 Hz, as the service expects them. */
import { toBase64 } from '@/runtime/digest'
import type { RuntimeError } from '@/runtime/error'
import { capturePcm, type PcmCapture } from '@/runtime/recorder'

export interface RealtimeAudioPlugin {
  isRealtimeAudioAvailableByJs(): boolean
  startRealtimeAudioByJs(options: {
    maxDurationMs: number
    onStart(): void
    /** 1,280 bytes as Base64 text; `level` from 0 to 1. */
    onFrame(base64: string, level: number): void
    onError(message: string): void
  }): void
  stopRealtimeAudioByJs(options: { onSuccess(): void; onError(message: string): void }): void
  cancelRealtimeAudioByJs(): void
}

const SAMPLE_RATE = 16_000
/**
 * 40 ms at 16,000 Hz are 640 samples, and at 2 bytes each that makes 1,280 bytes. A change of the
 * rate or of the frame's length has to change this number too.
 */
const FRAME_BYTES = 1280

export function createRealtimeAudio(): RealtimeAudioPlugin {
  let capture: PcmCapture | undefined
  let limit: ReturnType<typeof setTimeout> | undefined

  // Forgets the recording and its time limit before the caller stops or cancels it. A second call
  // gets `undefined`, so the `?.` after each call makes a repeated stop or cancel harmless.
  function end(): PcmCapture | undefined {
    const ended = capture
    capture = undefined
    clearTimeout(limit)
    return ended
  }

  return {
    isRealtimeAudioAvailableByJs: () =>
      typeof AudioWorkletNode !== 'undefined' && Boolean(navigator.mediaDevices),

    startRealtimeAudioByJs({ maxDurationMs, onStart, onFrame, onError }) {
      // One recording at a time: an earlier one is cancelled, and its timer can't end the new one.
      end()?.cancel()
      capture = capturePcm({
        sampleRate: SAMPLE_RATE,
        frameBytes: FRAME_BYTES,
        onStart() {
          // The limit counts from the actual start, so time spent waiting for the microphone
          // doesn't shorten the recording.
          limit = setTimeout(() => void end()?.stop(), maxDurationMs)
          onStart()
        },
        onFrame: (pcm, level) => onFrame(toBase64(pcm), level),
        onError(error) {
          end()
          onError(describe(error))
        },
      })
    },

    async stopRealtimeAudioByJs({ onSuccess }) {
      // Without a recording there is nothing to wait for, and `onSuccess` is still called.
      await end()?.stop()
      onSuccess()
    },

    cancelRealtimeAudioByJs() {
      end()?.cancel()
    },
  }
}

function describe({ errMsg, reason }: RuntimeError): string {
  return reason === 'refused' ? 'microphone permission denied' : errMsg
}
