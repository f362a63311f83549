/** The sung tune in written form: notes on sixteenths, with the syllables below them. */
import type { Arrangement } from '../arrangement'
import { singLine } from '../singing'
import { styles } from '../styles'
import { keyOf, type SongKey, writeScore } from './score'

export interface MelodyNote {
  /** In sixteenths from the start of the song. */
  start: number
  length: number
  /** MIDI number. */
  pitch: number
  syllable: string
  /** The syllable's place in its word. */
  place: 'single' | 'begin' | 'middle' | 'end'
}

export interface Melody {
  notes: MelodyNote[]
  key: SongKey
  tempo: number
  beats: number
  /** Sixteenths in a bar. */
  barLength: number
  bars: number
}

/** Splits a word into as many parts as it has notes. If that fails, the whole word stands under the first note. */
function splitWord(word: string, count: number): string[] {
  const parts = word.match(/[^aeiouyæøœ]*[aeiouyæøœ]+(?:[^aeiouyæøœ]*$)?/gi) ?? []
  if (parts.length === count && parts.join('') === word) return parts
  return [word, ...Array.from({ length: count - 1 }, () => '')]
}

function placeOf(index: number, count: number): MelodyNote['place'] {
  if (count === 1) return 'single'
  if (index === 0) return 'begin'
  return index === count - 1 ? 'end' : 'middle'
}

export function melodyOf(arrangement: Arrangement): Melody {
  const { beats } = styles[arrangement.style]
  const step = arrangement.barSeconds / beats / 4
  const onGrid = (seconds: number) => Math.round(seconds / step)
  const pitches = writeScore(arrangement).flatMap(({ isSung, pitch }) => (isSung ? [pitch!] : []))

  const sung = arrangement.lines.flatMap((line) =>
    singLine(arrangement, line).flatMap((word) => {
      const parts = splitWord(word.text.trim(), word.syllables.length)
      return word.syllables.map((at, index) => ({
        start: onGrid(at),
        end: onGrid(word.syllables[index + 1] ?? word.end),
        syllable: parts[index]!,
        place: placeOf(index, parts.filter(Boolean).length === 1 ? 1 : parts.length),
      }))
    }),
  )
  const notes = sung.map(({ start, end, syllable, place }, index): MelodyNote => {
    const next = sung[index + 1]?.start ?? Infinity
    const length = Math.max(1, Math.min(end, next) - start)
    return { start, length, pitch: pitches[index]!, syllable, place }
  })
  const last = notes.at(-1)
  const barLength = beats * 4
  const bars = last ? Math.ceil((last.start + last.length) / barLength) : 0
  return { notes, key: keyOf(arrangement), tempo: arrangement.tempo, beats, barLength, bars }
}

export interface BarPart {
  start: number
  length: number
  /** Missing for a rest. */
  note?: MelodyNote
  /** Tied to the part before, or to the next one. */
  isTiedBack: boolean
  isTiedOn: boolean
}

/** Lengths that a single note sign can show, in sixteenths, longest first. */
const SIGNS = [16, 12, 8, 6, 4, 3, 2, 1]

/** The notes and rests of one bar. Lengths that no single sign can show are split. */
export function barParts({ notes, barLength }: Melody, bar: number): BarPart[] {
  const from = bar * barLength
  const until = from + barLength
  const parts: BarPart[] = []

  const add = (start: number, end: number, note?: MelodyNote) => {
    for (let at = start; at < end;) {
      // A note that doesn't start on a beat may not last beyond the end of that beat.
      const room = at % 4 === 0 ? end - at : Math.min(end - at, 4 - (at % 4))
      const length = SIGNS.find((sign) => sign <= room)!
      const isTiedBack = note !== undefined && at > note.start
      const isTiedOn = note !== undefined && at + length < note.start + note.length
      parts.push({ start: at - from, length, note, isTiedBack, isTiedOn })
      at += length
    }
  }

  let at = from
  for (const note of notes) {
    const start = Math.max(from, note.start)
    const end = Math.min(until, note.start + note.length)
    if (start >= end) continue
    add(at, start)
    add(start, end, note)
    at = end
  }
  add(at, until)
  return parts
}
