/** The native player: it owns a queue and moves through it by itself, while the app only listens. */
import { ClipSound } from '@/runtime/audio/clip'
import { hideNowPlaying, showNowPlaying, type MediaControls } from '@/runtime/audio/mediaSession'
import type { PlayerEvent, PlayerEventDetail } from '@/runtime/audio'
import {
  emptySnapshot,
  Listeners,
  toMs,
  type NativePlayerSnapshot,
  type TextListener,
} from './messages'

/**
 * An item with an empty `url` is dropped by `setQueue`. `durationMs` is reported until the sound
 * knows its own duration.
 */
export interface NativeQueueItem {
  id: string
  url: string
  title: string
  artist: string
  album: string
  coverUrl: string
  durationMs: number
}

export interface NativeQueuePayload {
  queueVersion: string
  source: string
  currentIndex: number
  startPositionMs: number
  playWhenReady: boolean
  /** Lets the current item play on if it is the new queue's current item too. */
  preservePosition: boolean
  playbackAttemptId: string
  items: NativeQueueItem[]
  requestId?: string
}

export type PlaybackMode = 'sequence' | 'loop' | 'shuffle'

/**
 * Without `positionMs` the item starts at 0; without an `attemptId`, or with an empty one,
 * `beginAttempt` makes up an id.
 */
interface Start {
  reason: string
  play: boolean
  positionMs?: number
  attemptId?: string
}

/**
 * Commands and sound events both end in `publish`, which merges a change into `state` and sends a
 * full snapshot. Each start of an item is an attempt with its own id, and events with another id
 * are ignored. This keeps a late event of the previous item from changing the state of the current
 * one.
 */
export class MediaQueue {
  private readonly sound = new ClipSound()
  private readonly listeners = new Listeners()
  private items: NativeQueueItem[] = []
  private index = -1
  private mode: PlaybackMode = 'sequence'
  /**
   * Counts the messages of all kinds, including progress. `describe` puts it in place of the
   * version in `state`, which stays 0.
   */
  private version = 0
  private attempts = 0
  /** The fields of the next snapshot, except for those about the item and the position. */
  private state = emptySnapshot()
  private stalledAt = 0
  private broken = false
  private endAfterTrack?: () => void

  private readonly controls: MediaControls = {
    play: () => this.play(),
    pause: () => this.pause(),
    previous: () => this.previous(),
    next: () => this.next(),
    seek: (seconds) => this.sound.seek(seconds),
  }

  constructor() {
    this.hear('canplay', () => {
      this.publish('ready', { state: 'ready', playbackState: 'ready' })
    })
    this.hear('play', () => {
      showNowPlaying(this.controls, this.items[this.index]!)
      this.publish('play', { state: 'ready', isPlaying: true, playWhenReady: true })
    })
    this.hear('pause', () => {
      // Commands report their own pauses; this one comes from the browser.
      if (this.state.isPlaying) this.publish('pause', { isPlaying: false, playWhenReady: false })
    })
    this.hear('waiting', ({ position }) => {
      this.stalledAt = position
      this.publish('buffering', { state: 'buffering' })
    })
    this.hear('timeupdate', ({ position }) => {
      // A stall is over once the position moves: after a "waiting" at 12.4 s, an update at 12.4
      // only reports progress, while one at 12.6 sets the state back to "ready".
      if (this.state.state === 'buffering' && position !== this.stalledAt) {
        this.publish('timeupdate', { state: 'ready' })
      } else this.tellProgress()
    })
    this.hear('seeking', () => this.publish('seeking'))
    this.hear('seeked', () => this.publish('seeked'))
    this.hear('ended', (detail) => this.moveOn(detail))
    this.hear('error', ({ errCode, errMsg }) => {
      this.publish('error', {
        state: 'error',
        isPlaying: false,
        playWhenReady: false,
        errorKind: 'playback_error',
        errorCode: errCode ?? null,
        errorMessage: errMsg ?? null,
      })
    })
  }

  /** True while the song plays, or loads in order to play. */
  get shallPlay(): boolean {
    return this.state.playWhenReady
  }

  listen(listener: TextListener): void {
    this.listeners.add(listener)
  }

  /** `broken` simulates a phone on which the player can't start. */
  init(broken: boolean): void {
    this.broken = broken
    if (broken) this.failToStart()
  }

  /**
   * Sends no message. The play mode, the version, the attempt counter and `broken` outlast a
   * release. With the index at -1, `hear` ignores whatever the sound still reports.
   */
  release(): void {
    this.sound.src = ''
    this.items = []
    this.index = -1
    this.state = emptySnapshot()
    this.endAfterTrack = undefined
    this.listeners.release()
    hideNowPlaying(this.controls)
  }

  getState(): NativePlayerSnapshot {
    return { ...this.describe(), reason: null }
  }

  setQueue(command: NativeQueuePayload): void {
    const { queueVersion, source, requestId = null } = command
    const before = this.items[this.index]
    this.items = command.items.filter(({ url }) => url)
    const wanted = command.items[command.currentIndex]
    // `currentIndex` counts the items as they were passed, so the item is looked up again after
    // the filter: of A, B without an address, and C, index 2 becomes 1. If the wanted item has no
    // address or the index is out of range, the result is -1 and playback stops below.
    this.index = this.items.findIndex((item) => item === wanted)
    Object.assign(this.state, { queueVersion, source, requestId })
    if (this.broken) return this.failToStart()
    if (this.index < 0) {
      this.sound.src = ''
      return this.publish('stop', { state: 'idle', playbackState: 'idle', ...silent })
    }

    // An item that has ended or failed can't play on, so it is started anew even with
    // `preservePosition`.
    const goesOn = this.state.playbackState !== 'ended' && this.state.state !== 'error'
    if (command.preservePosition && before?.id === wanted!.id && goesOn) {
      // The running attempt keeps its id and position; the command's `startPositionMs` and
      // `playbackAttemptId` play no part here. This message comes first, so listeners know the new
      // queue before a play or pause follows.
      this.publish('queue_changed')
      if (this.state.isPlaying) showNowPlaying(this.controls, this.items[this.index]!)
      if (command.playWhenReady && !this.state.playWhenReady) this.play(requestId)
      else if (!command.playWhenReady && this.state.playWhenReady) this.pause(requestId)
      return
    }
    this.startItem({
      reason: 'queue_changed',
      play: command.playWhenReady,
      positionMs: command.startPositionMs,
      attemptId: command.playbackAttemptId,
    })
  }

  /**
   * Resumes the same attempt if the item is paused or loading. After an error the item is loaded
   * again at the position reached, and after an end or a stop a new attempt begins without a new
   * load.
   */
  play(requestId: string | null = null): void {
    if (this.broken) return this.failToStart()
    if (this.index < 0) return
    this.state.requestId = requestId
    if (this.state.state === 'error') {
      this.startItem({ reason: 'play', play: true, positionMs: toMs(this.sound.currentTime) })
      return
    }
    if (this.state.state === 'ended' || this.state.state === 'idle') {
      this.beginAttempt()
      this.publish('play_pending', { state: 'ready', playbackState: 'ready', playWhenReady: true })
    }
    this.run()
  }

  pause(requestId: string | null = null): void {
    this.state.requestId = requestId
    // Published before the sound is paused: `isPlaying` is then already false when the sound's own
    // "pause" event arrives, so its handler doesn't send a second message.
    this.publish('pause', silent)
    this.sound.pause()
  }

  stop(requestId: string | null = null): void {
    this.state.requestId = requestId
    this.sound.stop()
    this.publish('stop', { state: 'idle', playbackState: 'idle', ...silent })
  }

  /**
   * Sends nothing itself. The messages for "seeking" and "seeked" carry the `requestId` stored
   * here.
   */
  seek(positionMs: number, requestId: string | null = null): void {
    this.state.requestId = requestId
    this.sound.seek(positionMs / 1000)
  }

  /**
   * "loop" has no effect here: it repeats an item only when that item plays to its end, and this
   * command still moves on.
   */
  next(requestId: string | null = null): void {
    this.state.requestId = requestId
    this.goTo(this.mode === 'shuffle' ? this.pickOther() : this.index + 1)
  }

  previous(requestId: string | null = null): void {
    this.state.requestId = requestId
    this.goTo(this.index - 1)
  }

  setRate(rate: number): void {
    this.sound.playbackRate = rate
  }

  setMode(mode: PlaybackMode): void {
    this.mode = mode
  }

  /** Ends playback after the current item, and then calls `done`. Undefined cancels this. */
  stopAfterTrack(done: (() => void) | undefined): void {
    this.endAfterTrack = done
  }

  /** Tells the app about a tap on a notification's button that only the app can handle. */
  request(reason: 'favorite_request' | 'lyrics_request'): void {
    this.publish(reason)
  }

  private goTo(index: number, reason = 'track_changed'): void {
    if (!this.items.length) return
    // Wraps around at both ends. With 5 items, going back from index 0 gives (-1 + 5) % 5 = 4, and
    // going on from 4 gives 10 % 5 = 0.
    this.index = (index + this.items.length) % this.items.length
    this.startItem({ reason, play: true })
  }

  /** Follows the play mode after an item has played to its end. */
  private moveOn({ position, duration }: PlayerEventDetail): void {
    const { playbackAttemptId } = this.state
    // Sent before the index and the attempt change, so that it names the item that has just ended.
    this.listeners.send({
      eventType: 'track_completed',
      version: ++this.version,
      trackId: this.items[this.index]!.id,
      playbackAttemptId,
      positionMs: toMs(position),
      durationMs: toMs(duration),
      updatedAt: Date.now(),
    })
    const done = this.endAfterTrack
    if (done) {
      // Cleared before the call, so it works for one item only and `done` can set a new one.
      this.endAfterTrack = undefined
      this.publish('ended', { state: 'ended', playbackState: 'ended', ...silent })
      return done()
    }
    const from = this.index
    const index = { loop: from, sequence: from + 1, shuffle: this.pickOther() }[this.mode]
    // In a queue of one item every mode leads back to it: "sequence" gives index 1, and 1 % 1 is
    // 0. That counts as a repeat, not as a change of track.
    const repeats = index % this.items.length === from
    this.goTo(index, repeats ? 'natural_repeat' : 'track_changed')
  }

  /**
   * Goes 1 to length - 1 steps ahead, so with two or more items it never picks the current one.
   * From index 3 of 5 it gives 4 to 7, which `goTo` wraps to 4, 0, 1 or 2. A single item picks
   * itself.
   */
  private pickOther(): number {
    const steps = Math.max(1, this.items.length - 1)
    return this.index + 1 + Math.floor(Math.random() * steps)
  }

  private startItem({ reason, play, positionMs = 0, attemptId }: Start): void {
    const item = this.items[this.index]!
    this.sound.pause()
    // The new id must be set before the new address, or `hear` would take events of the new source
    // for those of an earlier attempt.
    this.beginAttempt(attemptId)
    this.sound.startTime = positionMs / 1000
    this.sound.src = item.url
    this.publish(reason, {
      state: 'buffering',
      playbackState: 'idle',
      isPlaying: false,
      playWhenReady: play,
    })
    if (play) this.run()
  }

  private beginAttempt(id = `native-${++this.attempts}`): void {
    // The default covers a missing id, and this covers an empty one.
    this.state.playbackAttemptId = id || `native-${++this.attempts}`
    this.sound.mediaId = this.state.playbackAttemptId // lets `hear` ignore events of earlier attempts
    Object.assign(this.state, { errorKind: null, errorCode: null, errorMessage: null })
  }

  private run(): void {
    // A refusal may arrive after another item has started. Comparing the attempts keeps it from
    // marking the new item as paused.
    const attempt = this.state.playbackAttemptId
    this.state.playWhenReady = true
    this.sound.play().catch(({ reason }) => {
      const isRefused = reason === 'refused'
      if (isRefused && attempt === this.state.playbackAttemptId) this.publish('pause', silent)
    })
  }

  private failToStart(): void {
    // Sends a message without the error first, as the same failure twice in a row counts as one.
    this.publish('queue_pending', { errorKind: null })
    this.publish('init_failed', {
      state: 'error',
      errorKind: 'initialization_error',
      errorCode: 'media3_not_integrated',
      errorMessage: 'The native player cannot start',
    })
  }

  /**
   * As events are ignored while the index is -1, the handlers can rely on a current item.
   */
  private hear(event: PlayerEvent, run: (detail: PlayerEventDetail) => void): void {
    this.sound.on(event, (detail) => {
      if (this.index >= 0 && detail.mediaId === this.state.playbackAttemptId) run(detail)
    })
  }

  /**
   * Sends a short record in place of a full snapshot and leaves `state` as it is, so the last
   * `reason` isn't overwritten.
   */
  private tellProgress(): void {
    const { positionMs, durationMs, bufferedMs, updatedAt } = this.describe()
    const version = ++this.version
    this.listeners.send({
      eventType: 'progress',
      version,
      positionMs,
      durationMs,
      bufferedMs,
      updatedAt,
    })
  }

  private publish(reason: string, change: Partial<NativePlayerSnapshot> = {}): void {
    // The change stays in `state` and shows in later snapshots too, until another change replaces
    // it.
    Object.assign(this.state, change, { reason })
    this.version += 1
    this.listeners.send(this.describe())
  }

  private describe(): NativePlayerSnapshot {
    const item = this.items[this.index]
    const { sound, state } = this
    // A broken player still describes its item, but reports that it can neither play nor seek.
    const known = item && !this.broken
    return {
      ...state,
      version: this.version,
      trackId: item?.id ?? '',
      index: this.index,
      queueSize: this.items.length,
      title: item?.title ?? '',
      artist: item?.artist ?? '',
      album: item?.album ?? '',
      coverUrl: item?.coverUrl ?? '',
      positionMs: toMs(sound.currentTime),
      durationMs: toMs(sound.duration) || item?.durationMs || 0,
      bufferedMs: toMs(sound.bufferedTime),
      canPlay: Boolean(known),
      canPause: state.playWhenReady,
      canSeek: Boolean(known) && sound.duration > 0,
      updatedAt: Date.now(),
    }
  }
}

/**
 * Shared by several calls, which only copy its fields. It may stand below the class because the
 * methods read it when they run, after the module has loaded.
 */
const silent = { isPlaying: false, playWhenReady: false }
