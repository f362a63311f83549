/** The width of a title on a card, and the movement of a long one. */

const LONGEST = 12
/** Seconds before a long title starts to move. */
const REST = 2
const PIXELS_PER_SECOND = 30

function widthOf(character: string): number {
  if (/\s/.test(character)) return 0.35
  if (character.charCodeAt(0) > 255 || 'WM@#%&'.includes(character)) return 1
  return "ilI1|.,'`".includes(character) ? 0.35 : 0.55
}

/** Returns the title's width, where a Chinese character counts as 1 and most Latin letters as about half. */
export function titleWidth(title: string): number {
  let width = 0
  for (const character of title.trim()) width += widthOf(character)
  return width
}

export const isLongTitle = (title: string): boolean => titleWidth(title) > LONGEST

/** Returns how many px a title has moved, `seconds` after the start of the clip. */
export const titleMarqueeOffset = (title: string, seconds: number): number =>
  isLongTitle(title) ? PIXELS_PER_SECOND * Math.max(0, seconds - REST) : 0
