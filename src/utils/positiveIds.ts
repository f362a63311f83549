/** Reads ids from links. Anybody can write those, so only whole numbers are accepted. */

const MOST_AT_ONCE = 10

/** Refuses leading zeros, and text that only begins with a number. */
export function parsePositiveId(value: unknown): number | undefined {
  const text = Array.isArray(value) ? '' : String(value ?? '').trim()
  const id = /^[1-9]\d*$/.test(text) ? Number(text) : Number.NaN
  return Number.isSafeInteger(id) ? id : undefined
}

export function parsePositiveIdList(value: unknown): number[] {
  const parts: unknown[] = Array.isArray(value) ? value : String(value ?? '').split(',')
  const ids = parts.map(parsePositiveId).filter((id) => id !== undefined)
  return [...new Set(ids)].slice(0, MOST_AT_ONCE)
}
