/**
 * Puts a reloaded first page above the rows that were loaded after it. Returns undefined if rows have moved or
 * gone, as nobody then knows which of the others are still in the list.
 */
export function mergeRefreshedFirstPage<Item>(
  current: Item[],
  fresh: Item[],
  keyOf: (item: Item) => unknown,
): Item[] | undefined {
  const found = new Set(fresh.map(keyOf))
  const isFound = (item: Item) => found.has(keyOf(item))
  const next = current.findIndex((item) => !isFound(item))
  if (next < 0) return fresh
  const rest = current.slice(next)
  return next === 0 || rest.some(isFound) ? undefined : [...fresh, ...rest]
}
