/** Turns "AB1234(5)" into "AB****(5)". Masked numbers stay as they are. */
export function maskDocumentNumber(text: string): string {
  const number = text.trim()
  if (!number || number.includes('*')) return number
  if (number.length <= 4) return `${number[0]}****`
  if (number.length > 12) return `${number.slice(0, 3)}******${number.slice(-4)}`
  const bracket = number.endsWith(')') ? number.lastIndexOf('(') : -1
  return `${number.slice(0, 2)}****${number.slice(bracket >= 2 ? bracket : -2)}`
}
