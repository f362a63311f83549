/** The sound of each style: tempo, harmony and instruments. */
export type Scale = 'major' | 'minor' | 'dorian' | 'hijaz'
/**
 * The names in these unions are a closed list: a style that uses any other name doesn't compile.
 */
export type ChordSound = 'guitar' | 'nylon' | 'keys' | 'piano' | 'synth' | 'organ' | 'oud'
export type ChordPattern =
  | 'picked'
  | 'strummed'
  | 'bossa'
  | 'held'
  | 'offbeat'
  | 'arpeggio'
  | 'waltz'
export type BassPattern = 'roots' | 'walking' | 'eighths' | 'bossa' | 'offbeat' | 'waltz' | 'held'
export type DrumPattern =
  | 'none'
  | 'brushes'
  | 'lofi'
  | 'pop'
  | 'rock'
  | 'house'
  | 'bossa'
  | 'electro'
  | 'frame'
  | 'waltz'
export type LeadSound = 'voice' | 'softVoice' | 'flute' | 'bell' | 'saw' | 'reed'

/**
 * One style as plain data. The arrays are readonly because the table below is declared `as const`,
 * and its readonly rows would not fit mutable array types. As an example of the swing, 0.16 in
 * lofi moves the second half of a beat from 0.5 to 0.66 of that beat.
 */
export interface Style {
  /**
   * The order of the pair is a convention that the type can't check: the slower tempo has to come
   * first, as in [92, 108].
   */
  tempo: readonly [slowest: number, fastest: number]
  /**
   * Beats in a bar. The one style with 3 also uses the 'waltz' pattern for its chords, bass and
   * drums; a change here has to go together with those three.
   */
  beats: 3 | 4
  /** Delay of the second half of each beat, as a part of the beat: 0 is straight. */
  swing: number
  /**
   * The chord rows count steps in this scale, so the same row gives other chords when the scale
   * changes. Step 5 is the sixth note, which is a semitone lower in minor than in major.
   */
  scale: Scale
  /** A chord for each bar, as steps of the scale from 0. Each song uses one of the rows. */
  verses: readonly (readonly number[])[]
  /**
   * Same form as the verses. Every row in the table has four chords, with steps from 0 to 6, but
   * the types accept any length and any number, so a slip in a new row isn't reported.
   */
  choruses: readonly (readonly number[])[]
  /**
   * The level isn't limited to 1: the table goes from 0.55 for the synth of synthwave up to 1.05
   * for the strummed guitar of rock.
   */
  chords: { sound: ChordSound; pattern: ChordPattern; level: number }
  bass: BassPattern
  /**
   * A style without drums says 'none', as ambient does; the field can't be left out.
   */
  drums: DrumPattern
  lead: LeadSound
  /** Level of the sustained chord behind the band. */
  pad: number
  /** Amount of reverb, 0 to 1. */
  room: number
}

/**
 * `satisfies` checks each entry against Style but keeps the literal keys, which StyleName is built
 * from. With the annotation `Record<string, Style>` instead, the keys would widen to string, and a
 * misspelt style name would pass the compiler.
 */
export const styles = {
  folk: {
    tempo: [92, 108],
    beats: 4,
    swing: 0.04,
    scale: 'major',
    verses: [
      [0, 3, 0, 4],
      [0, 5, 3, 4],
      [0, 2, 3, 0],
    ],
    choruses: [
      [3, 4, 0, 5],
      [0, 4, 5, 3],
    ],
    chords: { sound: 'guitar', pattern: 'picked', level: 0.9 },
    bass: 'roots',
    drums: 'brushes',
    lead: 'voice',
    pad: 0.18,
    room: 0.28,
  },
  indie: {
    tempo: [104, 124],
    beats: 4,
    swing: 0,
    scale: 'major',
    verses: [
      [0, 0, 3, 3],
      [0, 2, 3, 3],
      [5, 3, 0, 4],
    ],
    choruses: [
      [3, 0, 4, 5],
      [0, 4, 3, 3],
    ],
    chords: { sound: 'guitar', pattern: 'strummed', level: 0.9 },
    bass: 'eighths',
    drums: 'pop',
    lead: 'voice',
    pad: 0.2,
    room: 0.3,
  },
  lofi: {
    tempo: [70, 82],
    beats: 4,
    swing: 0.16,
    scale: 'dorian',
    verses: [
      [0, 3, 0, 3],
      [0, 5, 1, 4],
      [3, 2, 1, 0],
    ],
    choruses: [
      [5, 4, 0, 0],
      [3, 4, 2, 5],
    ],
    chords: { sound: 'keys', pattern: 'held', level: 0.95 },
    bass: 'roots',
    drums: 'lofi',
    lead: 'softVoice',
    pad: 0.12,
    room: 0.35,
  },
  bossa: {
    tempo: [118, 132],
    beats: 4,
    swing: 0,
    scale: 'major',
    verses: [
      [0, 0, 1, 4],
      [0, 5, 1, 4],
    ],
    choruses: [
      [3, 2, 1, 4],
      [3, 3, 2, 5],
    ],
    chords: { sound: 'nylon', pattern: 'bossa', level: 0.95 },
    bass: 'bossa',
    drums: 'bossa',
    lead: 'softVoice',
    pad: 0.08,
    room: 0.25,
  },
  ballad: {
    tempo: [66, 76],
    beats: 4,
    swing: 0,
    scale: 'major',
    verses: [
      [0, 4, 5, 3],
      [0, 2, 3, 4],
    ],
    choruses: [
      [3, 4, 2, 5],
      [0, 4, 5, 3],
    ],
    chords: { sound: 'piano', pattern: 'arpeggio', level: 0.95 },
    bass: 'held',
    drums: 'brushes',
    lead: 'voice',
    pad: 0.3,
    room: 0.45,
  },
  city: {
    tempo: [100, 114],
    beats: 4,
    swing: 0.08,
    scale: 'major',
    verses: [
      [3, 2, 5, 0],
      [1, 4, 0, 5],
    ],
    choruses: [
      [3, 4, 2, 5],
      [3, 2, 1, 0],
    ],
    chords: { sound: 'keys', pattern: 'offbeat', level: 0.85 },
    bass: 'walking',
    drums: 'pop',
    lead: 'voice',
    pad: 0.2,
    room: 0.25,
  },
  synthwave: {
    tempo: [88, 104],
    beats: 4,
    swing: 0,
    scale: 'minor',
    verses: [
      [0, 5, 2, 6],
      [0, 3, 5, 6],
    ],
    choruses: [
      [5, 6, 0, 2],
      [5, 2, 6, 0],
    ],
    chords: { sound: 'synth', pattern: 'arpeggio', level: 0.55 },
    bass: 'eighths',
    drums: 'electro',
    lead: 'saw',
    pad: 0.4,
    room: 0.4,
  },
  house: {
    tempo: [118, 124],
    beats: 4,
    swing: 0.05,
    scale: 'dorian',
    verses: [
      [0, 0, 3, 3],
      [0, 6, 3, 3],
    ],
    choruses: [
      [0, 2, 3, 6],
      [5, 6, 0, 0],
    ],
    chords: { sound: 'organ', pattern: 'offbeat', level: 0.7 },
    bass: 'offbeat',
    drums: 'house',
    lead: 'softVoice',
    pad: 0.22,
    room: 0.3,
  },
  waltz: {
    tempo: [102, 126],
    beats: 3,
    swing: 0,
    scale: 'major',
    verses: [
      [0, 0, 3, 4],
      [0, 5, 1, 4],
    ],
    choruses: [
      [3, 4, 0, 5],
      [3, 0, 1, 4],
    ],
    chords: { sound: 'piano', pattern: 'waltz', level: 0.85 },
    bass: 'waltz',
    drums: 'waltz',
    lead: 'voice',
    pad: 0.22,
    room: 0.4,
  },
  oud: {
    tempo: [88, 104],
    beats: 4,
    swing: 0,
    scale: 'hijaz',
    verses: [
      [0, 0, 1, 0],
      [0, 3, 1, 0],
    ],
    choruses: [
      [3, 3, 1, 0],
      [0, 1, 3, 0],
    ],
    chords: { sound: 'oud', pattern: 'picked', level: 0.95 },
    bass: 'roots',
    drums: 'frame',
    lead: 'reed',
    pad: 0.16,
    room: 0.35,
  },
  rock: {
    tempo: [124, 142],
    beats: 4,
    swing: 0,
    scale: 'minor',
    verses: [
      [0, 5, 2, 6],
      [0, 0, 5, 6],
    ],
    choruses: [
      [5, 6, 0, 0],
      [2, 6, 0, 5],
    ],
    chords: { sound: 'guitar', pattern: 'strummed', level: 1.05 },
    bass: 'eighths',
    drums: 'rock',
    lead: 'voice',
    pad: 0.2,
    room: 0.25,
  },
  ambient: {
    tempo: [64, 74],
    beats: 4,
    swing: 0,
    scale: 'major',
    verses: [
      [0, 5, 3, 3],
      [3, 0, 5, 4],
    ],
    choruses: [
      [3, 4, 0, 5],
      [0, 2, 3, 3],
    ],
    chords: { sound: 'keys', pattern: 'arpeggio', level: 0.6 },
    bass: 'held',
    drums: 'none',
    lead: 'bell',
    pad: 0.55,
    room: 0.6,
  },
} as const satisfies Record<string, Style>

/**
 * Derived from the table, so a new style is a valid name at once, and code that still uses a
 * removed one stops compiling.
 */
export type StyleName = keyof typeof styles
