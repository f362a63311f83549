/** Numbered notation: the steps of the scale as digits, an octave as a dot, short notes underlined. */
import type { MelodyNote } from './melody'
import { INK, type Notation } from './scorePdf'

const SIZE = 13
const NAMES = ['C', 'Db', 'D', 'Eb', 'E', 'F', 'F#', 'G', 'Ab', 'A', 'Bb', 'B']
const DEGREES = ['1', '#1', '2', '#2', '3', '4', '#4', '5', '#5', '6', 'b7', '7']

/** The digit for a pitch, and its distance in octaves from the one without dots. */
function degreeOf({ pitch }: Pick<MelodyNote, 'pitch'>, major: number) {
  // `60 + major` is the 1 without dots. The second modulo is needed because `%` keeps the sign in
  // JavaScript: pitch 57 in C gives −3, which becomes index 9, digit 6, with one octave dot below.
  const above = pitch - (60 + major)
  return { text: DEGREES[((above % 12) + 12) % 12]!, octave: Math.floor(above / 12) }
}

export const numberedNotation: Notation = {
  height: 62,
  wordsBelow: 20,
  facts: ({ key, beats }) => `1 = ${NAMES[key.major]}  ${beats}/4`,
  drawStart: () => 0,
  drawLine: () => {},

  drawBarEnd({ page }, x, y) {
    page.drawLine({ start: { x, y: y - 4 }, end: { x, y: y + 14 }, thickness: 0.7, color: INK })
  },

  drawBar({ page, font }, parts, y, { key }) {
    const write = (text: string, x: number, size = SIZE, up = 0) =>
      page.drawText(text, { x, y: y + up, size, font, color: INK })
    for (const { note, length, x, width, isTiedOn } of parts) {
      const { text, octave } = note ? degreeOf(note, key.major) : { text: '0', octave: 0 }
      const digit = text.at(-1)!
      // An altered step is split: the sign goes small and raised to the left, so the digit itself
      // stays aligned with plain ones.
      if (text.length > 1) write(text[0]!, x - 5, 8, 5)
      write(digit, x)
      const middle = x + SIZE * 0.28
      // A length of 4 is one beat, so anything under a beat gets one line and anything under half
      // a beat two.
      const underlines = length < 2 ? 2 : length < 4 ? 1 : 0
      for (let dot = 0; dot < Math.abs(octave); dot++) {
        // Dots for low octaves start beneath the underlines, so they move down as the note gets
        // shorter.
        const at = octave > 0 ? y + SIZE + 1 + dot * 4 : y - 4 - underlines * 2.5 - dot * 4
        page.drawCircle({ x: middle, y: at, size: 1.1, color: INK })
      }
      for (let line = 0; line < underlines; line++) {
        const at = y - 2.5 - line * 2.5
        const end = { x: x + SIZE * 0.56, y: at }
        page.drawLine({ start: { x, y: at }, end, thickness: 0.8, color: INK })
      }
      if ([3, 6].includes(length)) {
        page.drawCircle({ x: x + SIZE * 0.75, y: y + 4, size: 1.1, color: INK })
      }
      const beats = Math.floor(length / 4)
      // The digit stands for the first beat, and each further whole beat adds a sign: length 12
      // gives two dashes, or two more zeros in a rest.
      for (let beat = 1; beat < beats; beat++) {
        write(note ? '-' : '0', x + (width * beat) / beats)
      }
      if (isTiedOn) {
        const arc = `M0 0Q${width / 2} -7 ${width} 0`
        page.drawSvgPath(arc, { x: middle, y: y + SIZE + 2, borderColor: INK, borderWidth: 0.7 })
      }
    }
  },
}
