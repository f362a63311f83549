/** Hides the middle of a phone number: "+86 138****1111". Also accepts numbers that are already masked. */
export function formatPhoneMask(value: unknown, countryCode: unknown = ''): string {
  const text = String(value ?? '').trim()
  if (/^\+[1-9]\d{0,2} [\d*]*\*+[\d*]*$/.test(text)) return text
  if (!/^[\d*]+$/.test(text)) return ''
  const code = String(countryCode ?? '')
    .trim()
    .replace(/^\+?0*/, '')
  return /^[1-9]\d{0,2}$/.test(code) ? `+${code} ${mask(text)}` : mask(text)
}

function mask(text: string): string {
  if (text.includes('*')) return text
  if (text.length >= 11) return `${text.slice(0, 3)}****${text.slice(-4)}`
  return text.length > 4 ? `****${text.slice(-4)}` : '****'
}

/** True if the masked number, which may begin with a calling code, can stand for this number. */
export function isMaskOf(masked: string, number: string): boolean {
  const [start = '', end = ''] = masked.replace(/^\+\d+ /, '').split(/\*+/)
  return end !== '' && number.startsWith(start) && number.endsWith(end)
}
