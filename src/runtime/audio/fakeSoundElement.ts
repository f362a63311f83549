/**
 * An audio element for tests that plays silence by the (fake) clock, and sends its events in the
 * same order as a browser. Put in place with `setSoundElementFactory(() => new FakeSoundElement())`.
 */
import type { SoundElement } from './soundElement'

/**
 * Milliseconds, like `SEEKS_IN`. Tests add this time to the playing time they want.
 */
const LOADS_IN = 20
const SEEKS_IN = 5

export class FakeSoundElement extends EventTarget implements SoundElement {
  /** Lengths in seconds, by the end of the address. Others last 10 s. Addresses that end in "broken" fail. */
  static lengths: Record<string, number> = {}
  static failure = { code: 3, message: '' }
  /** Browsers refuse to play before the user's first tap. */
  static refusesPlay = false

  playbackRate = 1
  defaultPlaybackRate = 1
  volume = 1
  loop = false
  preload = ''
  paused = true
  ended = false
  readyState = 0
  error: { code: number; message: string } | null = null

  private address = ''
  private base = 0
  /** The time at which playback started from `base`; undefined while paused. */
  private since?: number
  /**
   * Promises of `play` calls made before the source had loaded. `begin` resolves them, and a pause
   * or a new load rejects them.
   */
  private waitingPlays: { resolve(): void; reject(error: Error): void }[] = []
  /**
   * Events and steps still on their way. The timer for the end is kept apart, as it changes with
   * each seek.
   */
  private tasks = new Set<ReturnType<typeof setTimeout>>()
  private ending?: ReturnType<typeof setTimeout>

  get src(): string {
    return this.address
  }

  set src(address: string) {
    this.address = address
    this.load()
  }

  get duration(): number {
    if (!this.readyState) return NaN
    return (
      Object.entries(FakeSoundElement.lengths).find(([end]) => this.address.endsWith(end))?.[1] ??
      10
    )
  }

  get buffered() {
    return { length: this.readyState ? 1 : 0, end: () => this.duration }
  }

  /**
   * Worked out from the clock when asked, so no timer has to tick: 3,000 ms after starting from 4
   * at normal speed it is 7.
   */
  get currentTime(): number {
    if (this.since === undefined) return this.base
    return this.base + ((Date.now() - this.since) / 1000) * this.playbackRate
  }

  /**
   * Starts counting again from the new place and reschedules the end, but tells `seeked` only
   * after a delay.
   */
  set currentTime(seconds: number) {
    this.base = Math.min(seconds, this.duration)
    this.ended = false
    this.move()
    this.later(() => this.tell('seeked'), SEEKS_IN)
  }

  play(): Promise<void> {
    if (FakeSoundElement.refusesPlay) return Promise.reject(named('NotAllowedError'))
    // Playing again after the end starts from the beginning. The setter also clears `ended`.
    if (this.ended) this.currentTime = 0
    if (this.paused) {
      this.paused = false
      // Scheduled before `begin`, so `play` is heard before `playing`.
      this.later(() => this.tell('play'))
      if (this.readyState) this.later(() => this.begin())
    }
    if (this.readyState) return Promise.resolve()
    return new Promise((resolve, reject) => this.waitingPlays.push({ resolve, reject }))
  }

  pause(): void {
    if (this.paused) return
    // The position is read before `stand` clears `since`, which it depends on.
    this.stand(this.currentTime)
    this.interruptPlays()
    this.later(() => this.tell('pause'))
  }

  /**
   * Forgets the old source completely. Pending tasks go first, so that none of its events arrive
   * late and the new loading step isn't cancelled with them. It pauses without telling `pause`.
   */
  load(): void {
    this.tasks.forEach(clearTimeout)
    this.tasks.clear()
    this.interruptPlays()
    this.stand(0)
    this.ended = false
    this.readyState = 0
    this.error = null
    // As in browsers, a speed set only through `playbackRate` is lost with each load.
    this.playbackRate = this.defaultPlaybackRate
    if (this.address) this.later(() => this.finishLoading(), LOADS_IN)
  }

  removeAttribute(): void {
    this.address = ''
  }

  private finishLoading(): void {
    if (this.address.endsWith('broken')) {
      this.error = FakeSoundElement.failure
      return this.tell('error')
    }
    this.readyState = 4
    this.tell('loadedmetadata')
    if (!this.paused) this.begin()
  }

  private begin(): void {
    // A pause may have come between the scheduling of this step and its run.
    if (this.paused) return
    this.tell('playing')
    // `splice(0)` empties the list as it is read, so each promise is settled once.
    this.waitingPlays.splice(0).forEach(({ resolve }) => resolve())
    this.move()
  }

  /**
   * Restarts the count from `base` and plans the end: from 4 of 10 seconds at double speed, 3,000
   * ms are left. The earlier timer is cleared first, or the sound would end at the old time.
   */
  private move(): void {
    clearTimeout(this.ending)
    if (this.paused || !this.readyState) return
    this.since = Date.now()
    const left = ((this.duration - this.base) / this.playbackRate) * 1000
    this.ending = setTimeout(() => this.end(), left)
  }

  private stand(at: number): void {
    clearTimeout(this.ending)
    this.base = at
    this.since = undefined
    this.paused = true
  }

  private end(): void {
    // A looping sound jumps to 0 through the setter, which plans the next end. It tells neither
    // `pause` nor `ended`.
    if (this.loop) {
      this.currentTime = 0
      return
    }
    this.stand(this.duration)
    this.ended = true
    // Browsers also send `pause` before `ended`, which lets tests check how the player treats it.
    this.tell('pause')
    this.tell('ended')
  }

  private interruptPlays(): void {
    this.waitingPlays.splice(0).forEach(({ reject }) => reject(named('AbortError')))
  }

  private later(run: () => void, delay = 0): void {
    const task = setTimeout(() => {
      // Finished tasks leave the set, so `load` cancels only what is still pending.
      this.tasks.delete(task)
      run()
    }, delay)
    this.tasks.add(task)
  }

  private tell(name: string): void {
    this.dispatchEvent(new Event(name))
  }
}

function named(name: string): Error {
  return Object.assign(new Error(name), { name })
}
