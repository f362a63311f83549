/**
 * Recognises the speech of one press of the voice button. The server signs an address, the microphone's
 * frames go there, and sentences come back. There are no retries: the user presses again.
 */
import { asRecord } from '@/utils/serverFields'
import { createFrameSender } from './frameSender'
import type { AudioCapture, CaptureHandle, PcmFrame } from './realtimeAudioCapture'
import type { RecognitionPreview } from './recognition'
import type { ConnectSpeech, SpeechSocket } from './speechSocket'
import { createTranscript, readSpeechMessage, type SpeechMessage } from './transcript'

/**
 * Bounds in ms for the length of a recording. A requested duration is moved into them: 100 becomes
 * 800, and 90,000 becomes 58,000.
 */
const SHORTEST = 800
const LONGEST = 58_000
/** Longest time in ms from the last sound to the last word. */
const FINAL_WITHIN = 3_500

type Phase = 'start' | 'permission' | 'recording' | 'stop' | 'recognize'

export interface RecognitionError {
  code?: number
  errorKey?: string
  technicalMessage: string
  phase: Phase
  /**
   * Counted from the press until the microphone runs, and from the microphone's start after that.
   */
  durationMs: number
}

export interface RecognitionCallbacks {
  onStart?(): void
  /** The microphone is off, and the last words are awaited. */
  onRecognizing?(): void
  onPartialResult?(preview: RecognitionPreview): void
  onAudioLevel?(level: number): void
  onResult?(text: string): void
  onError?(error: RecognitionError): void
  onCancel?(): void
}

/** "cleanup" calls no callback. */
export type StopReason = 'complete' | 'cancel' | 'cleanup'

export interface SpeechSession {
  socket_url: string
  max_duration_ms?: number
}

export interface RecognizerParts {
  capture: AudioCapture
  connect: ConnectSpeech
  requestSession(): Promise<SpeechSession>
}

function messageOf(error: unknown): string {
  const { message, errMsg } = asRecord(error)
  return String(message || errMsg || '')
}

const clamp = (value: number, least: number, most: number) => Math.min(Math.max(value, least), most)

/**
 * Looks for the code and the key on the error itself, then in its `data`, where a server's answer
 * may carry them. A code that isn't a number is left out, while 0 is kept.
 */
function describe(error: unknown, phase: Phase, durationMs: number): RecognitionError {
  const { code, errorKey, data } = asRecord(error)
  const answer = asRecord(data)
  const number = Number(code ?? answer.code ?? Number.NaN)
  const key = errorKey || answer.errorKey
  return {
    code: Number.isFinite(number) ? number : undefined,
    errorKey: key ? String(key) : undefined,
    technicalMessage: messageOf(error) || 'realtime voice recognition failed',
    phase,
    durationMs,
  }
}

/**
 * Holds one press from start to end. Its functions share the state below, and whatever arrives
 * late checks `isOver` first, so an attempt reports at most one result or error. `onOver` frees
 * the recognizer for the next press.
 */
function beginAttempt(
  { capture, connect, requestSession }: RecognizerParts,
  limit: number,
  callbacks: RecognitionCallbacks,
  onOver: () => void,
) {
  // Moves only forward. It skips "recording" if the button is released before the connection is
  // open, and any state can go to "over".
  let state: 'starting' | 'recording' | 'finalizing' | 'over' = 'starting'
  let startedAt = Date.now()
  let handle: CaptureHandle | undefined
  let socket: SpeechSocket | undefined
  let durationTimer: ReturnType<typeof setTimeout> | undefined
  let finalTimer: ReturnType<typeof setTimeout> | undefined
  const transcript = createTranscript()
  const sender = createFrameSender({
    onDrained: () => void sayEnd(),
    onError: (error) => fail(error, 'recording'),
  })
  const isOver = () => state === 'over'

  /** Ends everything, so that no microphone stays open. */
  function close() {
    // Set first, so that errors and close events caused by the steps below are no longer reported.
    state = 'over'
    clearTimeout(durationTimer)
    clearTimeout(finalTimer)
    sender.drop()
    // Without a handle the microphone may still be starting, and only the capture can stop that.
    if (handle) handle.cancel()
    else capture.cancelPending()
    socket?.close()
    onOver()
  }

  function fail(error: unknown, phase: Phase) {
    if (isOver()) return
    const described = describe(error, phase, Date.now() - startedAt)
    // Closes before the callback, so that the callback finds the recognizer idle and may start
    // anew.
    close()
    callbacks.onError?.(described)
  }

  function finish(text: string) {
    if (text) {
      close()
      callbacks.onResult?.(text)
    } else {
      const silence = new Error('empty realtime recognition result')
      fail(Object.assign(silence, { errorKey: 'ASR_NO_SPEECH' }), 'recognize')
    }
  }

  /** Uses the confirmed text if the last message is missing. */
  function finishEarly(reason: string) {
    const text = transcript.confirmedText()
    // Confirmed text is enough only after the release. If the connection breaks while the user
    // still speaks, it is an error, as the rest would be missing.
    if (text && state === 'finalizing') finish(text)
    else fail(new Error(reason), 'recognize')
  }

  async function sayEnd() {
    // Set before sending, so that the limit also covers a send that hangs.
    finalTimer = setTimeout(finishEarly, FINAL_WITHIN, 'realtime final result timeout')
    await socket?.send('{"type":"end"}').catch((error: unknown) => fail(error, 'stop'))
  }

  function hear({ data, level }: PcmFrame) {
    if (isOver()) return
    callbacks.onAudioLevel?.(clamp(level, 0, 1))
    try {
      sender.add(data)
    } catch (error) {
      // A frame of the wrong size or a full queue ends the attempt. Leaving out the frame would
      // leave a gap in the speech.
      fail(error, 'recording')
    }
  }

  function read(data: string | ArrayBuffer) {
    if (isOver() || typeof data !== 'string') return
    let message: SpeechMessage
    try {
      message = readSpeechMessage(data)
    } catch {
      return fail({ code: -1, message: 'invalid realtime response' }, 'recognize')
    }
    const { code, message: text, isFinal } = message
    if (code) return fail({ code, message: text || 'realtime service error' }, 'recognize')
    // Added before `isFinal` is looked at, because the last message can bring text of its own.
    transcript.add(message)
    const preview = transcript.preview()
    callbacks.onPartialResult?.(preview)
    if (isFinal) finish(preview.displayText)
  }

  /** Ends the recording `ms` after its start. */
  function endAfter(ms: number) {
    clearTimeout(durationTimer)
    // Subtracts the time already recorded: a limit of 2,000 ms set 500 ms after the start leaves
    // 1,500 ms. A limit that has passed stops at once.
    durationTimer = setTimeout(stop, Math.max(0, startedAt + ms - Date.now()), 'complete')
  }

  async function listen() {
    const started = await capture.start(limit, hear, (error) => fail(error, 'recording'))
    // The attempt ended while the microphone was starting. `close` had no handle then, so the
    // recording is cancelled here.
    if (isOver()) return started.cancel()
    handle = started
    startedAt = Date.now()
    endAfter(limit)
    callbacks.onStart?.()
  }

  async function start(): Promise<boolean> {
    try {
      // Both begin together, so the user can speak before the address is known. The sender keeps
      // the frames until `open`.
      const [session] = await Promise.all([requestSession(), listen()])
      if (isOver()) return false
      const allowed = Number(session.max_duration_ms)
      // A missing limit becomes NaN and fails both comparisons, so `limit` stays. After a release
      // the timer is no longer needed and isn't set again.
      if (state === 'starting' && allowed >= SHORTEST && allowed < limit) endAfter(allowed)
      const line = await connect(session.socket_url, {
        onMessage: read,
        onClose: () => isOver() || finishEarly('realtime socket closed before final result'),
        onError: (error) => fail(error, 'recording'),
      })
      // `close` ran before this connection existed and couldn't close it.
      if (isOver()) {
        line.close()
        return false
      }
      socket = line
      // A release during connecting has already set "finalizing", which must stay. The waiting
      // frames are still sent, followed by the end message.
      if (state === 'starting') state = 'recording'
      sender.open(line)
      return state === 'recording'
    } catch (error) {
      // the plugin and the speech server only use words
      const isRefused = /permission|denied|authorize|auth deny/i.test(messageOf(error))
      fail(error, isRefused ? 'permission' : 'start')
      return false
    }
  }

  /** Returns false if nothing was left to stop. */
  function stop(reason: StopReason): boolean {
    // With no handle there is no recording to finish, so even "complete" just closes, without a
    // callback. "cancel" and "cleanup" also pass while the last words are awaited.
    if (reason !== 'complete' || !handle) {
      close()
      if (reason === 'cancel') callbacks.onCancel?.()
      return true
    }
    // The timer and the finger can both ask for the end; the second request changes nothing.
    if (state === 'finalizing') return false
    state = 'finalizing'
    clearTimeout(durationTimer)
    callbacks.onRecognizing?.()
    // The sound is ended only after the microphone has stopped, because frames that arrive until
    // then still belong to it.
    handle.stop().then(
      () => isOver() || sender.finish(),
      (error: unknown) => fail(error, 'stop'),
    )
    return true
  }

  return { start, stop }
}

export interface Recognizer {
  /** Resolves with true if the microphone is still recording once the speech service is connected. */
  startRecognition(options: {
    duration?: number
    callbacks: RecognitionCallbacks
  }): Promise<boolean>
  stopRecognition(reason?: StopReason): boolean
  isIdle(): boolean
}

/** Serves one press at a time. */
export function createRealtimeRecognizer(parts: RecognizerParts): Recognizer {
  let current: ReturnType<typeof beginAttempt> | undefined

  return {
    async startRecognition({ duration = LONGEST, callbacks }) {
      if (current) {
        // Only the new caller is told. The running attempt goes on.
        const error = { code: -30011, message: 'recognition already active' }
        callbacks.onError?.(describe(error, 'start', 0))
        return false
      }
      const limit = clamp(duration, SHORTEST, LONGEST)
      // Set before `start` runs, so a second press is refused even while the first still waits for
      // permission.
      current = beginAttempt(parts, limit, callbacks, () => (current = undefined))
      return current.start()
    },
    stopRecognition: (reason = 'complete') => current?.stop(reason) ?? false,
    isIdle: () => !current,
  }
}
