/** True for texts that are long enough to offer the full-screen editor. */
export const isLongDraft = (text: string): boolean =>
  text.length >= 30 || text.split('\n').length >= 3
