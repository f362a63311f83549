/** The drum kit. */
import { noise, SAMPLE_RATE } from './tones'

/**
 * The kit below and the keys of the MIDI file are records over this type, so a new drum needs an
 * entry in both.
 */
export type Drum =
  | 'kick'
  | 'softKick'
  | 'snare'
  | 'brush'
  | 'rim'
  | 'clap'
  | 'hat'
  | 'openHat'
  | 'shaker'
  | 'cymbal'
  | 'frameLow'
  | 'frameHigh'

/**
 * Calls "at" once for each frame, in order of time, and draws noise even if the drum ignores it.
 * The function bright relies on this order, because it remembers the sample before.
 */
function hit(seconds: number, at: (time: number, hiss: number) => number, seed: string) {
  const next = noise(seed)
  const sound = new Float32Array(Math.round(seconds * SAMPLE_RATE))
  for (let frame = 0; frame < sound.length; frame++) sound[frame] = at(frame / SAMPLE_RATE, next())
  return sound
}

/** The high part of noise: differences between neighbouring samples. */
function bright(seconds: number, fade: number, level: number, seed: string): Float32Array {
  let before = 0
  let slow = 0
  return hit(
    seconds,
    (time, hiss) => {
      // "slow" goes 70% of the way to each new difference, which dulls the very highest part a
      // little. The last factor raises the sound from 0 within a millisecond, so that it doesn't
      // start with a click.
      const edge = hiss - before
      before = hiss
      slow += (edge - slow) * 0.7
      return slow * level * Math.exp(-time * fade) * Math.min(1, time / 0.001)
    },
    seed,
  )
}

/**
 * Gives the phase of a tone whose pitch falls from one frequency towards another, as the integral
 * of that pitch over time. For drop(150, 47, 32) the pitch starts at 150 Hz and is near 85 Hz
 * after 1/32 s.
 */
const drop = (from: number, to: number, speed: number) => (time: number) =>
  2 * Math.PI * (to * time + ((from - to) / speed) * (1 - Math.exp(-time * speed)))

const kickTurn = drop(150, 47, 32)
const softKickTurn = drop(105, 52, 30)
const lowTurn = drop(120, 76, 20)
const highTurn = drop(330, 240, 30)

/**
 * Three bursts within 23 ms, each with its own fade, sound like several hands.
 */
const clapAt = [0, 0.011, 0.023]

/**
 * Computed once, when the module loads. All notes share these arrays, so nobody may write into
 * them.
 */
const kit: Record<Drum, Float32Array> = {
  kick: hit(
    0.42,
    (time, hiss) =>
      Math.sin(kickTurn(time)) * 0.95 * Math.exp(-time * 8.5) + hiss * 0.1 * Math.exp(-time * 260),
    'kick',
  ),
  softKick: hit(0.4, (time) => Math.sin(softKickTurn(time)) * 0.8 * Math.exp(-time * 10), 'soft'),
  snare: hit(
    0.3,
    (time, hiss) =>
      hiss * 0.34 * Math.exp(-time * 17) +
      Math.sin(2 * Math.PI * 185 * time) * 0.4 * Math.exp(-time * 24),
    'snare',
  ),
  brush: bright(0.26, 15, 0.26, 'brush'),
  rim: hit(
    0.08,
    (time, hiss) => (Math.sin(2 * Math.PI * 820 * time) * 0.4 + hiss * 0.12) * Math.exp(-time * 75),
    'rim',
  ),
  clap: hit(
    0.26,
    (time, hiss) =>
      hiss *
      0.36 *
      clapAt.reduce((sum, at) => sum + (time < at ? 0 : Math.exp(-(time - at) * 60)), 0) *
      Math.exp(-time * 9),
    'clap',
  ),
  hat: bright(0.09, 62, 0.3, 'hat'),
  openHat: bright(0.36, 11, 0.24, 'open'),
  shaker: bright(0.11, 34, 0.16, 'shaker'),
  cymbal: bright(1.8, 2.4, 0.2, 'cymbal'),
  frameLow: hit(0.4, (time) => Math.sin(lowTurn(time)) * 0.8 * Math.exp(-time * 11), 'low'),
  frameHigh: hit(
    0.16,
    (time, hiss) => (Math.sin(highTurn(time)) * 0.34 + hiss * 0.12) * Math.exp(-time * 34),
    'high',
  ),
}

export const drumSound = (drum: Drum): Float32Array => kit[drum]
