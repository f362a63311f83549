const OWN = '#7567ff'
/** Brightness, up to 255, from which dark text is easier to read than white text. */
const BRIGHT = 140

/** Returns a campaign's colour, and the colour of text on it, as custom properties. */
export function campaignAccent(color = ''): Record<'--accent' | '--on-accent', string> {
  const accent = /^#[\da-f]{6}$/i.test(color.trim()) ? color.trim() : OWN
  const [r = 0, g = 0, b = 0] = accent
    .match(/[\da-f]{2}/gi)!
    .map((part) => Number.parseInt(part, 16))
  const isBright = (299 * r + 587 * g + 114 * b) / 1000 > BRIGHT
  return { '--accent': accent, '--on-accent': `var(--${isBright ? 'text-inverse' : 'text-1'})` }
}
