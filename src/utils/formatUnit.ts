/** "1 min", "12 Monate": amounts with their unit, in a language's own words. */
type Display = 'short' | 'long'

/** Making one costs far more than using it, and some change under the thumb. */
const formats = new Map<string, Intl.NumberFormat>()

/** Throws for a language or a unit that this phone doesn't know. */
export function formatUnit(value: number, unit: string, display: Display, locale: string): string {
  const id = `${locale} ${unit} ${display}`
  const format =
    formats.get(id) ?? new Intl.NumberFormat(locale, { style: 'unit', unit, unitDisplay: display })
  formats.set(id, format)
  return format.format(value)
}
