/** Merges a reloaded first page into a list. Later pages stay, from the last row that both contain. */
export function mergeRefreshedFirstPage<Item>(
  current: Item[],
  fresh: Item[],
  keyOf: (item: Item) => unknown,
): Item[] {
  const places = new Map(current.map((item, place) => [keyOf(item), place]))
  const known = fresh.flatMap((item) => places.get(keyOf(item)) ?? [])
  if (known.length === 0) return fresh
  // A single row may come from far below, as a song does that was liked: those it has passed are still there.
  const [highest, next = highest] = known.toSorted((a, b) => b - a)
  const found = new Set(fresh.map(keyOf))
  return [...fresh, ...current.slice(next! + 1).filter((item) => !found.has(keyOf(item)))]
}
