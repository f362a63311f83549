/** A song as a WAV file, which can be read while it is still being rendered. */
import { setTimeout } from 'node:timers/promises'
import type { ByteRange } from '../ranges'
import type { Arrangement } from './arrangement'
import { keptLately } from './keptLately'
import { CHANNELS, renderSong, type Part } from './music/mix'
import { SAMPLE_RATE } from './music/tones'

const HEADER_BYTES = 44
const FRAME_BYTES = CHANNELS * 2
const CHUNK_BYTES = 64 * 1024
/**
 * Pause between two chunks. It limits the speed to 50 Mbit a second, because sending much at once would hold up the
 * app.
 */
const CHUNK_MS = 10
/** Renders in slices, so that the server can answer other requests in between. */
const SLICE_MS = 4

function wavHeader(dataBytes: number): Uint8Array {
  const header = new DataView(new ArrayBuffer(HEADER_BYTES))
  const text = (at: number, letters: string) => {
    for (const [index, letter] of [...letters].entries()) {
      header.setUint8(at + index, letter.charCodeAt(0))
    }
  }
  text(0, 'RIFF')
  header.setUint32(4, HEADER_BYTES - 8 + dataBytes, true)
  text(8, 'WAVEfmt ')
  header.setUint32(16, 16, true)
  header.setUint16(20, 1, true)
  header.setUint16(22, CHANNELS, true)
  header.setUint32(24, SAMPLE_RATE, true)
  header.setUint32(28, SAMPLE_RATE * FRAME_BYTES, true)
  header.setUint16(32, FRAME_BYTES, true)
  header.setUint16(34, 16, true)
  text(36, 'data')
  header.setUint32(40, dataBytes, true)
  return new Uint8Array(header.buffer)
}

export class Recording {
  readonly length: number
  private readonly bytes: Uint8Array
  private written = HEADER_BYTES
  private readonly waiting = new Set<() => void>()

  constructor(arrangement: Arrangement, part: Part) {
    const dataBytes = arrangement.duration * SAMPLE_RATE * FRAME_BYTES
    this.length = HEADER_BYTES + dataBytes
    this.bytes = new Uint8Array(this.length)
    this.bytes.set(wavHeader(dataBytes))
    const pieces = renderSong(arrangement, part)
    setImmediate(() => this.continue(pieces))
  }

  private continue(pieces: Generator<Int16Array, void>): void {
    const until = performance.now() + SLICE_MS
    while (performance.now() < until && this.written < this.length) {
      const piece = pieces.next().value
      if (!piece) break
      this.bytes.set(new Uint8Array(piece.buffer), this.written)
      this.written += piece.byteLength
    }
    for (const wake of this.waiting) wake()
    this.waiting.clear()
    if (this.written < this.length) setImmediate(() => this.continue(pieces))
  }

  /** Waits until the whole file is rendered. */
  async whole(): Promise<Uint8Array> {
    while (this.written < this.length) await this.more()
    return this.bytes
  }

  /** A part of the song, in ms. The header gives the length of the whole song, which FFmpeg ignores. */
  async part(start: number, end: number): Promise<Uint8Array> {
    const byteAt = (ms: number) =>
      Math.min(this.length, HEADER_BYTES + Math.round((ms / 1000) * SAMPLE_RATE) * FRAME_BYTES)
    while (this.written < byteAt(end)) await this.more()
    return Buffer.concat([
      this.bytes.subarray(0, HEADER_BYTES),
      this.bytes.subarray(byteAt(start), byteAt(end)),
    ])
  }

  private more(): Promise<void> {
    return new Promise((resolve) => this.waiting.add(resolve))
  }

  read({ start, end }: ByteRange): ReadableStream<Uint8Array> {
    let position = start
    return new ReadableStream({
      pull: async (stream) => {
        while (this.written <= position) await this.more()
        const next = Math.min(end, this.written, position + CHUNK_BYTES)
        // Sends a copy, because the reader may transfer the buffer, and the recording would lose it.
        stream.enqueue(this.bytes.slice(position, next))
        position = next
        if (position >= end) stream.close()
        else await setTimeout(CHUNK_MS)
      },
    })
  }
}

const recordings = keptLately<Recording>(6)

export const recordingName = ({ seed, style, duration }: Arrangement, part: Part = 'all') =>
  `${seed} ${style} ${duration} ${part}`

/** The recording of an arrangement. Recordings not used lately are dropped. */
export const recordingOf = (arrangement: Arrangement, part: Part = 'all'): Recording =>
  recordings(recordingName(arrangement, part), () => new Recording(arrangement, part))
