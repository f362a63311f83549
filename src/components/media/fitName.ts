/** Shortens a file's name, but keeps its extension. */

export interface FittedName {
  stem: string
  /** Includes the dot. */
  extension: string
}

export interface NameRoom {
  lines: number
  /** In px, the same unit as `widthOf`. */
  width: number
  widthOf(text: string): number
}

/** Counts the lines of a text that wraps between words. Only words longer than a line are broken. */
function countLines(text: string, { width, widthOf }: NameRoom): number {
  const blank = widthOf(' ')
  const ofBroken = Math.max(1, width - widthOf('W')) // a broken line can end almost one letter early
  let lines = 1
  let used = 0
  for (const word of text.split(' ')) {
    const length = widthOf(word)
    if (used > 0 && used + blank + length > width) {
      lines++
      used = 0
    } else if (used > 0) used += blank
    used += length
    if (used > width) {
      lines += Math.ceil(used / ofBroken) - 1
      used %= ofBroken
    }
  }
  return lines
}

export function fitName(name: string, room: NameRoom): FittedName {
  const [, whole = '', extension = ''] = /^(.+?)(\.[^\s.]{1,10})?$/s.exec(name) ?? []
  const fits = (stem: string) => countLines(stem + extension, room) <= room.lines
  if (fits(whole)) return { stem: whole, extension }
  const signs = [...whole]
  const shortened = (length: number) => `${signs.slice(0, length).join('').trimEnd()}…`
  let [longest, tooLong] = [0, signs.length]
  while (tooLong - longest > 1) {
    const middle = (longest + tooLong) >> 1
    if (fits(shortened(middle))) longest = middle
    else tooLong = middle
  }
  return { stem: shortened(longest), extension }
}
