/** What is heard in a film: the part of its music, the lines that are sung in it, and where its bars begin. */
import type { Local } from '../local'
import type { Song } from '../world/types'
import type { Project } from './records'
import { clipOfProject, referenceOf, songOfProject, soundOfProject } from './sources'

/** In seconds of the film. */
export interface HeardLine {
  text: string
  start: number
  end: number
}

export interface Music {
  title: string
  seconds: number
  /** Without music from elsewhere. */
  song?: Song
  lines: HeardLine[]
  /** Where bars begin, 0 among them. */
  bars: number[]
}

/** Of music whose arrangement nobody knows. */
const USUAL_BAR = 2

function barsOf(seconds: number, first: number, length: number): number[] {
  const bars = [0]
  for (let at = first; at < seconds; at += length) if (at > 0.01) bars.push(at)
  return bars
}

/** Undefined while nothing is chosen that could be heard. */
export function musicOf(local: Local, project: Project): Music | undefined {
  const { audioSource } = project.sources
  const reference = referenceOf(local, project)
  if (audioSource === 'reference_original') {
    if (!reference?.seconds) return undefined
    const { seconds } = reference
    return { title: reference.name, seconds, lines: [], bars: barsOf(seconds, 0, USUAL_BAR) }
  }
  const song = songOfProject(local, project)
  const { start, end } = clipOfProject(local, project)
  const seconds = (end - start) / 1000
  if (seconds <= 0) return undefined
  if (!song) {
    const title = soundOfProject(local, project)?.name ?? ''
    return { title, seconds, lines: [], bars: barsOf(seconds, 0, USUAL_BAR) }
  }
  const { barSeconds, lines } = song.arrangement
  const from = start / 1000
  return {
    title: song.title,
    seconds,
    song,
    lines: lines
      .filter((line) => line.end > from + 0.1 && line.start < end / 1000 - 0.1)
      .map((line) => ({ text: line.text, start: line.start - from, end: line.end - from })),
    bars: barsOf(seconds, Math.ceil(from / barSeconds) * barSeconds - from, barSeconds),
  }
}
