/** Replaces the first page of a list by a reloaded one, and keeps the rows of later pages. */
export function mergeRefreshedFirstPage<Item>(
  current: Item[],
  fresh: Item[],
  keyOf: (item: Item) => unknown,
): Item[] {
  const places = new Map(current.map((item, place) => [keyOf(item), place]))
  const known = fresh.flatMap((item) => places.get(keyOf(item)) ?? [])
  if (known.length === 0) return fresh
  // Later pages begin below the old rows that the new page contains, too. Of these, the one furthest down is ignored:
  // it may have moved up alone, as a liked song does, and the rows that it has passed must stay.
  const [highest, next = highest] = known.toSorted((a, b) => b - a)
  const found = new Set(fresh.map(keyOf))
  return [...fresh, ...current.slice(next! + 1).filter((item) => !found.has(keyOf(item)))]
}
