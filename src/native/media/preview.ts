/** The native player for previews, which doesn't use the queue. */
import { ClipSound } from '@/runtime/audio/clip'
import type { PlayerEvent, PlayerEventDetail } from '@/runtime/audio'
import {
  emptySnapshot,
  Listeners,
  toMs,
  type NativePlayerSnapshot,
  type TextListener,
} from './messages'

export interface PreviewSource {
  id: string
  title: string
  url: string
  startPositionMs: number
}

/** The events that listeners are told about, and the fields that each changes. */
const states: Partial<Record<PlayerEvent, Partial<NativePlayerSnapshot>>> = {
  canplay: { state: 'ready', playbackState: 'ready' },
  play: { state: 'ready', isPlaying: true, playWhenReady: true },
  pause: { isPlaying: false, playWhenReady: false },
  stop: { state: 'idle', playbackState: 'idle', isPlaying: false, playWhenReady: false },
  ended: { state: 'ended', playbackState: 'ended', isPlaying: false, playWhenReady: false },
  waiting: {},
  seeking: {},
  seeked: {},
  timeupdate: {},
  error: { state: 'error', isPlaying: false, playWhenReady: false, errorKind: 'playback_error' },
}

/**
 * Commands steer the sound, and the snapshot then follows from the events that the sound reports
 * back; a refused start is the exception, as `play` reports it itself. The version carries on
 * through new sources and releases, so it never falls while this object lives.
 */
export class PreviewPlayer {
  private readonly sound = new ClipSound()
  private readonly listeners = new Listeners()
  private snapshot = defaultPreviewAudioSnapshot()

  constructor() {
    for (const [event, change] of Object.entries(states)) {
      this.sound.on(event as PlayerEvent, (detail) => this.publish(event, detail, change))
    }
  }

  listen(listener: TextListener): void {
    this.listeners.add(listener)
  }

  /**
   * Events carry a media id, and `publish` drops those whose id isn't the snapshot's `trackId`, so
   * both must change together here. An empty `url` leaves the state at "idle"; any other begins at
   * "buffering".
   */
  load({ id, title, url, startPositionMs }: PreviewSource): void {
    this.sound.pause()
    this.snapshot = {
      ...defaultPreviewAudioSnapshot(),
      version: this.snapshot.version,
      trackId: id,
      title,
    }
    if (url) this.snapshot.state = 'buffering'
    this.sound.mediaId = id
    this.sound.startTime = startPositionMs / 1000
    this.sound.src = url
  }

  play(): void {
    // Read before the start: if an item with another id is loaded while the start is pending, a
    // late refusal still carries the old id and `publish` drops it.
    const { trackId } = this.snapshot
    this.sound.play().catch(({ reason }) => {
      if (reason !== 'refused') return // other failures cause an "error" event
      // The zeros reach no listener, as `publish` takes position and duration from `measure`.
      this.publish('pause', { position: 0, duration: 0, mediaId: trackId }, states.pause)
    })
  }

  pause(): void {
    this.sound.pause()
  }

  stop(): void {
    this.sound.stop()
  }

  seek(positionMs: number): void {
    this.sound.seek(positionMs / 1000)
  }

  /**
   * The listeners stay registered until the next `listen`, which clears them before it adds the
   * new one.
   */
  release(): void {
    this.sound.src = ''
    this.sound.mediaId = ''
    this.snapshot = { ...defaultPreviewAudioSnapshot(), version: this.snapshot.version }
    this.listeners.release()
  }

  getState(): NativePlayerSnapshot {
    // Measured anew, because the stored position dates from the last event. The version doesn't
    // rise, as nothing is sent.
    return { ...this.snapshot, ...this.measure(), reason: null }
  }

  private publish(
    reason: string,
    event: PlayerEventDetail,
    change?: Partial<NativePlayerSnapshot>,
  ): void {
    if (event.mediaId !== this.snapshot.trackId) return // the event is from an earlier source
    // Later arguments win over earlier ones. An event without an error code or message sets these
    // fields back to null.
    Object.assign(this.snapshot, this.measure(), change, {
      reason,
      version: this.snapshot.version + 1,
      errorCode: event.errCode ?? null,
      errorMessage: event.errMsg ?? null,
    })
    // `send` turns the snapshot into text at once, so later changes to this same object can't
    // alter a message that is still waiting.
    this.listeners.send(this.snapshot)
  }

  private measure(): Partial<NativePlayerSnapshot> {
    const { sound } = this
    return {
      positionMs: toMs(sound.currentTime),
      durationMs: toMs(sound.duration),
      bufferedMs: toMs(sound.bufferedTime),
      canPlay: Boolean(sound.src),
      canPause: !sound.paused,
      canSeek: sound.duration > 0,
      updatedAt: Date.now(),
    }
  }
}

function defaultPreviewAudioSnapshot(): NativePlayerSnapshot {
  return { ...emptySnapshot(), source: 'audio-preview', queueVersion: 'audio-preview' }
}
