/**
 * The length of a picture that is `px` wide at the usual text size. It grows with the text, but never beyond the share
 * of the screen that it has on a small phone, so that the words beside it keep their room.
 */
export const pictureLength = (px: number | string) =>
  `min(${Number(px) / 16}rem, ${Number(px) / 3.2} * var(--vw))`
