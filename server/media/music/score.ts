/** Writes all notes of a song, sung and played, from its arrangement. */
import { between, pick, randomFrom, type Random } from '../../random'
import type { Arrangement, Section, SectionKind, SungLine } from '../arrangement'
import { singLine } from '../singing'
import { styles, type LeadSound, type Scale, type Style } from '../styles'
import type { Drum } from './drums'
import { drumParts } from './drumParts'
import type { Instrument } from './tones'

export interface Note {
  /**
   * Start and length are in seconds, not beats.
   */
  at: number
  length: number
  sound: Instrument | Drum
  /** The MIDI number. Drums have none. */
  pitch?: number
  level: number
  /** −1 left to 1 right. */
  pan: number
  isSung?: boolean
}

const scales: Record<Scale, readonly number[]> = {
  major: [0, 2, 4, 5, 7, 9, 11],
  minor: [0, 2, 3, 5, 7, 8, 10],
  dorian: [0, 2, 3, 5, 7, 9, 10],
  hijaz: [0, 1, 4, 5, 7, 8, 10],
}

/** Semitones from a song's root to the root of the major scale with the same, or nearly the same, notes. */
const toMajor: Record<Scale, number> = { major: 0, minor: 3, dorian: -2, hijaz: -4 }

export interface SongKey {
  /** The pitch class of the major scale that the notes are written in, 0 to 11. */
  major: number
  /** Number of sharps in that scale. Flats count below 0. */
  fifths: number
}

/**
 * Gives 48 to 56. It has to be the first draw from a fresh `randomOf` generator: `keyOf` and
 * `writeScore` each make their own, and agree on the root only because both draw it first.
 */
const rootOf = (random: Random) => 48 + Math.floor(random() * 9)
const randomOf = ({ seed }: Arrangement) => randomFrom(`score ${seed}`)

export function keyOf(arrangement: Arrangement): SongKey {
  const root = rootOf(randomOf(arrangement))
  const major = (root + toMajor[styles[arrangement.style].scale] + 12) % 12
  // Each step up the circle of fifths adds 7 semitones, and 7 is its own inverse modulo 12. E
  // flat, 3, gives 21 % 12 = 9, which is written as −3, three flats. F sharp gives 6 and stays
  // with sharps.
  const sharps = (major * 7) % 12
  return { major, fifths: sharps > 6 ? sharps - 12 : sharps }
}

interface Band {
  arrangement: Arrangement
  style: Style
  root: number
  beat: number
  /**
   * All parts append here in any order; `writeScore` sorts at the end.
   */
  notes: Note[]
  /**
   * Shared by the chords and the drums, so adding, removing or reordering a draw changes
   * everything that comes after it in the song.
   */
  random: Random
}

/** The pitch of a step in the song's scale, counted from its root: 7 is the octave. */
function pitchOf({ root, style }: Band, step: number): number {
  const scale = scales[style.scale]
  // Steps below the root work too: −1 goes down an octave and takes the seventh note, which in
  // major is root − 12 + 11.
  return root + 12 * Math.floor(step / 7) + scale[((step % 7) + 7) % 7]!
}

/** Places a chord close to `near`, so that the hands move little between chords. */
function voicing(band: Band, degree: number, near: number): number[] {
  const rich = ['keys', 'nylon', 'organ'].includes(band.style.chords.sound)
  // Rich sounds get a fourth note, the seventh of the chord.
  const steps = rich ? [2, 4, 6, 0] : [0, 2, 4]
  return steps
    .map((step) => {
      const pitch = pitchOf(band, degree + step)
      // Moves the note by whole octaves to within 6 semitones of `near`: 48 with `near` 62 becomes
      // 60. The result is sorted afterwards, so callers index the chord by height, not by its
      // role.
      return pitch + 12 * Math.round((near - pitch) / 12)
    })
    .toSorted((a, b) => a - b)
}

type Play = (beat: number, beats: number, level?: number) => void

function playChords(band: Band, start: number, degree: number, bar: number, loud: number): void {
  const { style, beat, notes, random } = band
  const { sound, pattern, level } = style.chords
  const chord = voicing(band, degree, sound === 'guitar' ? 59 : 62)
  const add = (at: number, pitch: number, beats: number, strength: number) => {
    const late = (at % 1 === 0.5 ? style.swing : 0) * beat
    notes.push({
      at: start + at * beat + late + random() * 0.007,
      length: beats * beat,
      sound,
      pitch,
      level: level * loud * strength * between(random, 0.85, 1) * 0.5,
      pan: sound === 'piano' || sound === 'keys' ? (pitch - 62) / 40 : -0.28,
    })
  }
  const strum: Play = (at, beats, strength = 1) => {
    for (const [index, pitch] of chord.entries()) {
      // `add` multiplies by `beat`, so dividing here keeps the gap between strings at 11 ms at
      // every tempo.
      add(at + (index * 0.011) / beat, pitch, beats, strength * 0.72)
    }
  }
  // A bass note for the patterns that need one: 55 drops to 43, while 52 and below stay.
  const low = pitchOf(band, degree) - (pitchOf(band, degree) > 52 ? 12 : 0)

  if (pattern === 'picked') {
    const order = [
      low,
      chord[0]!,
      chord[1]!,
      chord[2]!,
      chord[0]! + 12,
      chord[2]!,
      chord[1]!,
      chord[2]!,
    ]
    for (let eighth = 0; eighth < style.beats * 2; eighth++) {
      add(eighth / 2, order[eighth % order.length]!, 1.6, eighth % 4 === 0 ? 0.85 : 0.6)
    }
  } else if (pattern === 'strummed') {
    for (const [at, strength] of [
      [0, 1],
      [1, 0.7],
      [1.5, 0.6],
      [2.5, 0.75],
      [3, 0.65],
      [3.5, 0.5],
    ] as const) {
      strum(at, 0.9, strength)
    }
  } else if (pattern === 'bossa') {
    // `bar` counts through the whole song, so the two-bar pattern does not restart with a section.
    for (const at of bar % 2 === 0 ? [0, 1.5, 3] : [0.5, 2, 3]) strum(at, 0.8, 0.9)
  } else if (pattern === 'held') {
    strum(0, style.beats, 1)
    if (bar % 2 === 1) strum(2.5, 1.4, 0.5)
  } else if (pattern === 'offbeat') {
    for (const at of bar % 2 === 0 ? [0.5, 1.5, 2.5, 3.5] : [0.5, 1.5, 2, 3.5]) strum(at, 0.42, 0.9)
  } else if (pattern === 'arpeggio') {
    // Up the chord, on to the octave of its lowest note and back down, without repeating the
    // lowest. Three notes make a cycle of six, four a cycle of eight.
    const line = [...chord, chord[0]! + 12, ...chord.slice(1).toReversed()]
    for (let eighth = 0; eighth < style.beats * 2; eighth++) {
      add(eighth / 2, line[eighth % line.length]!, 1.8, eighth === 0 ? 1 : 0.75)
    }
  } else {
    add(0, low, 2.5, 1)
    strum(1, 0.9, 0.7)
    strum(2, 0.9, 0.6)
  }
}

function playBass(band: Band, start: number, degree: number, next: number, loud: number): void {
  const { style, beat, notes } = band
  const deep = (step: number) => {
    const pitch = pitchOf(band, step)
    // Folds any pitch into the octave from 36 to 47: 55 becomes 43, 35 becomes 47, and 47 stays.
    return pitch - 12 * Math.ceil((pitch - 47) / 12)
  }
  const sound = ['synth', 'organ'].includes(style.chords.sound) ? 'synthBass' : 'bass'
  const play = (at: number, pitch: number, beats: number, strength = 1) =>
    notes.push({
      at: start + at * beat,
      length: beats * beat * 0.92,
      sound,
      pitch,
      level: 0.52 * loud * strength,
      pan: 0,
    })
  const root = deep(degree)
  const fifth = deep(degree + 4)
  const patterns: Record<Style['bass'], () => void> = {
    roots: () => {
      play(0, root, 1.8)
      play(2, root, 0.9, 0.8)
      play(3, fifth, 0.9, 0.8)
    },
    walking: () => {
      play(0, root, 0.7)
      play(0.75, root, 0.3, 0.6)
      play(1.5, deep(degree + 2), 0.5, 0.8)
      play(2, fifth, 0.9, 0.9)
      // The last beat leads into the next bar: first the scale step above the coming root, then
      // the one below it. `deep` may fold either into another octave.
      play(3, deep(next + 1), 0.5, 0.8)
      play(3.5, deep(next + 6), 0.4, 0.7)
    },
    eighths: () => {
      for (let eighth = 0; eighth < 8; eighth++) play(eighth / 2, root, 0.46, eighth % 2 ? 0.75 : 1)
    },
    bossa: () => {
      play(0, root, 1.4)
      play(1.5, fifth, 0.5, 0.8)
      play(2, fifth, 1.4, 0.95)
      play(3.5, root, 0.5, 0.8)
    },
    offbeat: () => {
      for (const at of [0.5, 1.5, 2.5, 3.5]) play(at, root, 0.45)
    },
    waltz: () => play(0, root, 2.6),
    held: () => play(0, root, style.beats),
  }
  patterns[style.bass]()
}

const vowels: Instrument[] = ['voiceA', 'voiceO', 'voiceE', 'voiceO', 'voiceA', 'voiceU']

function leadSound(lead: LeadSound, syllable: number): Instrument {
  if (lead === 'voice') return vowels[syllable % vowels.length]!
  return lead === 'softVoice' ? (syllable % 2 ? 'voiceU' : 'voiceO') : lead
}

/**
 * Plays a tune at the given moments. Tunes with the same `shape` sound alike: the first lines of all verses share one,
 * so that listeners recognise it. Strong beats get notes of the chord.
 */
function playTune(
  band: Band,
  shape: string,
  moments: { at: number; length: number; degree: number; strong: boolean }[],
  high: number,
  lead: LeadSound,
  loud: number,
  isSung = false,
): void {
  // A generator of its own, seeded by the shape, makes the melody independent of how much the
  // other parts have drawn. The same shape repeats the same wandering, though notes on strong
  // beats still bend to the chords at hand.
  const random = randomFrom(`${band.arrangement.seed} tune ${shape}`)
  let step = 7 + high + Math.floor(random() * 3)
  let direction = random() < 0.5 ? 1 : -1
  for (const [index, moment] of moments.entries()) {
    const isLast = index === moments.length - 1
    if (random() < 0.32) direction = -direction
    // These limits come after the random turn so that they win over it. They only set the
    // direction, so a tune can pass the edge by a step or so before it comes back.
    if (step > 12 + high) direction = -1
    if (step < 5 + high) direction = 1
    if (index > 0 && random() < 0.72) step += direction * (random() < 0.82 ? 1 : 2)
    if (moment.strong || isLast) {
      // Tries the smallest moves first, up before down. Over degree 0, step 10 is the fourth note
      // of the scale, so it moves to 11, the fifth. The last note is treated the same way even on
      // a weak beat, so that the tune comes to rest.
      const inChord = [0, 1, -1, 2, -2].find((move) =>
        [0, 2, 4].includes((((step + move - moment.degree) % 7) + 7) % 7),
      )
      step += inChord ?? 0
    }
    band.notes.push({
      at: moment.at + random() * 0.01,
      length: moment.length,
      sound: leadSound(lead, index),
      pitch: pitchOf(band, step),
      level: loud * (moment.strong ? 0.64 : 0.55),
      pan: 0.04,
      isSung,
    })
  }
}

const loudness: Record<SectionKind, number> = {
  intro: 0.75,
  verse: 0.82,
  chorus: 1,
  bridge: 0.78,
  break: 0.92,
  outro: 0.7,
}

/** Rhythms for tunes without words, each two bars long. */
const rhythms = [
  [0, 1, 1.5, 2, 3, 4, 5.5, 6],
  [0, 0.5, 1, 2.5, 3, 4, 5, 6],
  [0, 1.5, 2, 3.5, 4, 6],
  [0.5, 1, 1.5, 2, 4, 4.5, 5],
]

export function writeScore(arrangement: Arrangement): Note[] {
  const style: Style = styles[arrangement.style]
  const random = randomOf(arrangement)
  const beat = arrangement.barSeconds / style.beats
  const root = rootOf(random)
  const band: Band = { arrangement, style, root, beat, notes: [], random }
  const verse = pick(random, style.verses)
  const chorus = pick(random, style.choruses)

  // One chord for each bar of the song. It is later read at `firstBar + bar`, so the sections must
  // follow one another without gaps. The progression starts afresh in every section.
  const degrees: number[] = []
  for (const section of arrangement.sections) {
    const chords = ['chorus', 'bridge'].includes(section.kind) ? chorus : verse
    for (let bar = 0; bar < section.bars; bar++) degrees.push(chords[bar % chords.length]!)
  }
  const degreeAt = (time: number) =>
    degrees[Math.min(degrees.length - 1, Math.floor(time / arrangement.barSeconds + 1e-6))]!
  const isStrong = (time: number) => {
    // Every second beat counted from the start of the song is strong, with a tenth of a beat of
    // tolerance on both sides: beat 4.05 is strong, beat 5 is not.
    const position = (time / beat) % 2
    return position < 0.1 || position > 1.9
  }

  const sing = (line: SungLine, shape: string, high: number) => {
    // A syllable lasts until the next one in its word, and the last one until the word ends.
    const syllables = singLine(arrangement, line).flatMap((word) =>
      word.syllables.map((at, index) => ({ at, until: word.syllables[index + 1] ?? word.end })),
    )
    // Syllables overlap by 2% so that the line sounds connected, and the final one is held half as
    // long again.
    const moments = syllables.map(({ at, until }, index) => ({
      at,
      length: (until - at) * (index === syllables.length - 1 ? 1.5 : 1.02),
      degree: degreeAt(at),
      strong: isStrong(at),
    }))
    playTune(band, shape, moments, high, style.lead, 1, true)
  }

  const hum = (section: Section, lead: LeadSound, loud: number) => {
    // Rhythms fill two bars, so the last bar of a section with an odd number stays without a tune.
    for (let bar = 0; bar + 1 < section.bars; bar += 2) {
      // Bars 0 and 4 share a shape, as do 2 and 6, so a section alternates between two phrases.
      // Sections of the same kind repeat them.
      const shape = `${section.kind} hum ${bar % 4}`
      const rhythm = pick(randomFrom(`${arrangement.seed} ${shape}`), rhythms)
      // Rhythms are written on a grid of 8. With three beats to a bar the factor is 0.75, which
      // squeezes them into 6 beats.
      const scale = (style.beats * 2) / 8
      const start = (section.firstBar + bar) * arrangement.barSeconds
      const moments = rhythm.map((at, index) => {
        const time = start + at * scale * beat
        // The last note stops at 7.6 of 8, which leaves a breath before the next phrase.
        const length = ((rhythm[index + 1] ?? 7.6) - at) * scale * beat
        return { at: time, length, degree: degreeAt(time), strong: isStrong(time) }
      })
      playTune(band, shape, moments, section.kind === 'chorus' ? 2 : 0, lead, loud)
    }
  }

  let sectionNumber = 0
  for (const section of arrangement.sections) {
    const loud = loudness[section.kind]
    const isQuietStart = section.kind === 'intro' || (section.kind === 'verse' && sectionNumber < 2)
    for (let bar = 0; bar < section.bars; bar++) {
      const number = section.firstBar + bar
      const start = number * arrangement.barSeconds
      const degree = degrees[number]!
      playChords(band, start, degree, number, loud)
      const bassWaits = section.kind === 'intro' && bar < 2
      // The bass needs the coming chord to lead into it. The last bar has none and uses its own.
      if (!bassWaits) playBass(band, start, degree, degrees[number + 1] ?? degree, loud)
      if (style.pad > 0) {
        // Only the three lowest notes are used, spread to −0.6, 0 and 0.6.
        for (const [index, pitch] of voicing(band, degree, 64).slice(0, 3).entries()) {
          band.notes.push({
            at: start,
            length: arrangement.barSeconds * 1.05,
            sound: 'pad',
            pitch,
            level: style.pad * loud * 0.34,
            pan: (index - 1) * 0.6,
          })
        }
      }
      band.notes.push(
        ...drumParts({
          pattern: style.drums,
          section: section.kind,
          isQuiet: isQuietStart,
          isLastBar: bar === section.bars - 1,
          isFirstBar: bar === 0,
          start,
          beat,
          swing: style.swing,
          bar: number,
          loud,
          random,
        }),
      )
    }
    // Without words, an instrument carries the tune everywhere but in the intro and outro, and a
    // flute stands in for a voice. With words, only breaks get a tune, quieter and on a sound
    // other than the lead.
    if (arrangement.lines.length === 0 && !['intro', 'outro'].includes(section.kind)) {
      hum(section, ['voice', 'softVoice'].includes(style.lead) ? 'flute' : style.lead, 0.85)
    } else if (section.kind === 'break') {
      hum(section, style.lead === 'bell' ? 'flute' : 'bell', 0.6)
    }
    sectionNumber++
  }

  const lineNumbers = new Map<number, number>()
  for (const line of arrangement.lines) {
    // The last section that starts at or before the line. This relies on sections being in order
    // of `firstBar`.
    const section = arrangement.sections.findLast(({ firstBar }) => firstBar <= line.firstBar)!
    // Counts the lines within each section, so the first line of every verse gets number 0 and
    // with it the same tune.
    const number = lineNumbers.get(section.firstBar) ?? 0
    lineNumbers.set(section.firstBar, number + 1)
    sing(line, `${line.section} ${number}`, line.section === 'chorus' ? 2 : 0)
  }

  // The last chord rings out after the final bar.
  const end = degrees.length * arrangement.barSeconds
  // The chord on the root of the scale, its notes 20 ms apart. An organ is replaced by keys here.
  for (const [index, pitch] of voicing(band, 0, 60).entries()) {
    const sound = style.chords.sound === 'organ' ? 'keys' : style.chords.sound
    band.notes.push({ at: end + index * 0.02, length: 2.4, sound, pitch, level: 0.36, pan: 0 })
  }
  // Notes were added part by part, with the sung lines after all the accompaniment, so they have
  // to be put in order of time.
  return band.notes.toSorted((a, b) => a.at - b.at)
}
