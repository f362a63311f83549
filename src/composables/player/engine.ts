/** The interface between the player and the engine that makes the sound. */
import type { NativePlayerSnapshot, PlaybackMode } from '@/native/qovaMediaNotification'
import type { ClientSong } from '@/services/songMapper'
import type { EventBus } from '@/runtime/events'
import type { PlaySource } from './playQueue'

export interface PlayRequest {
  song: ClientSong
  /** The list around it, for an engine that moves on by itself. */
  queue: readonly ClientSong[]
  source: PlaySource
  mode: PlaybackMode
  autoPlay: boolean
  startTime: number
  /** The song is loaded already and goes on where it is. */
  keepPosition: boolean
  playSession: number
}

export interface EngineEvent {
  /** Seconds, as all times here. */
  position: number
  /** 0 until known. */
  duration: number
  /** The new state, from engines with a queue of their own. */
  snapshot?: NativePlayerSnapshot
  /** Set only for failures. */
  error?: unknown
  errorCode?: string
}

export interface EngineEvents {
  canplay: EngineEvent
  play: EngineEvent
  pause: EngineEvent
  waiting: EngineEvent
  timeupdate: EngineEvent
  seeking: EngineEvent
  seeked: EngineEvent
  ended: EngineEvent
  /** The song cannot go on. */
  error: EngineEvent
  /** The engine itself cannot play the song that it was last told to, nor any other. */
  unavailable: EngineEvent
  /** Something for the developers' log; playing goes on or one of the two above follows. */
  diagnostic: EngineEvent
  /** The system's media keys, where the engine has no queue to move through. */
  prev: EngineEvent
  next: EngineEvent
  /**
   * The events below come only from engines with a queue. This one reports another song, or a new start of
   * the same one.
   */
  timelineChanged: EngineEvent
  trackCompleted: EngineEvent
  /** Buttons of the notification that only the app can serve. */
  favorite: EngineEvent
  lyrics: EngineEvent
}

/** An engine's own queue: it goes on by itself, also while the app is asleep. */
export interface EngineQueue {
  next(): void
  previous(): void
  setPlaybackMode(mode: PlaybackMode): void
}

export interface EngineNotification {
  setFavoriteState(liked: boolean): void
  setLyricsButtonActive(active: boolean): void
  canShowFloatingLyrics(): boolean
  showFloatingLyrics(text: string): boolean
  updateFloatingLyrics(text: string): void
  hideFloatingLyrics(): void
}

export interface PlaybackEngine {
  readonly name: 'android_media3' | 'background_audio'
  readonly events: Pick<EventBus<EngineEvents>, 'on'>
  readonly currentTime: number
  readonly duration: number
  readonly paused: boolean
  readonly queue?: EngineQueue
  readonly notification?: EngineNotification

  /** The song is loaded and can go on from where it is. */
  holds(song: ClientSong): boolean
  /** False for a song that has no sound. */
  start(request: PlayRequest): boolean
  /** Renames the present song. Only engines without a queue have it. */
  showSong?(song: ClientSong): void
  play(): void
  pause(): void
  seek(seconds: number): void
  setPlaybackRate(rate: number): void
  /** Silence for good: another engine takes over. */
  release(): void
}
