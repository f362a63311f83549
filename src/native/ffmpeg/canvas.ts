/** Shared by posters and text images: turning a canvas into a picture, and fitting words. */

export type Pen = OffscreenCanvasRenderingContext2D

export const FONTS =
  "system-ui, -apple-system, 'Segoe UI', Roboto, 'PingFang SC', 'Noto Sans', 'Noto Sans CJK SC', sans-serif"

export function createPen(width: number, height: number): Pen {
  const canvas = new OffscreenCanvas(Math.round(width), Math.round(height))
  // Draws in memory, as reading a picture back from the graphics chip is slow.
  const pen = canvas.getContext('2d', { willReadFrequently: true })
  if (!pen) throw new Error('No canvas')
  pen.textAlign = 'center'
  pen.textBaseline = 'middle'
  return pen
}

export const pictureOf = (pen: Pen, type: 'image/jpeg' | 'image/png'): Promise<Blob> =>
  pen.canvas.convertToBlob({ type, quality: 0.9 })

/** Breaks a text into lines between words, also in scripts without spaces. */
function breakLines(pen: Pen, text: string, width: number): string[] {
  const lines = ['']
  for (const { segment } of new Intl.Segmenter(undefined, { granularity: 'word' }).segment(text)) {
    const longer = lines.at(-1)! + segment
    if (!lines.at(-1) || pen.measureText(longer.trimEnd()).width <= width) {
      lines[lines.length - 1] = longer
    } else lines.push(segment.trimStart())
  }
  return lines.map((line) => line.trim()).filter(Boolean)
}

export function shorten(pen: Pen, text: string, width: number): string {
  if (pen.measureText(text).width <= width) return text
  const signs = [...text]
  while (signs.length && pen.measureText(`${signs.join('')}…`).width > width) signs.pop()
  return `${signs.join('').trimEnd()}…`
}

/**
 * Finds the largest font size at which the text fits into the box. Cuts its end if even the smallest size
 * needs too many lines.
 */
export function fitText(
  pen: Pen,
  text: string,
  box: { width: number; height: number; largest: number; smallest: number; weight: number },
): { lines: string[]; size: number } {
  for (let size = box.largest; ; size = Math.max(box.smallest, size - 1)) {
    pen.font = `${box.weight} ${size}px ${FONTS}`
    const lines = breakLines(pen, text, box.width)
    const fits =
      lines.length * size * LINE <= box.height &&
      lines.every((line) => pen.measureText(line).width <= box.width)
    if (fits) return { lines, size }
    if (size > box.smallest) continue
    const room = Math.max(1, Math.floor(box.height / (size * LINE)))
    const rest = lines.slice(room - 1).join(' ')
    return { lines: [...lines.slice(0, room - 1), shorten(pen, rest, box.width)], size }
  }
}

/** Line height, as a multiple of the font size. */
export const LINE = 1.3
