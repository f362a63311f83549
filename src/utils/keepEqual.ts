/** Returns the new data, but with the old objects for all unchanged parts, so that these aren't drawn again. */
export function keepEqual<T>(before: unknown, now: T): T {
  if (before === now || !isTree(before) || !isTree(now)) return now
  if (Array.isArray(before) !== Array.isArray(now)) return now
  const keys = Object.keys(now) as (keyof T)[]
  const known = before as T
  const kept = (Array.isArray(now) ? [] : {}) as T
  let isSame = keys.length === Object.keys(before).length
  for (const key of keys) {
    kept[key] = keepEqual(known[key], now[key])
    isSame &&= kept[key] === known[key] && key in before
  }
  return isSame ? known : kept
}

/** Does the same for rows with an id, even if their order has changed. */
export function keepEqualRows<Row extends { id: string }>(before: Row[] = [], now: Row[]): Row[] {
  const known = new Map(before.map((row) => [row.id, row]))
  const kept = now.map((row) => keepEqual(known.get(row.id), row))
  const isSame = kept.length === before.length && kept.every((row, at) => row === before[at])
  return isSame ? before : kept
}

const isTree = (value: unknown): value is object => typeof value === 'object' && value !== null
