/** The digits of base 36, shuffled so that consecutive songs don't look consecutive. Never change them. */
const DIGITS = '7QK2XA9MRD5VJ0TWE4HZ8BNP3GYC6UFS1LIO'

/** Returns the number under which a song is shown, such as "NO. 7K2". Empty if the id isn't a number. */
export function formatWorkNumber(songId: unknown): string {
  const text = String(songId ?? '').trim()
  if (!/^\d+$/.test(text) || !Number.isSafeInteger(Number(text))) return ''
  const digits = Array.from(
    Number(text).toString(36),
    (digit) => DIGITS[Number.parseInt(digit, 36)],
  )
  return `NO. ${digits.join('')}`
}
