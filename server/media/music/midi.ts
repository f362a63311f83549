/** Notes as a standard MIDI file. */
import type { Arrangement } from '../arrangement'
import { styles } from '../styles'
import type { Drum } from './drums'
import { type Player, playerNames } from './players'
import type { Note } from './score'

const TICKS_PER_BEAT = 480
/**
 * The tenth channel, counted from 0. General MIDI reserves it for percussion, where a key selects
 * a drum and not a pitch.
 */
const DRUM_CHANNEL = 9

/** General MIDI programs, counted from 0. */
const programs: Record<Player, number> = {
  voice: 53,
  drums: 0,
  guitar: 25,
  nylon: 24,
  oud: 105,
  piano: 0,
  keys: 4,
  organ: 16,
  synth: 90,
  pad: 48,
  bass: 33,
  synthBass: 38,
  flute: 73,
  reed: 65,
  bell: 10,
  saw: 81,
}

const drumKeys: Record<Drum, number> = {
  kick: 36,
  softKick: 35,
  snare: 38,
  brush: 40,
  rim: 37,
  clap: 39,
  hat: 42,
  openHat: 46,
  shaker: 82,
  cymbal: 49,
  frameLow: 64,
  frameHigh: 63,
}

/**
 * For example, 480 in two bytes becomes 1 and 224.
 */
const bigEndian = (value: number, bytes: number): number[] =>
  Array.from({ length: bytes }, (_, index) => (value >>> (8 * (bytes - 1 - index))) & 255)

/** Writes a number with seven bits a byte. All bytes but the last have the eighth bit set. */
function variableLength(value: number): number[] {
  // Starts with the lowest seven bits and puts higher groups in front. 480 leaves 96, then 3 with
  // the eighth bit set, so the bytes are 131 and 96. Zero still gives one byte.
  const bytes = [value & 127]
  for (let left = value >> 7; left > 0; left >>= 7) bytes.unshift((left & 127) | 128)
  return bytes
}

const chunk = (name: string, data: readonly number[]): number[] => [
  ...new TextEncoder().encode(name),
  ...bigEndian(data.length, 4),
  ...data,
]

/**
 * "at" counts ticks from the start of the song. The pauses that the file needs are worked out only
 * when the track is put together.
 */
interface Event {
  at: number
  bytes: number[]
}

/** One player's part at the song's tempo. */
export function midiOf(arrangement: Arrangement, player: Player, notes: readonly Note[]) {
  const { beats } = styles[arrangement.style]
  const beatSeconds = arrangement.barSeconds / beats
  const ticks = (seconds: number) => Math.round((seconds / beatSeconds) * TICKS_PER_BEAT)
  const channel = player === 'drums' ? DRUM_CHANNEL : 0

  const name = [...new TextEncoder().encode(playerNames[player])]
  // In order: the track's name, microseconds per beat, the time signature and the instrument. The
  // 2 after the beats is a power of two and means quarters. Half a second per beat gives 500,000,
  // or the bytes 7, 161 and 32.
  const head: Event[] = [
    [0xff, 0x03, ...variableLength(name.length), ...name],
    [0xff, 0x51, 3, ...bigEndian(Math.round(beatSeconds * 1_000_000), 3)],
    [0xff, 0x58, 4, beats, 2, 24, 8],
    [0xc0 | channel, programs[player]],
  ].map((bytes) => ({ at: 0, bytes }))

  const played = notes.flatMap(({ at, length, pitch, sound, level }): Event[] => {
    const key = pitch ?? drumKeys[sound as Drum]
    const start = ticks(at)
    // At least 1, because a strike with velocity 0 counts as a release. Level 0.5 gives 90.
    const velocity = Math.min(127, Math.max(1, Math.round(40 + level * 100)))
    // A release comes at least one tick after its strike. On the same tick it would be sorted
    // before it, and the note would hang.
    return [
      { at: start, bytes: [0x90 | channel, key, velocity] },
      { at: Math.max(start + 1, ticks(at + length)), bytes: [0x80 | channel, key, 0] },
    ]
  })
  // Releases a key before it is struck again.
  const isStruck = ({ bytes }: Event) => Number((bytes[0]! & 0xf0) === 0x90)
  played.sort((a, b) => a.at - b.at || isStruck(a) - isStruck(b))

  // Each event stores its distance from the one before, which can't be negative, so the sorting
  // has to come first.
  let before = 0
  const track = [...head, ...played].flatMap(({ at, bytes }) => {
    const pause = at - before
    before = at
    return variableLength(pause).concat(bytes)
  })
  // Format 0 with a single track, which has to finish with the end-of-track event.
  return Uint8Array.from([
    ...chunk('MThd', [...bigEndian(0, 2), ...bigEndian(1, 2), ...bigEndian(TICKS_PER_BEAT, 2)]),
    ...chunk('MTrk', [...track, 0, 0xff, 0x2f, 0]),
  ])
}
