/** The player's state and its position in the song. Every command and every event goes through here. */
import { computed, ref } from 'vue'

/**
 * "loading": the song should play, but hasn't made a sound yet; "buffering": it has played, and waits for
 * the network.
 */
export type PlaybackPhase =
  | 'idle'
  | 'loading'
  | 'playing'
  | 'buffering'
  | 'paused'
  | 'ended'
  | 'failed'

const ACTIVE: readonly PlaybackPhase[] = ['loading', 'playing', 'buffering']

interface Transition {
  /** The phases in which the change is allowed; all by default. In others it came too late and is ignored. */
  from?: readonly PlaybackPhase[]
  to: PlaybackPhase
}

const transitions = {
  /** Starts a song: a new one, a paused one, or a failed one that is tried again. */
  load: { to: 'loading' },
  /** Prepares a song without playing it. */
  cue: { to: 'paused' },
  play: { to: 'playing' },
  buffer: { from: ['playing'], to: 'buffering' },
  /** The position has moved, though the engine hasn't reported that it plays. */
  progress: { from: ['loading', 'buffering'], to: 'playing' },
  pause: { from: ACTIVE, to: 'paused' },
  seek: { from: ['ended'], to: 'paused' },
  end: { from: ACTIVE, to: 'ended' },
  fail: { from: [...ACTIVE, 'paused'], to: 'failed' },
} satisfies Record<string, Transition>

export type PlaybackAction = keyof typeof transitions

/**
 * Time in seconds for which the position is assumed to move on between two reports, which come a few times a
 * second.
 */
const LONGEST_GUESS = 1
/**
 * Seconds by which a reported position may lie behind the shown one because the report is imprecise. A larger
 * difference is a seek.
 */
const LARGEST_LAG = 0.45

export function createPlaybackState() {
  const phase = ref<PlaybackPhase>('idle')
  const currentTime = ref(0)
  const duration = ref(0)
  const playbackRate = ref(1)
  let positionSample = 0
  let positionSampleTime = 0
  /** The smallest time to show, so that an imprecise report never moves the clock back. */
  let least = 0
  let playSession = 0

  /** Returns the position, which also runs on between the engine's reports. */
  function getSmoothCurrentTime(): number {
    if (phase.value !== 'playing') return positionSample
    const elapsed = ((Date.now() - positionSampleTime) / 1000) * playbackRate.value
    return Math.max(least, positionSample + Math.min(elapsed, LONGEST_GUESS))
  }

  return {
    phase,
    currentTime,
    duration,
    playbackRate,
    isPlaying: computed(() => ACTIVE.includes(phase.value)),
    /** True while the song should play, but its sound has to load first. */
    isWaiting: computed(() => phase.value === 'loading' || phase.value === 'buffering'),

    /** Returns true if the action was allowed. */
    apply(action: PlaybackAction): boolean {
      const { from, to }: Transition = transitions[action]
      if (from && !from.includes(phase.value)) return false
      phase.value = to
      return true
    },

    /** Sets the position that the engine reports or the user seeks to. */
    place(position: number, length = duration.value): void {
      const shown = getSmoothCurrentTime()
      least = phase.value === 'playing' && shown - position < LARGEST_LAG ? shown : position
      positionSample = position
      positionSampleTime = Date.now()
      currentTime.value = position
      duration.value = length
    },

    getSmoothCurrentTime,
    /** Time in ms until playback reaches `position`. Infinity while nothing plays, or if a report comes first. */
    msUntil(position: number): number {
      const way = position - positionSample
      if (phase.value !== 'playing' || way > LONGEST_GUESS) return Infinity
      return (way / playbackRate.value) * 1000 - (Date.now() - positionSampleTime)
    },

    /** Numbers each start of a song. The native player names the number in its messages about this start. */
    beginPlaySession(): number {
      playSession += 1
      return playSession
    },
    get playSession(): number {
      return playSession
    },
  }
}
