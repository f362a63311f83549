/** A text on a clear ground, to be laid over a video. */
import { createPen, fitText, LINE, saveDrawing } from './canvas'

export interface TextImageOptions {
  text: string
  outputPath: string
  width: number
  height: number
  maxFontSize: number
  minFontSize: number
  /** "255,255,255" */
  color: string
  bold: boolean
  shadow: boolean
}

export async function renderTextImage(options: TextImageOptions): Promise<{ filePath: string }> {
  const { text, outputPath, width, height, shadow } = options
  const pen = createPen(width, height)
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
  await saveDrawing(pen, outputPath, 'image/png')
  return { filePath: outputPath }
}
