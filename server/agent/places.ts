/** Finds the lines and parts of a lyric that a user means. */
import type { Place } from './changes'
import { folded } from './hearing/signs'
import type { SheetPart } from './sheet'

export interface Spot {
  part: number
  line: number
}

const bare = (line: string) =>
  folded(line)
    .replace(/[^\p{L}\p{N}]+/gu, ' ')
    .trim()

/** Counts from 1, or from the end if negative. 0 is the middle. */
const nth = <T>(list: readonly T[], number: number): T | undefined =>
  number === 0 ? list[Math.floor(list.length / 2)] : list.at(number > 0 ? number - 1 : number)

/** The positions of the parts that a place names. A chorus is found each time it is sung. */
export function partsAt(
  parts: readonly SheetPart[],
  { part, which, quote, about }: Place,
): number[] {
  if (quote) {
    const spots = linesAt(parts, { quote, said: quote })
    return [...new Set(spots.map((spot) => spot.part))]
  }
  const all = parts.flatMap(({ kind }, at) => (kind === part ? [at] : []))
  if (about && which === undefined) {
    const spots = linesAt(parts, { about, said: about })
    return spots.map((spot) => spot.part)
  }
  if (part === 'ending') return parts.length > 0 ? [parts.length - 1] : []
  if (part === 'chorus' && which === undefined) return all
  const one = nth(all, which ?? -1)
  return one === undefined ? [] : [one]
}

/** The lines that a place names. A line of the chorus is found in each chorus. */
export function linesAt(parts: readonly SheetPart[], place: Place): Spot[] {
  const { part, which, line, quote, about } = place
  const spots = parts.flatMap(({ lines }, at) =>
    lines.map((_, index) => ({ part: at, line: index })),
  )
  const textAt = (spot: Spot) => bare(parts[spot.part]!.lines[spot.line]!)
  if (quote) {
    const wanted = bare(quote)
    const same = spots.filter((spot) => textAt(spot) === wanted)
    return same.length > 0 ? same : spots.filter((spot) => textAt(spot).includes(wanted))
  }
  if (about) {
    const word = bare(about)
    return spots.filter((spot) => textAt(spot).includes(word)).slice(0, 1)
  }
  if (!part || part === 'ending') {
    const found = line === undefined ? undefined : nth(spots, line)
    return found ? twins(parts, found) : []
  }
  const within = partsAt(parts, { ...place, which: which ?? (part === 'chorus' ? undefined : 1) })
  return within.flatMap(
    (at) =>
      nth(
        spots.filter((spot) => spot.part === at),
        line ?? 1,
      ) ?? [],
  )
}

/** The same line of the same chorus, wherever it is sung. */
function twins(parts: readonly SheetPart[], spot: Spot): Spot[] {
  const { kind, lines } = parts[spot.part]!
  if (kind !== 'chorus') return [spot]
  return parts.flatMap((other, part) =>
    other.kind === 'chorus' && other.lines[spot.line] === lines[spot.line]
      ? [{ part, line: spot.line }]
      : [],
  )
}
