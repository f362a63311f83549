/** Draws a text on a transparent background, to be laid over a video. */
import { createPen, fitText, LINE, pictureOf } from './canvas'

export interface TextImage {
  text: string
  width: number
  height: number
  maxFontSize: number
  minFontSize: number
  /** Red, green and blue, e.g. "255,255,255". */
  color: string
  bold: boolean
  shadow: boolean
}

export function drawTextImage(options: TextImage): Promise<Blob> {
  const { text, width, height, shadow } = options
  const pen = createPen(width, height)
  // With a shadow, a quarter of the smallest font size stays free on the left and right: a
  // `minFontSize` of 32 leaves 8 px on each side, so lines may be 16 px narrower than the picture.
  const margin = shadow ? options.minFontSize / 4 : 0
  const { lines, size } = fitText(pen, text, {
    width: width - 2 * margin,
    height,
    largest: options.maxFontSize,
    smallest: options.minFontSize,
    weight: options.bold ? 700 : 400,
  })
  pen.fillStyle = `rgb(${options.color})`
  if (shadow) {
    pen.shadowColor = 'rgb(0 0 0 / 0.6)'
    pen.shadowBlur = size / 4
    pen.shadowOffsetY = size / 20
  }
  const top = (height - (lines.length - 1) * size * LINE) / 2
  lines.forEach((line, index) => pen.fillText(line, width / 2, top + index * size * LINE))
  return pictureOf(pen, 'image/png')
}
