/** Distributes the covers behind the login forms. */

const GROUPS = 3
const MOST_PER_GROUP = 6
const FEWEST_PER_GROUP = 4
const GAP = 20
const WIDE_WINDOW = 768
const COLUMN = 260

/** Scale of the wall, which is rotated and so has to be larger than the window. */
export const WALL = 1.4

export type CoverGroups = readonly (readonly string[])[]

/** Makes three groups, each long enough to scroll. */
export function dealCovers(covers: readonly string[]): string[][] {
  const share = Math.ceil(covers.length / GROUPS)
  return Array.from({ length: GROUPS }, (_, group) => {
    const own = covers.slice(group * share, (group + 1) * share).slice(0, MOST_PER_GROUP)
    const cards = [...own]
    while (own.length && cards.length < FEWEST_PER_GROUP) cards.push(...own)
    return cards
  })
}

/** Returns the columns of the wall. In wide windows, they repeat the covers down to the lower edge. */
export function wallColumns(
  groups: CoverGroups,
  { width, height }: { width: number; height: number },
): { group: number; covers: string[] }[] {
  const isWide = width >= WIDE_WINDOW
  const room = WALL * width + GAP
  const count = isWide ? Math.max(GROUPS, Math.ceil(room / COLUMN)) : GROUPS
  const needed = Math.ceil((WALL * height) / (room / count)) + 1
  return Array.from({ length: count }, (_, column) => {
    const group = column % GROUPS
    const covers = groups[group] ?? []
    const length = isWide && covers.length ? Math.max(covers.length, needed) : covers.length
    return { group, covers: Array.from({ length }, (_, row) => covers[row % covers.length]!) }
  })
}
