/**
 * What a list shows after its first page was read again: where that still begins as the list does, the pages
 * behind it stay.
 */
export function mergeRefreshedFirstPage<Item>(
  current: Item[],
  fresh: Item[],
  keyOf: (item: Item) => unknown,
  preserve = false,
  pageSize = 20,
): { list: Item[]; preserved: boolean } {
  const isWhole = fresh.length >= pageSize || fresh.length === current.length
  const preserved =
    preserve &&
    fresh.length > 0 &&
    isWhole &&
    fresh.length <= current.length &&
    fresh.every((item, place) => keyOf(item) === keyOf(current[place]!))
  return { list: preserved ? [...fresh, ...current.slice(fresh.length)] : fresh, preserved }
}
