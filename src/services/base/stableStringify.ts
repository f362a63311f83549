/** Gives equal values the same text, whatever the order of their keys. */
export function stableStringify(value: unknown): string {
  if (value === undefined) return 'undefined'
  if (Array.isArray(value)) return `[${value.map(stableStringify).join(',')}]`
  if (typeof value !== 'object' || value === null) return JSON.stringify(value)
  const record = value as Record<string, unknown>
  const pairs = Object.keys(record)
    .toSorted()
    .map((key) => `${key}:${stableStringify(record[key])}`)
  return `{${pairs.join(',')}}`
}
