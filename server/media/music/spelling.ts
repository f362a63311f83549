/** Chooses the note letter for a pitch in a key. */
const STEPS = ['C', 'D', 'E', 'F', 'G', 'A', 'B'] as const
const PITCHES = [0, 2, 4, 5, 7, 9, 11]
const SHARPS = 'FCGDAEB'
const FLATS = 'BEADGCF'

export interface Spelling {
  step: (typeof STEPS)[number]
  /** 1 sharp, −1 flat. */
  alter: -1 | 0 | 1
  octave: number
  /** The sign before the note. Missing if the key already implies it. */
  accidental?: 'sharp' | 'flat' | 'natural'
}

/** The change that a key makes to a letter. */
export function keyAlter(step: string, fifths: number): -1 | 0 | 1 {
  if (fifths > 0) return SHARPS.slice(0, fifths).includes(step) ? 1 : 0
  return FLATS.slice(0, -fifths).includes(step) ? -1 : 0
}

export function spell(pitch: number, fifths: number): Spelling {
  const candidates = STEPS.flatMap((step, index) =>
    ([0, 1, -1] as const).flatMap((alter): Spelling[] => {
      const natural = pitch - alter
      if (((natural % 12) + 12) % 12 !== PITCHES[index]) return []
      return [{ step, alter, octave: Math.floor(natural / 12) - 1 }]
    }),
  )
  const inKey = candidates.find(({ step, alter }) => alter === keyAlter(step, fifths))
  if (inKey) return inKey
  const wanted = fifths < 0 ? -1 : 1
  const best =
    candidates.find(({ alter }) => alter === 0) ??
    candidates.find(({ alter }) => alter === wanted) ??
    candidates[0]!
  const accidental = ({ 0: 'natural', 1: 'sharp', [-1]: 'flat' } as const)[best.alter]
  return { ...best, accidental }
}
