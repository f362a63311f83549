/** The drummer's part for one bar. */
import { between, type Random } from '../../random'
import type { SectionKind } from '../arrangement'
import type { DrumPattern } from '../styles'
import type { Drum } from './drums'
import type { Note } from './score'

/**
 * Times are in seconds: "start" is where the bar begins in the song and "beat" is how long a beat
 * lasts. "swing" is a part of a beat. Of "bar" only whether it is even or odd counts here.
 */
export interface DrumBar {
  pattern: DrumPattern
  section: SectionKind
  isQuiet: boolean
  isFirstBar: boolean
  isLastBar: boolean
  start: number
  beat: number
  swing: number
  bar: number
  loud: number
  random: Random
}

/** Sixteen steps a bar (twelve in a waltz): "X" loud, "x" usual, "." soft, "-" rest. */
type Steps = Partial<Record<Drum, string>>

/**
 * The length of a string decides how many steps are played; nothing compares it with the bar. Four
 * characters make a beat, so sixteen fill four beats and the twelve of the waltz fill three.
 */
const patterns: Record<DrumPattern, readonly [even: Steps, odd: Steps]> = {
  none: [{}, {}],
  brushes: [
    { softKick: 'x-------.-------', brush: '.-.-x-.-.-.-x-.-' },
    { softKick: 'x-------x-.-----', brush: '.-.-x-.-.-.-x-..' },
  ],
  lofi: [
    { kick: 'X------.--x-----', snare: '----x-------x---', hat: 'x-.-x-.-x-.-x-.-' },
    { kick: 'X-----x---x-----', snare: '----x-------x--.', hat: 'x-.-x-..x-.-x-.-' },
  ],
  pop: [
    { kick: 'X-----x-x-------', snare: '----X-------X---', hat: 'x-.-x-.-x-.-x-.-' },
    { kick: 'X-----x-x--.----', snare: '----X-------X-.-', hat: 'x-.-x-.-x-.-x-x-' },
  ],
  rock: [
    { kick: 'X---x---X-x-----', snare: '----X-------X---', openHat: '.-.-.-.-.-.-.-.-' },
    { kick: 'X-x-----X-x---x-', snare: '----X-------X--x', openHat: '.-.-.-.-.-.-.-.-' },
  ],
  house: [
    { kick: 'X---X---X---X---', clap: '----x-------x---', openHat: '--x---x---x---x-' },
    { kick: 'X---X---X---X---', clap: '----x-------x--.', openHat: '--x---x---x---x-' },
  ],
  bossa: [
    { softKick: 'x-----xxx-----xx', rim: 'x--x---x----x---', shaker: 'x.x.x.x.x.x.x.x.' },
    { softKick: 'x-----xxx-----xx', rim: '--x---x---x--x--', shaker: 'x.x.x.x.x.x.x.x.' },
  ],
  electro: [
    { kick: 'X-------X-------', snare: '----X-------X---', hat: 'x.x.x.x.x.x.x.x.' },
    { kick: 'X-----x-X-------', snare: '----X-------X---', hat: 'x.x.x.x.x.x.x.xx' },
  ],
  frame: [
    { frameLow: 'X-----x-X-------', frameHigh: '--x---.---x-.-x-' },
    { frameLow: 'X-----x-X-----.-', frameHigh: '--x-x-.---x-..x-' },
  ],
  waltz: [
    { softKick: 'x-----------', brush: '----x---x-.-' },
    { softKick: 'x---------.-', brush: '----x---x---' },
  ],
}

/**
 * Rests have no entry, and the loop below skips marks without one.
 */
const strength: Record<string, number> = { X: 1, x: 0.78, '.': 0.4 }
/**
 * Positive values lie to the right, negative ones to the left. Drums that aren't listed play in
 * the middle.
 */
const pans: Partial<Record<Drum, number>> = { hat: 0.25, openHat: 0.25, shaker: -0.3, rim: 0.2 }
/** Drums that may play while the song is still quiet. */
const light = new Set<Drum>(['hat', 'brush', 'shaker', 'rim', 'frameHigh', 'softKick'])

/**
 * Collects the steps of the pattern, then a fill, then a cymbal. The notes therefore come drum by
 * drum and not in order of time, while renderSong needs them sorted by start. An intro is silent
 * until its last bar.
 */
export function drumParts(bar: DrumBar): Note[] {
  const { pattern, section, start, beat, swing, random } = bar
  if (pattern === 'none' || section === 'outro') return []
  if (section === 'intro' && !bar.isLastBar) return []
  const notes: Note[] = []
  // Two seconds are longer than any sound in the kit, the longest being the cymbal with 1.8, so
  // the mix never cuts a drum short.
  const play = (sound: Drum, at: number, level: number) =>
    notes.push({ at, length: 2, sound, level: level * bar.loud * 0.72, pan: pans[sound] ?? 0 })

  for (const [drum, steps] of Object.entries(patterns[pattern][bar.bar % 2]!) as [Drum, string][]) {
    // Pop keeps its hat here, while rock and house have no light drum and lose all their steps.
    if ((bar.isQuiet || section === 'bridge') && !light.has(drum)) continue
    for (const [step, mark] of [...steps].entries()) {
      if (!strength[mark]) continue
      // Delays only the middle of each beat. With a beat of 0.5 s and a swing of 0.1, step 2 moves
      // from 0.25 s to 0.3 s, and step 3 stays at 0.375 s.
      const late = step % 4 === 2 ? swing * beat : 0
      const at = start + (step / 4) * beat + late + random() * 0.004
      play(drum, at, strength[mark] * between(random, 0.88, 1))
    }
  }
  const canFill = ['pop', 'rock', 'electro', 'lofi'].includes(pattern)
  // Three snare strokes on the last sixteenths, rising from 0.4 over 0.54 to 0.68. They suppose
  // sixteen steps; in a waltz they would fall into the next bar. The check for quiet bars doesn't
  // apply to them, so they can also lead out of an intro.
  if (bar.isLastBar && canFill && section !== 'chorus') {
    for (const [index, step] of [13, 14, 15].entries()) {
      play('snare', start + (step / 4) * beat, 0.4 + index * 0.14)
    }
  }
  if (bar.isFirstBar && section === 'chorus' && pattern !== 'waltz') play('cymbal', start, 0.6)
  return notes
}
