/** Text edits of the emoji panel. Positions count UTF-16 units, like a field's cursor. */
export interface Selection {
  start: number
  end: number
}
export interface EditedText {
  text: string
  selection: Selection
}

const cursorAt = (place: number): Selection => ({ start: place, end: place })

/** Replaces the selection. Returns undefined if the text would get too long. */
export function insertText(
  text: string,
  { start, end }: Selection,
  added: string,
  most: number,
): EditedText | undefined {
  const next = text.slice(0, start) + added + text.slice(end)
  return next.length > most ? undefined : { text: next, selection: cursorAt(start + added.length) }
}

/**
 * Matches one character as the user sees it, e.g. a letter with its accents, a flag or a whole family emoji.
 * For older phones without `Intl.Segmenter`.
 */
const sign =
  /\p{RI}\p{RI}|(?:\P{M}|^)(?:[\p{M}\u{1f3fb}-\u{1f3ff}\u{e0020}-\u{e007f}]|\u200d(?:\P{M}|$))*/gsu

function signsOf(text: string): { segment: string; index: number }[] {
  if (typeof Intl.Segmenter === 'function') return [...new Intl.Segmenter().segment(text)]
  return [...text.matchAll(sign)].map((match) => ({ segment: match[0], index: match.index }))
}

/** Deletes the selection, or the whole letter or emoji before the cursor. */
export function deleteBefore(text: string, { start, end }: Selection): EditedText {
  const cut = (from: number, to: number) => ({
    text: text.slice(0, from) + text.slice(to),
    selection: cursorAt(from),
  })
  if (start !== end) return cut(start, end)
  const last = signsOf(text).find(({ segment, index }) => index + segment.length >= start)
  return start > 0 && last ? cut(last.index, last.index + last.segment.length) : cut(start, start)
}
