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
  args?: { hasPartialUpdate?: boolean; data?: { type?: string; message?: string } }
}

/** What a thread does is in tasks, and in what they leave to do right after them. */
const WORK = /(RunTask|MicrotaskCheckpoint)$/

/** µs from one picture of the screen to the next. */
const BEAT = 1_000_000 / 60

/**
 * In ms: how long the page's main thread worked for each frame. It counts from the end of the frame before,
 * or where nobody wanted a frame for a while, from the beat before the screen asked for it: so the work
 * that led to it is in.
 */
export function workOfFrames(events: TraceEvent[]): number[] {
  const frames = events.filter(({ name, ph }) => name === 'AnimationFrame::Render' && ph === 'b')
  const thread = frames[0]
  const requests = events.filter(({ name, ph }) => name === 'SendBeginMainFrame' && ph === 'I')
  const tasks = events.filter(({ name, tid }) => WORK.test(name) && tid === thread?.tid)

  let free = 0
  return frames.map((frame) => {
    const asked = requests.findLast(({ ts }) => ts <= frame.ts) ?? frame
    const forFrame = tasks.filter(
      ({ ts, dur = 0 }) => ts >= free && ts + dur > asked.ts - BEAT && ts <= frame.ts,
    )
    free = Math.max(...forFrame.map(({ ts, dur = 0 }) => ts + dur))
    return forFrame.reduce((sum, { dur = 0, tdur = dur }) => sum + tdur / 1000, 0)
  })
}

export interface Motion {
  /** How often the display asked for a picture. */
  beats: number
  /** How often it had to show the old one, or while a finger moved something, where that was before. */
  missed: number
  /** See `workOfFrames`. */
  frames: number[]
}

export function readMotion(events: TraceEvent[]): Motion {
  const release = events.find(({ args }) => args?.data?.type === 'pointerup')?.ts ?? 0
  const missed = events.filter(
    ({ name, ts, args }) => name === 'DroppedFrame' && (ts < release || !args?.hasPartialUpdate),
  )
  return {
    beats: events.filter(({ name }) => name === 'BeginFrame').length,
    missed: missed.length,
    frames: workOfFrames(events),
  }
}

/** Of all beats, how many the display has to keep. */
const SMOOTH = 0.95

export function motionRow(what: string, runs: Motion[]): Row {
  const beats = runs.reduce((sum, run) => sum + run.beats, 0)
  const kept = 1 - runs.reduce((sum, run) => sum + run.missed, 0) / beats
  const work = Math.max(...middleRun(runs.map(({ frames }) => frames)))
  return {
    what,
    goal: `${SMOOTH * 100} % of the display’s beats`,
    result: `${(kept * 100).toFixed(1)} % of ${beats}, up to ${work.toFixed(0)} ms of work for one`,
    isMet: kept >= SMOOTH,
  }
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
