/** Delivers the microphone's sound frame by frame. Frames of an earlier start are ignored. */
import { getPlugin } from '@/native'
import { requestPermissions } from '@/runtime/device'
import { fromBase64 } from '@/runtime/digest'
import { detectAppPlatform } from '@/utils/systemInfo'

const MICROPHONE = 'android.permission.RECORD_AUDIO'

export interface PcmFrame {
  data: Uint8Array
  level: number
}

export interface CaptureHandle {
  stop(): Promise<void>
  cancel(): void
}

export interface AudioCapture {
  start(
    maxDurationMs: number,
    onFrame: (frame: PcmFrame) => void,
    onError: (error: unknown) => void,
  ): Promise<CaptureHandle>
  /** Cancels a start that isn't recording yet. */
  cancelPending(): void
}

/** On other platforms, the capture itself asks the user. */
async function askOnAndroid(): Promise<void> {
  if (detectAppPlatform() !== 'android') return
  const { granted } = await requestPermissions([MICROPHONE]).catch(() => ({ granted: [] }))
  // `start` in recognizer.ts looks for the word "permission" in the message to report the phase
  // `permission`, so the word must stay. A request that fails ends here too.
  if (!granted.some((name) => name === MICROPHONE))
    throw new Error('microphone permission required')
}

function findPlugin() {
  const plugin = getPlugin('qovaRealtimeAudio')
  try {
    if (plugin?.isRealtimeAudioAvailableByJs()) return plugin
  } catch {
    // A plugin that fails here is treated as missing.
  }
  console.error('[VoiceRecognition] native realtime audio module unavailable')
  // `describe` in recognizer.ts copies the key into the error that the screen gets.
  throw Object.assign(new Error('native realtime audio module unavailable'), {
    errorKey: 'ASR_UNAVAILABLE',
  })
}

const overtaken = () => new Error('realtime audio start cancelled')

export function createRealtimeAudioCapture(): AudioCapture {
  // Number of the latest start. Starts and cancellations raise it, so a callback with an older
  // number knows that it is overtaken. Start 1 followed by `cancelPending` gives 2, and a late
  // `onStart` of start 1 then finds 1 !== 2.
  let newest = 0
  // Rejects a start that waits for the plugin. Unset while the permission is being asked; such a
  // start notices the new number after the answer and throws by itself.
  let failPending: ((error: Error) => void) | undefined

  return {
    async start(maxDurationMs, onFrame, onError) {
      const own = ++newest
      const isCurrent = () => own === newest
      const plugin = findPlugin()
      await askOnAndroid()
      if (!isCurrent()) throw overtaken()

      const handle: CaptureHandle = {
        stop: () =>
          new Promise((resolve, reject) => {
            plugin.stopRealtimeAudioByJs({
              onSuccess: resolve,
              onError: (message) => reject(new Error(message)),
            })
          }),
        cancel() {
          if (isCurrent()) newest++
          plugin.cancelRealtimeAudioByJs()
        },
      }
      return new Promise((resolve, reject) => {
        failPending = reject
        let hasStarted = false
        plugin.startRealtimeAudioByJs({
          maxDurationMs,
          onStart() {
            // The plugin can begin after the cancellation, so the microphone that has just opened
            // is closed again.
            if (!isCurrent()) return plugin.cancelRealtimeAudioByJs()
            hasStarted = true
            failPending = undefined
            resolve(handle)
          },
          onFrame(base64, level) {
            if (!isCurrent()) return
            // An error in the receiver is reported through `onError` and doesn't escape into the
            // plugin's callback.
            try {
              onFrame({ data: fromBase64(base64), level })
            } catch (error) {
              onError(error)
            }
          },
          onError(message) {
            if (!isCurrent()) return
            const error = new Error(message || 'native realtime audio failed')
            // Once the recording has started, the promise is settled and a rejection would go
            // unnoticed, so later errors take the callback.
            if (hasStarted) return onError(error)
            failPending = undefined
            reject(error)
          },
        })
      })
    },

    cancelPending() {
      // Raised first, so that whatever the plugin still reports about the old start is ignored.
      newest++
      failPending?.(overtaken())
      failPending = undefined
      getPlugin('qovaRealtimeAudio')?.cancelRealtimeAudioByJs()
    },
  }
}
