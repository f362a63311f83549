/** The interface between the player and the engine that makes the sound. */
import type { NativePlayerSnapshot, PlaybackMode } from '@/native/qovaMediaNotification'
import type { ClientSong } from '@/services/songMapper'
import type { EventBus } from '@/runtime/events'
import type { PlaySource } from './playQueue'

export interface PlayRequest {
  song: ClientSong
  /** The song's list, for engines that choose the next song themselves. */
  queue: readonly ClientSong[]
  source: PlaySource
  mode: PlaybackMode
  autoPlay: boolean
  startTime: number
  /** Keeps the position of a song that is already loaded. */
  keepPosition: boolean
  playSession: number
}

export interface EngineEvent {
  /** In seconds, like all times here. */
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
  /** The song can't be played any further. */
  error: EngineEvent
  /** The engine can't play any song at all. */
  unavailable: EngineEvent
  /** A fault for the developers' log, whether it stops the song or not. */
  diagnostic: EngineEvent
  /** The system's media keys. Engines with a queue handle them themselves. */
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
  /** Updates the title and cover that the phone shows for the present song. Absent in engines with a queue. */
  showSong?(song: ClientSong): void
  play(): void
  pause(): void
  seek(seconds: number): void
  setPlaybackRate(rate: number): void
  /** Ends the engine, e.g. because another one takes over. */
  release(): void
}
