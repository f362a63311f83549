/**
 * The places of a pager's pages. Positions count pages from the first; in a ring they run on past both
 * ends, so that position -1 and position `count - 1` show the same page.
 */

export const toIndex = (position: number, count: number) =>
  count ? ((position % count) + count) % count : 0

/** The place of page `index` when `first` is the lowest position in sight. */
export const placeInRing = (index: number, first: number, count: number) =>
  first + toIndex(index - first, count)

/** The nearest position of page `index` as seen from `from`: a ring turns the short way. */
export function nearest(index: number, from: number, count: number): number {
  const ahead = toIndex(index - from, count)
  return from + (ahead > count / 2 ? ahead - count : ahead)
}

/** Limits a drag to one page either way, and to a little over the first and the last page. */
export function dragTo(start: number, moved: number, count: number, ring: boolean): number {
  const wanted = start + Math.min(1, Math.max(-1, moved))
  if (ring) return wanted
  const last = count - 1
  if (wanted < 0) return wanted / 3
  if (wanted > last) return last + (wanted - last) / 3
  return wanted
}

/** Returns the position to rest at: a flick turns the page, a slow drag needs half of it. */
export function settle(
  start: number,
  position: number,
  /** In pages per millisecond. */
  speed: number,
  count: number,
  ring: boolean,
): number {
  const moved = position - start
  const flicked = Math.abs(speed) > 0.0008 && Math.sign(speed) === Math.sign(moved)
  const target = start + (flicked ? Math.sign(moved) : Math.round(moved))
  return ring ? target : Math.min(count - 1, Math.max(0, target))
}
