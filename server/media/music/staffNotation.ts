/** Staff notation in the treble clef. */
import type { MelodyNote } from './melody'
import { INK, type Notation, type Paper, type PlacedPart } from './scorePdf'
import { keyAlter, spell } from './spelling'
import { drawAccidental, drawClef, drawRest, SPACE } from './staffSigns'

const STEPS = 'CDEFGAB'
/** The E above middle C, which lies on the lowest line. */
const LOWEST_LINE = 4 * 7 + 2
/** Heights of a key's signs, in half spaces above the lowest line. */
const KEY_SIGNS = { sharps: [8, 5, 9, 6, 3, 7, 4], flats: [4, 7, 3, 6, 2, 5, 1] }
const KEY_STEPS = { sharps: 'FCGDAEB', flats: 'BEADGCF' }
const HALF = SPACE / 2
const STEM = 3.3 * SPACE
/**
 * The middle line of the staff, in half spaces above the lowest.
 */
const MIDDLE = 4

interface Placed extends PlacedPart {
  note: MelodyNote
  /** In half spaces above the lowest line. */
  height: number
  /**
   * Only a placeholder until `drawBar` has grouped the notes and chosen one direction for each
   * group.
   */
  isUp: boolean
}

const line = ({ page }: Paper, x1: number, y1: number, x2: number, y2: number, thickness = 0.7) =>
  page.drawLine({ start: { x: x1, y: y1 }, end: { x: x2, y: y2 }, thickness, color: INK })

/** Groups short notes of a beat. They share a beam, and the direction of their stems. */
function inBeats(notes: Placed[]): Placed[][] {
  const groups: Placed[][] = []
  for (const note of notes) {
    const before = groups.at(-1)?.at(-1)
    const isShort = (part: Placed) => part.length < 4
    // Both notes must be under a beat long, lie in the same beat and touch. A rest in between
    // leaves a gap, which ends the group.
    const isTogether =
      before &&
      isShort(before) &&
      isShort(note) &&
      Math.floor(before.start / 4) === Math.floor(note.start / 4) &&
      before.start + before.length === note.start
    if (isTogether) groups.at(-1)!.push(note)
    else groups.push([note])
  }
  return groups
}

function drawHead(paper: Paper, { x, length, height, isTiedOn, width, isUp }: Placed, y: number) {
  const at = y + height * HALF
  // Lengths count quarters of a beat, so 8 is a half note and 16 a whole one.
  const isHollow = length >= 8
  paper.page.drawEllipse({
    x: x + HALF * 1.2,
    y: at,
    xScale: HALF * 1.2,
    yScale: HALF * 0.86,
    color: isHollow ? undefined : INK,
    borderColor: INK,
    borderWidth: isHollow ? 1.1 : 0,
  })
  // Even heights are lines, and the staff covers 0 to 8. Middle C at −2 gets one short line, −3
  // also one, and −4 two. The loop below does the same from 10 upwards.
  for (let ledger = -2; ledger >= height; ledger -= 2) {
    line(paper, x - 2, y + ledger * HALF, x + SPACE + 3, y + ledger * HALF)
  }
  for (let ledger = 10; ledger <= height; ledger += 2) {
    line(paper, x - 2, y + ledger * HALF, x + SPACE + 3, y + ledger * HALF)
  }
  if ([3, 6, 12].includes(length)) {
    // A dot beside a note on a line would vanish in it, so it moves up into the space.
    const up = height % 2 === 0 ? HALF : 0
    paper.page.drawCircle({ x: x + SPACE * 1.7, y: at + up, size: 0.9, color: INK })
  }
  if (isTiedOn) {
    // The tie bends away from the stem. In an SVG path y grows downwards, so a positive value
    // bends it down, below a note whose stem goes up.
    const side = isUp ? 1 : -1
    const arc = `M0 0Q${width / 2} ${side * 7} ${width - 2} 0`
    const from = { x: x + SPACE * 0.7, y: at - side * HALF * 1.5 }
    paper.page.drawSvgPath(arc, { ...from, borderColor: INK, borderWidth: 0.8 })
  }
}

function drawStems(paper: Paper, group: Placed[], y: number): void {
  const [first] = group
  // Whole notes have no stem.
  if (first!.length >= 16) return
  const { isUp } = first!
  const side = isUp ? 1 : -1
  const stemX = ({ x }: Placed) => (isUp ? x + HALF * 2.35 : x + 0.3)
  const heights = group.map(({ height }) => height)
  // All stems of a group end at one height, measured from the note furthest in the stem's
  // direction. This keeps the beam level and every stem at least `STEM` long.
  const tip = y + (isUp ? Math.max(...heights) : Math.min(...heights)) * HALF + side * STEM
  for (const note of group) line(paper, stemX(note), y + note.height * HALF, stemX(note), tip, 0.8)

  const beam = (from: number, until: number, level: number) => {
    const at = tip - side * (level * 3.4 + 1)
    line(paper, from, at, until, at, 2.3)
  }
  if (group.length > 1) {
    beam(stemX(first!) - 0.4, stemX(group.at(-1)!) + 0.4, 0)
    for (const [index, note] of group.entries()) {
      if (note.length > 1) continue
      const next = group[index + 1]
      // Two neighbouring sixteenths share a second beam. One without such a neighbour gets a stub,
      // towards the next note if there is one and otherwise back: a dotted eighth and a sixteenth
      // end with a stub to the left.
      if (next?.length === 1) beam(stemX(note) - 0.4, stemX(next) + 0.4, 1)
      else if (group[index - 1]?.length !== 1) {
        const stub = next ? SPACE : -SPACE
        beam(stemX(note), stemX(note) + stub, 1)
      }
    }
  } else {
    const flags = first!.length < 2 ? 2 : first!.length < 4 ? 1 : 0
    for (let flag = 0; flag < flags; flag++) {
      const from = { x: stemX(first!), y: tip - side * flag * 4 }
      const curve = `M0 0C1 ${side * 5} 7 ${side * 6} 4.5 ${side * 13}`
      paper.page.drawSvgPath(curve, { ...from, borderColor: INK, borderWidth: 1.1 })
    }
  }
}

export const staffNotation: Notation = {
  height: 88,
  wordsBelow: 26,
  facts: ({ beats }) => `${beats}/4`,

  drawStart(paper, x, y, { key: { fifths }, beats }, isFirst) {
    drawClef(paper.page, x + 4, y)
    const kind = fifths > 0 ? 'sharps' : 'flats'
    const count = Math.abs(fifths)
    for (let sign = 0; sign < count; sign++) {
      const alter = keyAlter(KEY_STEPS[kind][sign]!, fifths) > 0 ? 'sharp' : 'flat'
      const at = { x: x + 24 + sign * 5, y: y + KEY_SIGNS[kind][sign]! * HALF }
      drawAccidental(paper.page, alter, at.x, at.y)
    }
    // Three signs take 43 points, and 55 with the time signature. Six signs on the first line take
    // 70, exactly what `scorePdf` keeps free, so widening anything here means raising that figure.
    const width = 28 + count * 5
    if (!isFirst) return width
    for (const [index, text] of [String(beats), '4'].entries()) {
      const at = { x: x + width, y: y + (index === 0 ? 2 : 0) * SPACE + 1 }
      paper.page.drawText(text, { ...at, size: 2.5 * SPACE, font: paper.bold, color: INK })
    }
    return width + 12
  },

  drawLine(paper, from, until, y) {
    for (let each = 0; each < 5; each++) {
      line(paper, from, y + each * SPACE, until, y + each * SPACE, 0.5)
    }
  },

  drawBarEnd: (paper, x, y) => line(paper, x, y, x, y + 4 * SPACE, 0.8),

  drawBar(paper, parts, y, { key: { fifths } }) {
    const notes: Placed[] = []
    for (const part of parts) {
      const { note, x, length, isTiedBack } = part
      if (!note) {
        drawRest(paper.page, length, x, y)
        continue
      }
      const { step, octave, accidental } = spell(note.pitch, fifths)
      // Counts letters, not semitones, so a sharp or flat stays at the height of its letter. The B
      // above middle C gives 4 × 7 + 6 − 30 = 4, the middle line.
      const height = octave * 7 + STEPS.indexOf(step) - LOWEST_LINE
      notes.push({ ...part, note, height, isUp: true })
      // A tied note keeps the sign of the note it continues.
      if (accidental && !isTiedBack) {
        drawAccidental(paper.page, accidental, x - 5.5, y + height * HALF)
      }
    }
    for (const group of inBeats(notes)) {
      const mean = group.reduce((sum, { height }) => sum + height, 0) / group.length
      // The direction must be set for the whole group before anything is drawn, since stems, beams
      // and ties all read it. A mean right on the middle line points down.
      for (const note of group) note.isUp = mean < MIDDLE
      drawStems(paper, group, y)
      for (const note of group) drawHead(paper, note, y)
    }
  },
}
