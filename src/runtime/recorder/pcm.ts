/** The microphone as a stream of raw samples: 16 bit, mono, little endian, in frames of one size. */
import { getDeviceProfile } from '../device'
import { RuntimeError, unavailable } from '../error'
import framesAddress from './framesProcessor.js?url&no-inline'

export interface PcmOptions {
  sampleRate: number
  /** Default: 40 ms of sound. */
  frameBytes?: number
  onStart(): void
  /** `level`: 0 to 1. */
  onFrame(pcm: Uint8Array, level: number): void
  onError(error: RuntimeError): void
}

export interface PcmCapture {
  /** Resolves when the last frame has been handed over. */
  stop(): Promise<void>
  /** Ends the capture without a result. */
  cancel(): void
}

const LAST_FRAME_WITHIN = 500
/** Even loud speech is far below the highest level. Multiplied by this, it fills most of the meter. */
const LEVEL_GAIN = 4

export function capturePcm(options: PcmOptions): PcmCapture {
  const { sampleRate, frameBytes = Math.round(sampleRate / 25) * 2, onError } = options
  let over = false
  let stream: MediaStream | undefined
  let context: AudioContext | undefined
  let port: MessagePort | undefined
  let lastFrameCame = () => {}

  function close(): void {
    over = true
    stream?.getTracks().forEach((track) => track.stop())
    void context?.close().catch(() => {})
    stream = context = port = undefined
    lastFrameCame()
  }

  function receive({ data }: MessageEvent<Float32Array | 'ended'>): void {
    if (over) return
    if (data === 'ended') lastFrameCame()
    else options.onFrame(toPcm(data), Math.min(1, loudness(data) * LEVEL_GAIN))
  }

  async function open(): Promise<void> {
    stream = await openMicrophone()
    if (over) return close()
    stream.getAudioTracks()[0]?.addEventListener('ended', () => {
      if (!over) fail(new RuntimeError('recorder:fail microphone lost'))
    })
    context = new AudioContext({ sampleRate })
    await context.audioWorklet.addModule(framesAddress)
    if (over) return close()
    const node = new AudioWorkletNode(context, 'frames', {
      processorOptions: { samples: frameBytes / 2 },
    })
    port = node.port
    port.addEventListener('message', receive)
    // Connected to the speaker, because browsers only run nodes that are. This one plays silence.
    context.createMediaStreamSource(stream).connect(node).connect(context.destination)
    await context.resume()
    if (over) return close()
    options.onStart()
    port?.start() // frames wait until the start was reported
  }

  function fail(error: unknown): void {
    const told = over
    close()
    if (!told) onError(describeFailure(error))
  }

  open().catch(fail)

  return {
    async stop() {
      if (!port) return close() // still opening: `open` then releases the microphone
      await new Promise<void>((resolve) => {
        lastFrameCame = resolve
        setTimeout(resolve, LAST_FRAME_WITHIN)
        port?.postMessage('end')
      })
      close()
    },
    cancel: close,
  }
}

async function openMicrophone(): Promise<MediaStream> {
  const permission = getDeviceProfile().permissions['android.permission.RECORD_AUDIO'] ?? 'ask'
  if (permission.startsWith('denied')) throw refused()
  if (!navigator.mediaDevices) throw unavailable('recorder')
  return navigator.mediaDevices.getUserMedia({ audio: { channelCount: 1 } })
}

const refused = () => new RuntimeError('recorder:fail auth deny permission', { reason: 'refused' })

function describeFailure(error: unknown): RuntimeError {
  if (error instanceof RuntimeError) return error
  const { name, message } = error instanceof Error ? error : new Error(String(error))
  if (name === 'NotAllowedError' || name === 'SecurityError') return refused()
  if (name === 'NotFoundError') {
    return new RuntimeError('recorder:fail no microphone', { reason: 'unavailable', cause: error })
  }
  return new RuntimeError(`recorder:fail ${message}`, { cause: error })
}

function toPcm(samples: Float32Array): Uint8Array {
  const bytes = new DataView(new ArrayBuffer(samples.length * 2))
  samples.forEach((sample, index) => {
    const value = Math.max(-1, Math.min(1, sample))
    bytes.setInt16(index * 2, Math.round(value * (value < 0 ? 0x8000 : 0x7fff)), true)
  })
  return new Uint8Array(bytes.buffer)
}

function loudness(samples: Float32Array): number {
  return Math.sqrt(samples.reduce((sum, sample) => sum + sample * sample, 0) / samples.length)
}
