/** From here on a text deserves the whole screen. */
export const isLongDraft = (text: string): boolean =>
  text.length >= 30 || text.split('\n').length >= 3
