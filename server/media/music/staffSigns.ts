/**
 * Draws the signs of a staff as lines, because the built-in fonts of a PDF lack them. For clefs and rests, `y` is the
 * lowest line of the staff.
 */
import type { PDFPage } from 'pdf-lib'
import { INK } from './scorePdf'

/** Distance between two lines. */
export const SPACE = 5.6

const stroke = (page: PDFPage, path: string, x: number, y: number, borderWidth: number) =>
  page.drawSvgPath(path, { x, y, borderWidth, borderColor: INK, scale: SPACE })

/** A treble clef, whose spiral turns around the second line. In its path, y grows downwards. */
export function drawClef(page: PDFPage, x: number, y: number): void {
  const spiral =
    'M1.35 .45C.75 .5 .65 -.55 1.45 -.6C2.5 -.65 2.6 .95 1.35 1C-.1 1.05 -.3 -.85 .75 -1.9'
  const stem = 'C1.6 -2.75 2.05 -3.3 1.9 -4.1C1.75 -4.95 1.05 -4.5 1.05 -3.3L1.75 1.7'
  const foot = 'C1.9 2.7 .75 2.75 .7 2.1'
  stroke(page, spiral + stem + foot, x, y + SPACE, 0.22)
}

export function drawAccidental(
  page: PDFPage,
  sign: 'sharp' | 'flat' | 'natural',
  x: number,
  y: number,
): void {
  if (sign === 'flat') {
    stroke(page, 'M0 -1.7V.6C1.1 -.1 .9 -.75 .4 -.65C.2 -.6 0 -.4 0 -.3', x, y, 0.15)
    return
  }
  const bars = 'M-.15 -.3L.75 -.6M-.15 .5L.75 .2'
  const natural = 'M0 -1.3V.45L.6 .25M0 -.25L.6 -.45V1.2'
  if (sign === 'natural') stroke(page, natural, x, y, 0.14)
  else {
    stroke(page, 'M.12 -1.1V1.2M.5 -1.25V1.05', x, y, 0.12)
    stroke(page, bars, x, y, 0.24)
  }
}

export function drawRest(page: PDFPage, length: number, x: number, y: number): void {
  if (length >= 8) {
    const isWhole = length >= 16
    const at = { x: x + 2, y: y + (isWhole ? 2.5 : 2) * SPACE }
    page.drawRectangle({ ...at, width: SPACE * 1.2, height: SPACE / 2, color: INK })
  } else if (length >= 4) {
    stroke(page, 'M.2 -3.4L.9 -2.5C.3 -2 .5 -1.8 1 -1.2C.3 -1.5 .1 -1 .6 -.5', x, y, 0.3)
  } else {
    const hooks = length >= 2 ? 1 : 2
    stroke(page, `M1 -2.9L.5 ${-1 + (hooks - 1) * 0.8}`, x, y, 0.14)
    for (let hook = 0; hook < hooks; hook++) {
      const down = hook * 0.95
      stroke(
        page,
        `M.05 ${-2.7 + down}C.3 ${-2.3 + down} .7 ${-2.4 + down} 1 ${-2.9 + down}`,
        x,
        y,
        0.14,
      )
      page.drawCircle({ x: x + 0.15 * SPACE, y: y + (2.7 - down) * SPACE, size: 1.2, color: INK })
    }
  }
  if ([3, 6, 12].includes(length)) {
    page.drawCircle({ x: x + SPACE * 2, y: y + 2.5 * SPACE, size: 0.9, color: INK })
  }
}
