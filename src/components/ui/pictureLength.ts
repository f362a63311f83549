/**
 * Returns the length of a picture that is `px` wide at normal text size. It grows with the text, but never
 * beyond its share of a small phone's screen, so that the text beside it keeps its room.
 */
export const pictureLength = (px: number | string) =>
  `min(${Number(px) / 16}rem, ${Number(px) / 3.2} * var(--vw))`
