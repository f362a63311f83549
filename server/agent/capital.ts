/** For the beginning of a sentence or card. */
export const capital = (text: string): string => text.charAt(0).toUpperCase() + text.slice(1)
