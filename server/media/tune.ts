/** Recognises the tune that somebody hums. */
import { runFfmpeg } from './ffmpeg'

const RATE = 8000
const FRAME = 512
const LONGEST_S = 30
/** The range of a voice, from 500 down to 80 Hz, as periods in samples. */
const PERIODS = [16, 100] as const
const QUIET = 250

export interface Tune {
  seconds: number
  /** Number of sung notes. */
  notes: number
  isLow: boolean
  ends: 'higher' | 'lower' | 'home'
}

/** The pitch in semitones; undefined for silence and noise. */
function pitchOf(frame: Int16Array): number | undefined {
  const energy = frame.reduce((sum, value) => sum + value * value, 0)
  if (energy / frame.length < QUIET * QUIET) return undefined
  const likeness: number[] = []
  for (let period = PERIODS[0]; period <= PERIODS[1]; period++) {
    let shared = 0
    for (let at = 0; at + period < frame.length; at++) shared += frame[at]! * frame[at + period]!
    likeness.push((shared / energy) * (frame.length / (frame.length - period)))
  }
  // Takes the first high peak, not the highest. Twice the period matches as well, and after rounding sometimes better.
  const most = Math.max(...likeness)
  const peak = likeness.findIndex(
    (one, at) => one > most * 0.85 && one >= (likeness[at + 1] ?? 0) && at > 0,
  )
  return most > 0.7 && peak > 0 ? 12 * Math.log2(RATE / (PERIODS[0] + peak) / 220) : undefined
}

export async function hearTune(sound: Uint8Array): Promise<Tune> {
  const bytes = await runFfmpeg({
    args: ['-i', 'sound', '-vn', '-ac', '1', '-ar', String(RATE), '-f', 's16le', 'samples'],
    inputs: { sound },
    output: 'samples',
  })
  const samples = new Int16Array(bytes.slice().buffer, 0, bytes.length >> 1)
  const frames = Math.floor(Math.min(samples.length, LONGEST_S * RATE) / FRAME)
  const notes: number[] = []
  let last: number | undefined
  for (let index = 0; index < frames; index++) {
    const pitch = pitchOf(samples.subarray(index * FRAME, (index + 1) * FRAME))
    // a new note must last for two frames
    const isHeld = pitch !== undefined && last !== undefined && Math.abs(pitch - last) < 0.7
    if (isHeld && Math.abs(pitch - (notes.at(-1) ?? Infinity)) > 0.8) notes.push(pitch)
    last = pitch
  }
  const step = (notes.at(-1) ?? 0) - (notes[0] ?? 0)
  return {
    seconds: Math.round(samples.length / RATE),
    notes: notes.length,
    isLow: notes.reduce((sum, note) => sum + note, 0) < 0,
    ends: step > 1 ? 'higher' : step < -1 ? 'lower' : 'home',
  }
}
