/** The phone's one sound recorder. It writes WAV files, whatever format is asked for. */
import type { RuntimeError } from '../error'
import { createEventBus } from '../events'
import { addFile } from '../files'
import { capturePcm, type PcmCapture } from './pcm'
import { createWav } from './wav'

export { capturePcm, type PcmCapture }

/** Low enough for a recording of three minutes to stay below 8 MB. */
const SAMPLE_RATE = 22_050

export interface RecorderOptions {
  /** In ms; reaching it ends the recording. */
  duration: number
  sampleRate?: number
  numberOfChannels?: 1
  encodeBitRate?: number
  format?: 'mp3' | 'wav'
}

export interface Recording {
  /** "" when nothing was recorded. */
  tempFilePath: string
  duration: number
  fileSize: number
}

export interface Recorder {
  start(options: RecorderOptions): void
  stop(): void
  onStart(handler: () => void): () => void
  onStop(handler: (recording: Recording) => void): () => void
  onError(handler: (error: RuntimeError) => void): () => void
}

let events = createEventBus<{ start: undefined; stop: Recording; error: RuntimeError }>()
let current: { capture: PcmCapture; frames: Uint8Array[] } | undefined
let limit: ReturnType<typeof setTimeout> | undefined

function start({ duration }: RecorderOptions): void {
  if (current) return
  const frames: Uint8Array[] = []
  const capture = capturePcm({
    sampleRate: SAMPLE_RATE,
    onStart() {
      limit = setTimeout(stop, duration)
      events.emit('start')
    },
    onFrame: (pcm) => void frames.push(pcm),
    onError(error) {
      if (frames.length) return stop() // keeps the recorded part
      current = undefined
      clearTimeout(limit)
      events.emit('error', error)
    },
  })
  current = { capture, frames }
}

/** Always reports a result, even if recording hasn't begun yet, as callers wait for it. */
async function finish(): Promise<void> {
  if (!current) return
  const { capture, frames } = current
  current = undefined
  clearTimeout(limit)
  await capture.stop()
  const wav = createWav(frames, SAMPLE_RATE)
  const samples = frames.reduce((sum, frame) => sum + frame.length / 2, 0)
  events.emit('stop', {
    tempFilePath: samples ? addFile(wav, 'recording.wav') : '',
    duration: Math.round((samples / SAMPLE_RATE) * 1000),
    fileSize: samples ? wav.size : 0,
  })
}

function stop(): void {
  void finish()
}

const recorder: Recorder = {
  start,
  stop,
  onStart: (handler) => events.on('start', handler),
  onStop: (handler) => events.on('stop', handler),
  onError: (handler) => events.on('error', handler),
}

export function getRecorder(): Recorder {
  return recorder
}

/** Drops a running recording and every handler (tests). */
export function resetRecorder(): void {
  current?.capture.cancel()
  current = undefined
  clearTimeout(limit)
  events = createEventBus()
}
