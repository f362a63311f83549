/** Fits text into a width: shrinks it first, then cuts it off. */

export interface TextMeasure {
  font: string
  measureText(text: string): { width: number }
}

/**
 * NaN for a font without a size in px, which makes `fitTextToWidth` hand the text back as it is.
 */
const sizeIn = (font: string) => Number(/(\d+(?:\.\d+)?)px/.exec(font)?.[1])

export function ellipsizeText(
  context: TextMeasure,
  text: string,
  maxWidth: number,
  ellipsis = '...',
): string {
  // Written as a negation so that NaN is caught too.
  if (!text || !(maxWidth > 0) || !Number.isFinite(maxWidth)) return ''
  const fits = (words: string) => context.measureText(words).width <= maxWidth
  if (fits(text)) return text
  if (!fits(ellipsis)) return ''
  // Splits by code point, so that an emoji made of two code units isn't cut in half.
  const letters = [...text]
  let [low, high] = [0, letters.length]
  while (low < high) {
    // Rounds up, or `low = middle` would loop forever once `low` and `high` are neighbours.
    const middle = Math.ceil((low + high) / 2)
    if (fits(letters.slice(0, middle).join('') + ellipsis)) low = middle
    else high = middle - 1
  }
  return letters.slice(0, low).join('') + ellipsis
}

export function fitTextToWidth(
  context: TextMeasure,
  text: string,
  {
    maxWidth,
    font = context.font,
    minFontSize,
  }: { maxWidth: number; font?: string; minFontSize?: number },
): { text: string; font: string; fontSize: number } {
  const wanted = sizeIn(font)
  if (!Number.isFinite(wanted) || !Number.isFinite(maxWidth))
    return { text, font, fontSize: wanted }
  // Without `minFontSize` the text isn't shrunk at all, just cut off.
  const least = Math.min(wanted, minFontSize ?? wanted)
  const fontOf = (size: number) => font.replace(/\d+(?:\.\d+)?px/, `${size}px`)
  const widthAt = (size: number) => {
    context.font = fontOf(size)
    return context.measureText(text).width
  }
  let size = wanted
  const width = widthAt(size)
  if (width > maxWidth) {
    // Guesses the size from the ratio of widths: 832 wide at 104px gives 90 for a limit of 720.
    // The loop then steps down where widths don't shrink in proportion.
    size = Math.max(least, Math.floor((wanted * maxWidth) / width))
    while (size > least && widthAt(size) > maxWidth) size -= 1
  }
  // The last measurement may have left another size in the context, and `ellipsizeText` measures
  // with what is set.
  context.font = fontOf(size)
  return { text: ellipsizeText(context, text, maxWidth), font: fontOf(size), fontSize: size }
}

/** Sets the largest font size that fits, in steps of two. At the minimum size, the text may be too wide. */
export function fitFontSize(
  context: TextMeasure,
  text: string,
  maxWidth: number,
  start: number,
  { minimum = 48, fontOf }: { minimum?: number; fontOf: (size: number) => string },
): void {
  for (let size = start; size > minimum; size -= 2) {
    context.font = fontOf(size)
    if (context.measureText(text).width <= maxWidth) return
  }
  context.font = fontOf(minimum)
}
