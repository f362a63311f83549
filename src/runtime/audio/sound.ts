/** A sound that an audio element plays. All players use it, including the substitutes for native ones. */
import { effectScope, markRaw } from 'vue'
import { ignorable, RuntimeError } from '../error'
import { createEventBus, type EventBus } from '../events'
import { resolveAddress } from '../http'
import { appQuit } from '../navigation/outside'
import { createSoundElement, type SoundElement } from './soundElement'
import { describeMediaError } from './mediaError'

export type PlayerEvent =
  | 'canplay'
  | 'play'
  | 'pause'
  | 'stop'
  | 'ended'
  | 'timeupdate'
  | 'waiting'
  | 'seeking'
  | 'seeked'
  | 'error'
  | 'prev'
  | 'next'

export interface PlayerEventDetail {
  /** Seconds, as all times here. */
  position: number
  /** 0 until known. */
  duration: number
  mediaId?: string
  /** "10002" network, "10003" cannot be decoded, "10004" not found. */
  errCode?: string
  errMsg?: string
}

type Handler = (event: PlayerEventDetail) => void

export interface SoundPlayer {
  /** Setting it starts loading; "" unloads. */
  src: string
  startTime: number
  playbackRate: number
  volume: number
  loop: boolean
  readonly currentTime: number
  readonly duration: number
  readonly paused: boolean
  play(): Promise<void>
  pause(): void
  stop(): void
  seek(seconds: number): void
  on(event: PlayerEvent, handler: Handler): () => void
}

const TIME_UPDATE_EVERY = 250

/** The sounds that are playing. They pause when the app is closed. */
const sounding = new Set<Sound>()
appQuit.add(() => sounding.forEach((sound) => sound.pause()))

export class Sound implements SoundPlayer {
  startTime = 0
  private events: EventBus<Record<PlayerEvent, PlayerEventDetail>> = createEventBus()

  private element?: SoundElement
  private source = ''
  private rate = 1
  private level = 1
  private repeats = false
  /** True once the source's length is known. From then on, the element can seek. */
  private loaded = false
  /** True from the start of playback until its end was reported. */
  private running = false
  /** True once `play` was reported for the current playback. */
  private announced = false
  /** A `seek` whose `seeked` event is still to come. While the source loads, it has the target. */
  private owedSeek?: { waitingFor?: number }
  private ticker?: ReturnType<typeof setInterval>

  constructor() {
    markRaw(this)
  }

  get src(): string {
    return this.source
  }

  set src(source: string) {
    const address = source && resolveAddress(source)
    const element = this.element ?? (address ? this.createElement() : undefined)
    this.pause()
    this.loaded = false
    this.owedSeek = undefined
    this.source = source
    if (!element) return
    if (address) {
      element.src = address // loads again even if the address is the same
      element.playbackRate = this.rate
    } else {
      element.removeAttribute('src')
      element.load()
    }
  }

  get playbackRate(): number {
    return this.rate
  }

  set playbackRate(rate: number) {
    this.rate = rate
    if (!this.element) return
    this.element.defaultPlaybackRate = rate // the rate at which a new source starts
    this.element.playbackRate = rate
  }

  get volume(): number {
    return this.level
  }

  set volume(level: number) {
    this.level = Math.min(1, Math.max(0, level))
    if (this.element) this.element.volume = this.level
  }

  get loop(): boolean {
    return this.repeats
  }

  set loop(repeats: boolean) {
    this.repeats = repeats
    if (this.element) this.element.loop = repeats
  }

  get currentTime(): number {
    if (!this.source) return 0
    if (!this.loaded) return this.owedSeek?.waitingFor ?? this.startTime
    return this.element?.currentTime ?? 0
  }

  get duration(): number {
    const seconds = this.source ? this.element?.duration : 0
    return seconds && Number.isFinite(seconds) ? seconds : 0
  }

  get paused(): boolean {
    return this.element?.paused ?? true
  }

  /** The loaded part of the source, in seconds. */
  get bufferedTime(): number {
    const ranges = this.element?.buffered
    return ranges?.length ? ranges.end(ranges.length - 1) : 0
  }

  play(): Promise<void> {
    return ignorable(this.start())
  }

  private async start(): Promise<void> {
    const { element } = this
    if (!element || !this.source) throw new RuntimeError('play:fail no source')
    if (element.error) this.reload(element)
    const started = element.play()
    this.begin(element)
    try {
      await started
    } catch (error) {
      throw describeRefusal(error)
    }
  }

  private begin(element: SoundElement): void {
    this.running = !element.paused
    if (this.running) sounding.add(this)
  }

  /** Loads a failed source again, to continue where it broke off. */
  private reload(element: SoundElement): void {
    const { currentTime } = this
    this.loaded = false
    this.owedSeek = currentTime > 0 ? { waitingFor: currentTime } : undefined
    element.load()
  }

  pause(): void {
    if (!this.element || this.element.paused) return
    this.element.pause()
    this.settle('pause')
  }

  stop(): void {
    const { element } = this
    if (!element || !this.source) return
    element.pause()
    if (this.loaded) element.currentTime = 0
    else this.startTime = 0
    if (this.owedSeek) this.owedSeek.waitingFor = undefined
    this.settle('stop')
  }

  seek(seconds: number): void {
    const { element } = this
    if (!element || !this.source || !Number.isFinite(seconds)) return
    const target = Math.max(0, seconds)
    this.owedSeek = this.loaded ? {} : { waitingFor: target }
    if (!this.loaded) return
    element.currentTime = target
    this.tell('seeking')
  }

  /**
   * The handler stays when the component that adds it is removed, as most players outlive the page that
   * starts them.
   */
  on(event: PlayerEvent, handler: Handler): () => void {
    return effectScope(true).run(() => this.events.on(event, handler))!
  }

  /** Unloads the source and forgets the element and every handler. */
  release(): void {
    sounding.delete(this)
    this.events = createEventBus()
    this.src = ''
    this.element = undefined
    this.startTime = 0
    this.playbackRate = 1
    this.volume = 1
    this.loop = false
  }

  protected describe(): PlayerEventDetail {
    return { position: this.currentTime, duration: this.duration }
  }

  /** Calls the handlers after the current call has returned, but with the position and duration of now. */
  protected tell(event: PlayerEvent, more?: Partial<PlayerEventDetail>): void {
    const detail = { ...this.describe(), ...more }
    queueMicrotask(() => this.events.emit(event, detail))
  }

  /** Ends playback: stops the time updates, and reports the event that caused it. */
  private settle(event: PlayerEvent, more?: Partial<PlayerEventDetail>): void {
    this.running = false
    this.announced = false
    sounding.delete(this)
    clearInterval(this.ticker)
    this.tell(event, more)
  }

  private createElement(): SoundElement {
    const element = createSoundElement()
    this.element = element
    element.preload = 'auto'
    element.defaultPlaybackRate = this.rate
    element.volume = this.level
    element.loop = this.repeats

    const listen = (name: string, run: () => void) =>
      element.addEventListener(name, () => {
        if (this.element === element && this.source) run()
      })

    listen('loadedmetadata', () => this.takeMetadata(element))
    listen('play', () => this.begin(element)) // the browser's own controls can start it too
    listen('playing', () => {
      if (element.paused || this.announced) return
      this.announced = true
      this.tell('play')
      clearInterval(this.ticker)
      this.ticker = setInterval(() => this.tell('timeupdate'), TIME_UPDATE_EVERY)
    })
    listen('pause', () => {
      // Pauses by this class were already reported, and the one at the end doesn't count.
      if (this.running && element.paused && !element.ended) this.settle('pause')
    })
    listen('ended', () => this.settle('ended'))
    listen('waiting', () => {
      if (this.loaded && this.running) this.tell('waiting')
    })
    listen('seeked', () => {
      if (!this.owedSeek) return
      this.owedSeek = undefined
      this.tell('seeked')
    })
    listen('error', () => void this.fail(element))
    return element
  }

  private takeMetadata(element: SoundElement): void {
    if (this.loaded) return
    this.loaded = true
    const start = this.owedSeek?.waitingFor ?? this.startTime
    if (start > 0) element.currentTime = start
    this.tell('canplay')
    if (!this.owedSeek) return
    this.tell('seeking')
    if (start > 0) this.owedSeek = {}
    else {
      this.owedSeek = undefined
      this.tell('seeked') // the element sends no event, as it is at the start already
    }
  }

  private async fail(element: SoundElement): Promise<void> {
    const { source } = this
    const { error } = element
    this.running = false // keeps the pause from being reported
    element.pause()
    const facts = await describeMediaError(error, element.src)
    if (this.element !== element || this.source !== source || element.error !== error) return
    this.settle('error', facts)
  }
}

function describeRefusal(error: unknown): RuntimeError {
  const { name, message } = error instanceof Error ? error : new Error(String(error))
  if (name === 'AbortError') {
    return new RuntimeError('play:fail abort', { name, cancelled: true, cause: error })
  }
  if (name === 'NotAllowedError') {
    return new RuntimeError('play:fail autoplay refused', { reason: 'refused', cause: error })
  }
  return new RuntimeError(`play:fail ${message}`, { cause: error })
}
