/** Stops playback after a chosen time. The caller provides the clock, the player and the screens. */

export interface SleepTimerState {
  /** "finishing": time is up, and the song that plays is the last; "completed": nothing starts by itself. */
  phase: 'off' | 'running' | 'finishing' | 'completed'
  /** 0 when off. */
  deadline: number
  /** The last duration that was set. */
  minutes: number
  finishTrack: boolean
  /** Numbers the timer's runs. Rises with every start and every reset. */
  generation: number
}

export const isSleepMinutes = (minutes: unknown): minutes is number =>
  Number.isInteger(minutes) && (minutes as number) >= 1 && (minutes as number) <= 1439

export interface SleepTimerHooks {
  initial?: Partial<SleepTimerState>
  now(): number
  playing(): boolean
  stop(): void
  change(state: SleepTimerState): void
}

export type SleepTimer = ReturnType<typeof createSleepTimer>

export function createSleepTimer({ initial, now, playing, stop, change }: SleepTimerHooks) {
  let state: SleepTimerState = {
    phase: 'off',
    deadline: 0,
    minutes: 30,
    finishTrack: false,
    generation: 0,
    ...initial,
  }

  function update(changes: Partial<SleepTimerState>): void {
    state = { ...state, ...changes }
    change({ ...state })
  }

  const isDue = () => state.phase === 'running' && now() >= state.deadline
  const cancel = () => update({ phase: 'off', deadline: 0, generation: state.generation + 1 })

  function complete(): void {
    if (state.phase === 'completed' || state.phase === 'off') return
    update({ phase: 'completed' })
    stop()
  }

  function tick(): void {
    if (!isDue()) return
    if (state.finishTrack && playing()) update({ phase: 'finishing' })
    else complete()
  }

  return {
    getState: () => ({ ...state }),
    cancel,
    complete,
    tick,

    /** Returns false for an invalid duration. */
    start(minutes: number, finishTrack = state.finishTrack): boolean {
      if (!isSleepMinutes(minutes)) return false
      update({
        phase: 'running',
        minutes,
        finishTrack,
        deadline: now() + minutes * 60_000,
        generation: state.generation + 1,
      })
      return true
    },

    setFinishTrack(finishTrack: boolean): void {
      update({ finishTrack })
      if (!finishTrack && state.phase === 'finishing') complete()
      else tick()
    },

    /** Call this when a song has ended. Returns true if it was the last. */
    ended(): boolean {
      if (isDue() || state.phase === 'finishing') complete()
      return state.phase === 'completed'
    },

    /** Call this when the user starts playback, which ends a timer that has run out. */
    beforeManualPlay(): void {
      tick()
      if (state.phase === 'finishing') complete()
      if (state.phase === 'completed') cancel()
    },

    /** Call this before playing anything that the user hasn't started. Returns true if it mustn't play. */
    blocked(): boolean {
      tick()
      return state.phase === 'completed'
    },
  }
}
