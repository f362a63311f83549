/** Merges a reloaded first page into a list. Later pages stay, from the last row that both contain. */
export function mergeRefreshedFirstPage<Item>(
  current: Item[],
  fresh: Item[],
  keyOf: (item: Item) => unknown,
): Item[] {
  const places = new Map(current.map((item, place) => [keyOf(item), place]))
  const known = fresh.flatMap((item) => places.get(keyOf(item)) ?? [])
  if (known.length === 0) return fresh
  // Ignores the row that was furthest down. It may have jumped up alone, as a liked song does, and the rows that
  // it has passed must stay.
  const [highest, next = highest] = known.toSorted((a, b) => b - a)
  const found = new Set(fresh.map(keyOf))
  return [...fresh, ...current.slice(next! + 1).filter((item) => !found.has(keyOf(item)))]
}
