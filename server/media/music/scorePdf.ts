/** Prints sheet music: bars in lines, lines on pages. A notation draws the bars. */
import { PDFDocument, type PDFFont, type PDFPage, rgb, StandardFonts } from 'pdf-lib'
import type { Song } from '../../world/types'
import { barParts, type BarPart, type Melody, type MelodyNote, melodyOf } from './melody'

const PAGE = { width: 595, height: 842, margin: 48 }
const LINE_WIDTH = PAGE.width - 2 * PAGE.margin
export const INK = rgb(0.08, 0.08, 0.09)
const GREY = rgb(0.45, 0.45, 0.48)
const WORD_SIZE = 9

export interface PlacedPart extends BarPart {
  x: number
  /** Distance to the next sign. */
  width: number
}

export interface Notation {
  /** Height of a line with its words. */
  height: number
  /** Distance from the line down to its words. */
  wordsBelow: number
  /** The text under the title. */
  facts(melody: Melody): string
  /** Draws the start of a line. Returns its width. */
  drawStart(paper: Paper, x: number, y: number, melody: Melody, isFirst: boolean): number
  drawBar(paper: Paper, parts: PlacedPart[], y: number, melody: Melody): void
  drawLine(paper: Paper, from: number, until: number, y: number): void
  drawBarEnd(paper: Paper, x: number, y: number): void
}

export interface Paper {
  page: PDFPage
  font: PDFFont
  bold: PDFFont
}

/** Tells whether a font can write a text: the built-in fonts of a PDF only have Latin letters. */
function canWrite(font: PDFFont): (text: string) => boolean {
  // The text is split by code points, not UTF-16 units, to match the numbers in this set. An empty
  // text counts as writable.
  const letters = new Set(font.getCharacterSet())
  return (text) => [...text].every((letter) => letters.has(letter.codePointAt(0)!))
}

/** The syllable below a note, with a hyphen if the word goes on. */
const textBelow = ({ syllable, place }: MelodyNote) =>
  syllable && (place === 'begin' || place === 'middle') ? `${syllable}-` : syllable

function widthOf({ note, length, isTiedBack }: BarPart, font: PDFFont, withWords: boolean) {
  // Longer notes get more room, but only up to length 8: length 1 takes 14.4 points, and 8 or more
  // takes 24.2. A wide syllable can push this further.
  const room = 13 + Math.min(length, 8) * 1.4
  if (!note || !withWords || isTiedBack) return room
  return Math.max(room, font.widthOfTextAtSize(textBelow(note), WORD_SIZE) + 5)
}

/** Puts as many bars as possible into each line. */
function inLines(melody: Melody, font: PDFFont, withWords: boolean, start: number) {
  const lines: { parts: BarPart[]; widths: number[] }[][] = []
  // Starting without room makes the first bar open a line, so `lines.at(-1)` exists when it is
  // used.
  let room = 0
  for (let bar = 0; bar < melody.bars; bar++) {
    const parts = barParts(melody, bar)
    const widths = parts.map((part) => widthOf(part, font, withWords))
    // The extra 10 is the padding of a bar: `scorePdf` puts 8 before its first sign and 2 after
    // its last. Its sum of used width starts from the same 10, so change them together.
    const width = widths.reduce((sum, each) => sum + each, 10)
    if (width > room) {
      lines.push([])
      room = LINE_WIDTH - start
    }
    lines.at(-1)!.push({ parts, widths })
    room -= width
  }
  return lines
}

export async function scorePdf(
  song: Song,
  author: string,
  notation: Notation,
): Promise<Uint8Array> {
  const melody = melodyOf(song.arrangement)
  const file = await PDFDocument.create()
  file.setTitle(song.title)
  file.setAuthor(author)
  const font = await file.embedFont(StandardFonts.Helvetica)
  const bold = await file.embedFont(StandardFonts.HelveticaBold)
  const isWritable = canWrite(font)
  // One syllable that the font lacks removes all words, because pdf-lib throws when a standard
  // font has to draw a character it cannot encode.
  const withWords = melody.notes.every(({ syllable }) => isWritable(syllable))

  let paper: Paper = { page: file.addPage([PAGE.width, PAGE.height]), font, bold }
  let y = PAGE.height - PAGE.margin
  const write = (text: string, size: number, { isBold = false, color = INK } = {}) => {
    // Heights in a PDF count from the bottom of the page, so moving down means subtracting.
    y -= size * 1.5
    paper.page.drawText(text, { x: PAGE.margin, y, size, color, font: isBold ? bold : font })
  }
  write(isWritable(song.title) ? song.title : `No. ${song.id}`, 20, { isBold: true })
  const facts = [isWritable(author) ? author : '', notation.facts(melody), `${melody.tempo} bpm`]
  write(facts.filter(Boolean).join('  ·  '), 10, { color: GREY })
  if (!withWords) write('The words stand in the MusicXML file.', 10, { color: GREY })
  y -= 24

  // Room kept free for what `drawStart` draws. Lines are broken with this figure before the true
  // width is known, so a notation should not need more.
  const start = 70
  for (const [index, bars] of inLines(melody, font, withWords, start).entries()) {
    // Starts a page when the whole line, words included, would reach into the bottom margin.
    if (y - notation.height < PAGE.margin) {
      paper = { page: file.addPage([PAGE.width, PAGE.height]), font, bold }
      y = PAGE.height - PAGE.margin
    }
    // The base height handed to the notation. With height 62 and words 20 below, it lies 27 under
    // `y`, and the words 47 under it.
    const foot = y - notation.height + notation.wordsBelow + WORD_SIZE + 6
    let x = PAGE.margin
    x += notation.drawStart(paper, x, foot, melody, index === 0)
    const used = bars.reduce((sum, { widths }) => sum + widths.reduce((a, b) => a + b, 10), 0)
    // Fills the line to the right margin, but the limit keeps a short last line from being pulled
    // apart. A bar too wide for a line gives a factor below 1 and is shrunk.
    const stretch = Math.min(1.7, (PAGE.margin + LINE_WIDTH - x) / used)
    for (const { parts, widths } of bars) {
      x += 8 * stretch
      const placed = parts.map((part, position): PlacedPart => {
        const width = widths[position]! * stretch
        x += width
        // Adds the position to the part itself instead of a copy. `x` has already moved on to the
        // next sign, hence the subtraction.
        return Object.assign(part, { x: x - width, width })
      })
      notation.drawBar(paper, placed, foot, melody)
      for (const { note, isTiedBack, x: at } of withWords ? placed : []) {
        // A note tied to the one before continues the same syllable, so its text is not printed
        // again.
        if (!note?.syllable || isTiedBack) continue
        const below = { x: at, y: foot - notation.wordsBelow, size: WORD_SIZE, font, color: INK }
        paper.page.drawText(textBelow(note), below)
      }
      x += 2 * stretch
      notation.drawBarEnd(paper, x, foot)
    }
    notation.drawLine(paper, PAGE.margin, x, foot)
    y -= notation.height
  }
  return file.save()
}
