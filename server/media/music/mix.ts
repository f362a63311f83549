/** Mixes a score piece by piece, so that listeners needn't wait for the whole song. */
import type { Arrangement } from '../arrangement'
import { styles } from '../styles'
import { drumSound, type Drum } from './drums'
import { type Player, playerOf } from './players'
import { Room } from './room'
import { writeScore, type Note } from './score'
import { SAMPLE_RATE, toneOf, type Instrument } from './tones'

export const CHANNELS = 2
const PIECE_FRAMES = 4096
const RELEASE_FRAMES = Math.round(0.07 * SAMPLE_RATE)
const FADE_FRAMES = Math.round(1.8 * SAMPLE_RATE)

/** Brings all styles to about the same loudness. */
const GAIN = 0.9

interface Sounding {
  sound: Float32Array
  /** Position in the note's recording, in frames. */
  position: number
  /** Frames until the key is released. */
  held: number
  left: number
  right: number
}

function soundOf(note: Note): Float32Array {
  return note.pitch === undefined
    ? drumSound(note.sound as Drum)
    : toneOf(note.sound as Instrument, note.pitch)
}

/** Adds one note to the piece. Returns false once the note has ended. */
function addNote(note: Sounding, from: number, left: Float32Array, right: Float32Array): boolean {
  const { sound } = note
  let { position, held } = note
  for (let frame = from; frame < PIECE_FRAMES; frame++) {
    if (position >= sound.length || held <= -RELEASE_FRAMES) return false
    const release = held > 0 ? 1 : 1 + held / RELEASE_FRAMES
    const value = sound[position]! * release
    left[frame]! += value * note.left
    right[frame]! += value * note.right
    position++
    held--
  }
  note.position = position
  note.held = held
  return true
}

/** Everything, the band without the singing, or a single player. */
export type Part = 'all' | 'band' | Player

function isHeard(part: Part): (note: Note) => boolean {
  if (part === 'all') return () => true
  if (part === 'band') return (note) => !note.isSung
  return (note) => playerOf(note) === part
}

/** Yields the song as 16-bit stereo, exactly as long as its arrangement says. */
export function* renderSong(
  arrangement: Arrangement,
  part: Part = 'all',
): Generator<Int16Array, void> {
  const notes = writeScore(arrangement).filter(isHeard(part))
  const room = new Room(styles[arrangement.style].room)
  const frames = arrangement.duration * SAMPLE_RATE
  const left = new Float32Array(PIECE_FRAMES)
  const right = new Float32Array(PIECE_FRAMES)
  let sounding: Sounding[] = []
  let next = 0

  for (let start = 0; start < frames; start += PIECE_FRAMES) {
    left.fill(0)
    right.fill(0)
    sounding = sounding.filter((note) => addNote(note, 0, left, right))
    for (; next < notes.length; next++) {
      const note = notes[next]!
      const from = Math.round(note.at * SAMPLE_RATE) - start
      if (from >= PIECE_FRAMES) break
      const played: Sounding = {
        sound: soundOf(note),
        position: 0,
        held: Math.round(note.length * SAMPLE_RATE),
        left: note.level * Math.min(1, 1 - note.pan),
        right: note.level * Math.min(1, 1 + note.pan),
      }
      if (addNote(played, Math.max(0, from), left, right)) sounding.push(played)
    }
    room.add(left, right)

    const length = Math.min(PIECE_FRAMES, frames - start)
    const piece = new Int16Array(length * CHANNELS)
    for (let frame = 0; frame < length; frame++) {
      const fade = Math.min(1, (frames - start - frame) / FADE_FRAMES)
      // Softens loud moments instead of clipping them.
      piece[frame * 2] = Math.tanh(left[frame]! * GAIN) * fade * 32_000
      piece[frame * 2 + 1] = Math.tanh(right[frame]! * GAIN) * fade * 32_000
    }
    yield piece
  }
}
