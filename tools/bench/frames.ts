/** What a frame means here, and how a measured row of them reads. */
import type { Row } from './table'

const LONG = 50

export function frameRow(what: string, frames: number[]): Row {
  const long = frames.filter((length) => length > LONG).length
  return {
    what,
    goal: `no frame over ${LONG} ms`,
    result: `${long} of ${frames.length}, the longest ${Math.max(...frames).toFixed(0)} ms`,
    isMet: long === 0,
  }
}

/** Of several runs the one in the middle, by its longest frame. */
export function middleRun(runs: number[][]): number[] {
  const sorted = runs.toSorted((one, other) => Math.max(...one) - Math.max(...other))
  return sorted[sorted.length >> 1]!
}
