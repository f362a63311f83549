/** The media plugin's messages to its listeners. */

export interface NativePlayerSnapshot {
  /** Null for a change of state, else "progress", "track_completed" or "diagnostic". */
  eventType: string | null
  /** Rises by one with every message. */
  version: number
  /** The command that caused the state. */
  requestId: string | null
  /** Stays the same while an item plays, including pauses, and changes when an item starts again. */
  playbackAttemptId: string | null
  queueVersion: string
  source: string | null
  state: 'idle' | 'buffering' | 'ready' | 'ended' | 'error'
  playbackState: 'idle' | 'ready' | 'ended'
  isPlaying: boolean
  playWhenReady: boolean
  trackId: string
  index: number
  queueSize: number
  title: string
  artist: string
  album: string
  coverUrl: string
  positionMs: number
  durationMs: number
  bufferedMs: number
  canPlay: boolean
  canPause: boolean
  canSeek: boolean
  errorCode: string | null
  errorMessage: string | null
  errorKind: 'playback_error' | 'initialization_error' | null
  /** JSON text. */
  errorDetails?: string
  reason: string | null
  updatedAt: number
}

export function emptySnapshot(): NativePlayerSnapshot {
  return {
    eventType: null,
    version: 0,
    requestId: null,
    playbackAttemptId: null,
    queueVersion: '',
    source: null,
    state: 'idle',
    playbackState: 'idle',
    isPlaying: false,
    playWhenReady: false,
    trackId: '',
    index: -1,
    queueSize: 0,
    title: '',
    artist: '',
    album: '',
    coverUrl: '',
    positionMs: 0,
    durationMs: 0,
    bufferedMs: 0,
    canPlay: false,
    canPause: false,
    canSeek: false,
    errorCode: null,
    errorMessage: null,
    errorKind: null,
    reason: null,
    updatedAt: Date.now(),
  }
}

/** Converts to the plugin's milliseconds, never below 0. */
export const toMs = (seconds: number): number => Math.max(0, Math.round(seconds * 1000))

export type TextListener = (json: string) => void

/** Sends records as JSON text, after the call that caused them has returned. */
export class Listeners {
  private known = new Set<TextListener>()
  private outdated = false

  add(listener: TextListener): void {
    if (this.outdated) this.known.clear()
    this.outdated = false
    this.known.add(listener)
  }

  /** Drops the old listeners at the next registration, as callers register again after a release. */
  release(): void {
    this.outdated = true
  }

  send(message: object): void {
    const text = JSON.stringify(message)
    queueMicrotask(() => {
      for (const listener of this.known) {
        try {
          listener(text)
        } catch (error) {
          console.error('[qovaMediaNotification] a listener failed', error)
        }
      }
    })
  }
}
