/** The sound of each instrument: a recording for each pitch, made when it is first played. */
import { hashText } from '../../random'

/**
 * Frames per second of every recording. Half of it, 16,000 Hz, is the highest frequency that a
 * recording can hold, so the limits of 9,000 Hz in `waveOf` and 11,000 Hz in `piano` must stay
 * below that half.
 */
export const SAMPLE_RATE = 32_000

export type Instrument =
  | 'guitar'
  | 'nylon'
  | 'oud'
  | 'piano'
  | 'keys'
  | 'organ'
  | 'synth'
  | 'pad'
  | 'bass'
  | 'synthBass'
  | 'voiceA'
  | 'voiceO'
  | 'voiceE'
  | 'voiceU'
  | 'flute'
  | 'reed'
  | 'bell'
  | 'saw'

/**
 * Pitch 69 is 440 Hz, and 12 steps double the frequency: pitch 57 gives 220 Hz, pitch 81 gives 880
 * Hz.
 */
const frequencyOf = (pitch: number) => 440 * 2 ** ((pitch - 69) / 12)

/** White noise, the same at every start. */
export function noise(seed: string): () => number {
  // A state of 0 would stay 0 through all the shifts below and give silence, so it is replaced by
  // 1.
  let state = hashText(seed) || 1
  return () => {
    state ^= state << 13
    state ^= state >>> 17
    state ^= state << 5
    // The bitwise operators leave a signed 32-bit number, so this division gives values from -1 up
    // to just below 1.
    return state / 2_147_483_648
  }
}

/**
 * Calls `at` once for each frame, in order. The instruments rely on this, because their callbacks
 * carry phases, filters and fading levels from one frame to the next.
 */
function record(seconds: number, at: (time: number, frame: number) => number): Float32Array {
  const sound = new Float32Array(Math.round(seconds * SAMPLE_RATE))
  for (let frame = 0; frame < sound.length; frame++) sound[frame] = at(frame / SAMPLE_RATE, frame)
  return sound
}

/** A plucked string: a burst of noise that runs round a loop, and softens on the way. */
function plucked(pitch: number, soft: number, damping: number, seconds: number): Float32Array {
  // The loop must last exactly one period, which is rarely a whole number of frames. For pitch 69
  // and a damping of 0.42 the period is 72.73 frames: the loop holds 72, the damping delays by
  // about 0.42, and the tuning filter adds the remaining 0.31. Without that filter, high notes
  // would be audibly out of tune.
  const period = SAMPLE_RATE / frequencyOf(pitch)
  // Taking off 0.1 keeps `fraction` between 0.1 and 1.1, and so `tuning` between about -0.05 and
  // 0.82, where the tuning filter is stable.
  const length = Math.floor(period - damping - 0.1)
  const fraction = period - damping - length
  const tuning = (1 - fraction) / (1 + fraction)
  const loop = new Float32Array(length)
  const next = noise(`string ${pitch}`)
  let smooth = 0
  for (let index = 0; index < length; index++) {
    // A lower `soft` follows the noise more slowly and gives a duller pluck: 0.17 for `nylon`
    // against 0.36 for `guitar`.
    smooth += (next() - smooth) * soft
    loop[index] = smooth
  }
  // Plucking at a fifth of the string removes some overtones.
  const pluckedAt = Math.max(1, Math.floor(length / 5))
  // Computed into a new array first, because each value needs a later one of the loop that has not
  // been changed yet.
  const burst = loop.map((value, index) => value - loop[(index + pluckedAt) % length]! * 0.8)
  loop.set(burst)

  let position = 0
  let before = 0
  let tunedIn = 0
  let tunedOut = 0
  // The level halves every 1.1 seconds at pitch 40 and every 0.5 seconds at pitch 90. The time
  // stays above zero only up to pitch 131.
  const fade = 0.5 ** (1 / (SAMPLE_RATE * (1.1 - (pitch - 40) * 0.012)))
  let level = 1
  // Softens low strings, which would drown the voice.
  const loud = 0.8 + (pitch - 45) * 0.035
  return record(seconds, (time) => {
    const value = loop[position]!
    // Mixing each value with the one before it takes away a bit of the high overtones on every
    // round, so the string grows duller as it rings.
    const damped = value * (1 - damping) + before * damping
    before = value
    // On the right, `tunedOut` and `tunedIn` still belong to the previous frame, so `tunedIn` may
    // only be replaced afterwards.
    tunedOut = tuning * (damped - tunedOut) + tunedIn
    tunedIn = damped
    loop[position] = tunedOut
    position = (position + 1) % length
    level *= fade
    return value * level * loud * Math.min(1, 0.2 + time / 0.004)
  })
}

function piano(pitch: number): Float32Array {
  const frequency = frequencyOf(pitch)
  const partials = Array.from({ length: 10 }, (_, index) => {
    const number = index + 1
    // A stiff string has overtones slightly above the whole multiples: the first is 0.02% sharp,
    // the tenth about 2%.
    const own = frequency * number * Math.sqrt(1 + 0.0004 * number * number)
    // Higher partials start quieter and fade faster: at pitch 60 the first falls at a rate of 2.17
    // per second, the tenth at 7.12. The recording lowers `level` as it goes, so each call needs
    // its own partials.
    return {
      turn: (2 * Math.PI * own) / SAMPLE_RATE,
      level: own < 11_000 ? 0.5 / number ** 1.35 : 0,
      fade: Math.exp(-(0.9 + number * 0.55 + pitch * 0.012) / SAMPLE_RATE),
    }
  })
  const knock = noise(`hammer ${pitch}`)
  return record(3, (time, frame) => {
    // The noise of the hammer lasts for the first 20 milliseconds and fades to nothing within
    // them.
    let value = time < 0.02 ? knock() * 0.05 * (1 - time / 0.02) : 0
    for (const partial of partials) {
      value += Math.sin(partial.turn * frame) * partial.level
      partial.level *= partial.fade
    }
    return value * Math.min(1, time / 0.003)
  })
}

function electricPiano(pitch: number): Float32Array {
  const turn = 2 * Math.PI * frequencyOf(pitch)
  return record(3.2, (time) => {
    // This high partial bends the phase of `body` and is nearly gone after 0.2 seconds, which
    // leaves a short ping at the start of the note.
    const tine = Math.sin(turn * 14 * time) * 0.22 * Math.exp(-time * 16)
    // The depth falls from 1.35 to 0.25, so the tone starts bright and turns mellow.
    const colour = Math.sin(turn * time) * (0.25 + 1.1 * Math.exp(-time * 4))
    const body = Math.sin(turn * time + colour + tine)
    const tremolo = 1 - 0.1 * Math.sin(2 * Math.PI * 4.6 * time)
    return body * 0.5 * Math.exp(-time * 1.1) * tremolo * Math.min(1, time / 0.004)
  })
}

function bell(pitch: number): Float32Array {
  const turn = 2 * Math.PI * frequencyOf(pitch)
  return record(3.2, (time) => {
    // Because 3.5 is not a whole number, the added overtones don't line up with the pitch, which
    // sounds like metal.
    const colour = Math.sin(turn * 3.5 * time) * 1.3 * Math.exp(-time * 3)
    return Math.sin(turn * time + colour) * 0.34 * Math.exp(-time * 1.5) * Math.min(1, time / 0.004)
  })
}

/** One period of a tone, built from the levels of its overtones. */
function waveOf(frequency: number, levelOf: (overtone: number) => number): Float32Array {
  // The extra last entry repeats the first, so that `held` can read between two neighbours at the
  // end of the period without wrapping round.
  const wave = new Float32Array(2049)
  for (let overtone = 1; overtone * frequency < 9000; overtone++) {
    const level = levelOf(overtone)
    if (level < 0.0005) continue
    for (let step = 0; step < 2048; step++) {
      // Shifting each overtone by its own phase keeps their peaks from falling together, which
      // would leave the rest of the wave quiet after the scaling below.
      wave[step]! += Math.sin((2 * Math.PI * overtone * step) / 2048 + overtone * overtone) * level
    }
  }
  // Starting at 0.001 avoids a division by zero if no overtone is loud enough to be added.
  const loudest = wave.reduce((most, value) => Math.max(most, Math.abs(value)), 0.001)
  for (let step = 0; step < 2048; step++) wave[step]! /= loudest
  wave[2048] = wave[0]!
  return wave
}

interface HeldTone {
  pitch: number
  seconds: number
  /**
   * Gets the number of the overtone, counted from 1, and its frequency in Hz, and returns its
   * level. Only the proportions matter, since `waveOf` scales the result to a peak of 1.
   */
  overtones: (overtone: number, frequency: number) => number
  /** Seconds until the tone reaches its full level. */
  attack: number
  /**
   * The largest sway as a share of the frequency: 0.006 is 0.6% up and down.
   */
  vibrato?: number
  breath?: number
  /** Plays the tone twice at once, with this difference in pitch, in cents. */
  spread?: number
  level: number
}

function held(tone: HeldTone): Float32Array {
  const { pitch, seconds, attack, vibrato = 0, breath = 0, spread = 0, level } = tone
  const frequency = frequencyOf(pitch)
  const wave = waveOf(frequency, (overtone) => tone.overtones(overtone, overtone * frequency))
  const air = noise(`air ${pitch}`)
  let smoothAir = 0
  let first = 0
  // The second copy starts elsewhere in the period, so that the two don't begin in step.
  let second = 0.37
  // An octave has 1200 cents, so a spread of 7 makes the second copy about 0.4% higher, and the
  // two beat slowly against each other.
  const apart = 2 ** (spread / 1200)
  const read = (phase: number) => {
    const place = phase * 2048
    const step = Math.floor(place)
    return wave[step]! + (wave[step + 1]! - wave[step]!) * (place - step)
  }
  return record(seconds, (time) => {
    // The sway grows over the first 0.6 seconds, as a singer's does. Without vibrato, both this
    // and the scoop are 0.
    const sway = vibrato && Math.sin(2 * Math.PI * 5.2 * time) * vibrato * Math.min(1, time / 0.6)
    // Starts the note 1.2% flat and slides up to the pitch within about a tenth of a second.
    const scoop = vibrato && -0.012 * Math.exp(-time * 28)
    const step = (frequency * (1 + sway + scoop)) / SAMPLE_RATE
    // Wrapping keeps the phase below 1, so `read` stays inside the table.
    first = (first + step) % 1
    second = (second + step * apart) % 1
    smoothAir += (air() - smoothAir) * 0.3
    const value = spread ? (read(first) + read(second)) * 0.6 : read(first)
    return (value + smoothAir * breath) * level * Math.min(1, time / attack)
  })
}

/** Returns the level of a vowel's overtones, from the frequencies at which the mouth resonates. */
function vowel(resonances: readonly [number, number, number]) {
  return (overtone: number, frequency: number) => {
    const open = resonances.reduce((sum, resonance, index) => {
      // The three resonances are 90, 150 and 210 Hz wide. At that distance from its centre, a
      // resonance adds half of its peak.
      const width = 90 + index * 60
      return sum + [1, 0.5, 0.16][index]! / (1 + ((frequency - resonance) / width) ** 2)
    }, 0.03)
    return open / overtone ** 0.55
  }
}

const sung = (pitch: number, resonances: readonly [number, number, number]) =>
  held({
    pitch,
    seconds: 2.6,
    overtones: vowel(resonances),
    attack: 0.05,
    vibrato: 0.006,
    breath: 0.05,
    spread: 7,
    level: 0.5,
  })

const tones: Record<Instrument, (pitch: number) => Float32Array> = {
  guitar: (pitch) => plucked(pitch, 0.36, 0.42, 2.6),
  nylon: (pitch) => plucked(pitch, 0.17, 0.5, 2.2),
  oud: (pitch) => plucked(pitch, 0.26, 0.46, 1.8),
  piano,
  keys: electricPiano,
  bell,
  organ: (pitch) =>
    held({
      pitch,
      seconds: 2,
      // Overtones count from 1, so the entry at 0 is a filler, and those past the end of the list
      // are silent.
      overtones: (overtone) => [0, 1, 0.7, 0.45, 0.25, 0, 0.12, 0, 0.1][overtone] ?? 0,
      attack: 0.006,
      spread: 4,
      level: 0.62,
    }),
  synth: (pitch) =>
    held({
      pitch,
      seconds: 1.4,
      overtones: (overtone, frequency) => 1 / overtone / (1 + (frequency / 2600) ** 2),
      attack: 0.005,
      spread: 9,
      level: 0.95,
    }).map((value, frame) => value * Math.exp((-3.2 * frame) / SAMPLE_RATE)),
  pad: (pitch) =>
    held({
      pitch,
      seconds: 4.6,
      overtones: (overtone, frequency) => 1 / overtone / (1 + (frequency / 900) ** 2),
      attack: 0.5,
      spread: 12,
      level: 0.5,
    }),
  bass: (pitch) =>
    held({
      pitch,
      seconds: 4,
      overtones: (overtone) => [0, 1, 0.42, 0.2, 0.08, 0.03][overtone] ?? 0,
      attack: 0.007,
      level: 0.62,
    }).map((value, frame) => value * (0.35 + 0.65 * Math.exp((-2.6 * frame) / SAMPLE_RATE))),
  synthBass: (pitch) =>
    held({
      pitch,
      seconds: 1.6,
      overtones: (overtone, frequency) => 1 / overtone / (1 + (frequency / 420) ** 2),
      attack: 0.004,
      spread: 2,
      level: 1.05,
    }).map((value, frame) => value * Math.exp((-1.8 * frame) / SAMPLE_RATE)),
  voiceA: (pitch) => sung(pitch, [760, 1180, 2750]),
  voiceO: (pitch) => sung(pitch, [480, 860, 2700]),
  voiceE: (pitch) => sung(pitch, [440, 1750, 2600]),
  voiceU: (pitch) => sung(pitch, [340, 760, 2500]),
  flute: (pitch) =>
    held({
      pitch,
      seconds: 2.6,
      overtones: (overtone) => [0, 1, 0.22, 0.08, 0.02][overtone] ?? 0,
      attack: 0.06,
      vibrato: 0.005,
      breath: 0.12,
      level: 0.42,
    }),
  reed: (pitch) =>
    held({
      pitch,
      seconds: 2.6,
      // Even overtones get 0.4 of the level of odd ones, which gives the hollow sound of a reed.
      overtones: (overtone, frequency) =>
        (overtone % 2 ? 1 : 0.4) / overtone / (1 + (frequency / 2200) ** 2),
      attack: 0.05,
      vibrato: 0.008,
      breath: 0.16,
      level: 0.36,
    }),
  saw: (pitch) =>
    held({
      pitch,
      seconds: 2.4,
      overtones: (overtone, frequency) => 1 / overtone / (1 + (frequency / 3000) ** 2),
      attack: 0.02,
      vibrato: 0.004,
      spread: 10,
      level: 0.34,
    }),
}

/** Keeps a recording from ending with a click. */
function fadeOut(tone: Float32Array): Float32Array {
  const frames = Math.round(0.12 * SAMPLE_RATE)
  // The very last frame is multiplied by 0, and those before it by a little more each, over 3,840
  // frames. The recording must be at least that long.
  for (let left = 0; left < frames; left++) tone[tone.length - 1 - left]! *= left / frames
  return tone
}

const KEPT_TONES = 240
const recorded = new Map<string, Float32Array>()

/**
 * A map keeps the order of insertion. Putting a tone back after each use moves it to the end, so
 * the first key is the one unused for longest, and it goes when there are more than 240. Fading
 * happens only when the tone is made, as a second fade would change it. Callers share the returned
 * array with the map and must not write to it.
 */
export function toneOf(instrument: Instrument, pitch: number): Float32Array {
  const name = `${instrument} ${pitch}`
  const tone = recorded.get(name) ?? fadeOut(tones[instrument](pitch))
  recorded.delete(name)
  recorded.set(name, tone)
  if (recorded.size > KEPT_TONES) recorded.delete(recorded.keys().next().value!)
  return tone
}
