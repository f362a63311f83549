/** The sound of a film: the part of its music, the lines sung in it, and the start of each bar. */
import type { Local } from '../local'
import type { Song } from '../world/types'
import type { Project } from './records'
import { clipOfProject, referenceOf, songOfProject, soundOfProject } from './sources'

/** Times within the film, in seconds. */
export interface HeardLine {
  text: string
  start: number
  end: number
}

export interface Music {
  title: string
  seconds: number
  /** Missing if the film uses an uploaded sound, or the sound of a video. */
  song?: Song
  lines: HeardLine[]
  /** 0, and then the start of each bar, in seconds. */
  bars: number[]
}

/** Seconds per bar, assumed for uploaded sounds, whose bars aren't known. */
const USUAL_BAR = 2

function barsOf(seconds: number, first: number, length: number): number[] {
  const bars = [0]
  for (let at = first; at < seconds; at += length) if (at > 0.01) bars.push(at)
  return bars
}

/** Undefined until the film has a sound. */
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
