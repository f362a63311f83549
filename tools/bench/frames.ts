/** Finds the frames in a browser's trace, and describes them in rows of the table. */
import type { Row } from './table'

const LONG = 50

export interface TraceEvent {
  name: string
  ph: string
  pid: number
  tid: number
  /** In µs, like the durations. `tdur` leaves out the time in which other programs ran. */
  ts: number
  dur?: number
  tdur?: number
  args?: { hasPartialUpdate?: boolean; data?: { type?: string; message?: string } }
}

/** A thread works in tasks, and in microtasks right after them. */
const WORK = /(RunTask|MicrotaskCheckpoint)$/

/** Time between two frames of the display, in µs. */
const BEAT = 1_000_000 / 60

/**
 * The main thread's work for each frame, in ms. Includes the work that led to the frame: everything since the previous
 * frame or, after a pause, since the last beat before the frame was requested.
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
  /** Number of frames that the display asked for. */
  beats: number
  /** Number of frames that the display missed. During a drag, frames that still show the old position count too. */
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

/** The part of all beats that must get a new frame. */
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

/** The middle one of several runs, ordered by their longest frames. */
export function middleRun(runs: number[][]): number[] {
  const sorted = runs.toSorted((one, other) => Math.max(...one) - Math.max(...other))
  return sorted[sorted.length >> 1]!
}
