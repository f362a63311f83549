/** What a frame means here, and how a measured row of them reads. */
import type { Row } from './table'

const LONG = 50

export interface TraceEvent {
  name: string
  ph: string
  pid: number
  tid: number
  /** In µs, as are the durations; `tdur` leaves out what other programs did meanwhile. */
  ts: number
  dur?: number
  tdur?: number
}

/** In ms: everything that the page's main thread did from the end of one frame to the end of the next. */
export function workOfFrames(events: TraceEvent[]): number[] {
  const frames = events.filter(({ name, ph }) => name === 'AnimationFrame::Render' && ph === 'b')
  const thread = frames[0]
  const tasks = events
    .filter(
      ({ name, pid, tid }) => name.endsWith('RunTask') && pid === thread?.pid && tid === thread.tid,
    )
    .toSorted((one, other) => one.ts - other.ts)
  const lengths: number[] = []
  let work = 0
  for (const { ts, dur = 0, tdur = dur } of tasks) {
    work += tdur / 1000
    if (!frames.some((frame) => frame.ts >= ts && frame.ts <= ts + dur)) continue
    lengths.push(work)
    work = 0
  }
  return lengths.slice(1) // the first one begins with the recording
}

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
