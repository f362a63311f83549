/** Plays through the phone's media session, which owns a queue and the notification with its buttons. */
import { translate } from '@/locales/translate'
import { toMs } from '@/native/media/messages'
import type {
  MediaNotificationPlugin,
  NativePlayerSnapshot,
  NativeQueuePayload,
  PlaybackMode,
} from '@/native/qovaMediaNotification'
import { createEventBus } from '@/runtime/events'
import type { ClientSong } from '@/services/songMapper'
import { randomText } from '@/utils/randomText'
import type { ServerRecord } from '@/utils/serverFields'
import type {
  EngineEvent,
  EngineEvents,
  EngineNotification,
  EngineQueue,
  PlaybackEngine,
  PlayRequest,
} from './engine'
import {
  eventsBetween,
  isSnapshotPlaying,
  normalizeNativePlayerSnapshot,
  parseSnapshot,
} from './nativePlayerSnapshot'
import { isPlayable } from './playQueue'
import { songDurationSeconds } from './songDuration'

/**
 * The random part keeps two commands apart that are sent within the same millisecond.
 */
const newNativeRequestId = (prefix: string) => `${prefix}_${Date.now()}_${randomText(6)}`

/**
 * `start` compares these items to notice a changed list, so a field that differs from call to call
 * would give every start a new queue version. An empty title or nickname gets its replacement text
 * too, not just a missing one.
 */
const toNativeQueueItem = (song: ClientSong): NativeQueuePayload['items'][number] => ({
  id: song.id,
  url: song.audioUrl,
  title: song.title || 'QOVA',
  artist: song.creator?.nickname || translate('profile.guest_work.trainee'),
  album: 'QOVA',
  coverUrl: song.coverUrl || '',
  durationMs: toMs(songDurationSeconds(song)),
})

/**
 * Events to which `tell` adds an `error` object, even when the plugin gave no message.
 */
const FAILURES = new Set<keyof EngineEvents>(['error', 'unavailable', 'diagnostic'])

/** Doesn't use the plugin before the first command. */
export class QovaMedia3Controller implements PlaybackEngine {
  readonly name = 'android_media3'
  readonly events = createEventBus<EngineEvents>()
  readonly queue: EngineQueue
  readonly notification: EngineNotification

  /**
   * The last accepted state. The getters read it, so they show the plugin's latest report and not
   * the target of a seek that was just sent.
   */
  private snapshot = normalizeNativePlayerSnapshot()
  private installed = false
  /**
   * Stays true once set. `take` then drops whatever the plugin still reports.
   */
  private released = false
  /** Rises whenever the list changes, so that states of an older list can be recognised. */
  private nativeQueueCounter = 0
  /**
   * Source and items of the last start, as JSON. The order of the songs counts, the chosen song
   * doesn't.
   */
  private nativeQueueSignature = ''
  /** The version of the newest queue. */
  private lastSent = ''
  /** The track of the next position messages, which don't name it themselves. */
  private placedTrack = ''

  /**
   * Builds only closures. Each calls `ready()` when it is used, which puts off the plugin's setup
   * until then.
   */
  constructor(private readonly plugin: MediaNotificationPlugin) {
    this.queue = {
      next: () => this.ready().nextQovaPlayerByJs({ requestId: newNativeRequestId('next') }),
      previous: () =>
        this.ready().previousQovaPlayerByJs({ requestId: newNativeRequestId('previous') }),
      setPlaybackMode: (mode) => this.setPlaybackMode(mode),
    }
    this.notification = {
      setFavoriteState: (liked) =>
        this.ready().setQovaFavoriteStateByJs({
          liked,
          requestId: newNativeRequestId('favorite_state'),
        }),
      setLyricsButtonActive: (active) => this.ready().setQovaLyricsButtonActiveByJs({ active }),
      canShowFloatingLyrics: () => this.ready().canShowQovaFloatingLyricsByJs(),
      showFloatingLyrics: (text) => this.ready().showQovaFloatingLyricsByJs({ text }),
      updateFloatingLyrics: (text) => this.ready().updateQovaFloatingLyricsByJs({ text }),
      hideFloatingLyrics: () => this.ready().hideQovaFloatingLyricsByJs(),
    }
  }

  get currentTime(): number {
    return this.snapshot.positionMs / 1000
  }

  get duration(): number {
    return this.snapshot.durationMs / 1000
  }

  get paused(): boolean {
    return !isSnapshotPlaying(this.snapshot)
  }

  /**
   * A paused song is still held. One that has ended or failed isn't, so a changed list won't start
   * it again through `followQueue` in the transport.
   */
  holds(song: ClientSong): boolean {
    const { trackId, queueSize, playbackState, state } = this.snapshot
    return queueSize > 0 && trackId === song.id && playbackState !== 'ended' && state !== 'error'
  }

  /**
   * Returns false before touching the plugin if the song isn't playable or isn't in the queue; the
   * previous queue and its version then stay as they were.
   */
  start(request: PlayRequest): boolean {
    const { song, source, autoPlay, startTime, keepPosition, playSession } = request
    const items = request.queue.filter(isPlayable).map(toNativeQueueItem)
    // The index must be taken after filtering. If the first of three songs is unplayable, the
    // third one has index 1 in the list that the plugin gets.
    const currentIndex = items.findIndex(({ id }) => id === song.id)
    if (currentIndex < 0) return false

    const signature = JSON.stringify([source, items])
    // From the source `mine`, the first start sends `mine:1`. Choosing another song of the same
    // list keeps `mine:1`, while a changed title or order leads to `mine:2`.
    if (signature !== this.nativeQueueSignature) this.nativeQueueCounter += 1
    this.nativeQueueSignature = signature
    const queueVersion = `${source}:${this.nativeQueueCounter}`
    // Set before the first use of `ready()` below, which may read a state left from an earlier
    // queue. `take` can then recognise and drop it.
    this.lastSent = queueVersion
    // Until a state naming this song arrives, the stored snapshot may still hold the previous
    // track, and `take` ignores position messages for as long as the two differ.
    this.placedTrack = song.id
    // If the same failure is reported again after this, it is a new one.
    if (this.snapshot.errorKind === 'initialization_error') this.snapshot.errorKind = null
    this.ready().setQovaQueueByJs({
      queueVersion,
      source,
      currentIndex,
      startPositionMs: toMs(startTime),
      playWhenReady: autoPlay,
      preservePosition: keepPosition,
      playbackAttemptId: String(playSession),
      requestId: newNativeRequestId('set_queue'),
      items,
    })
    // Sent with every start, so `followQueue` also passes on a change of the mode alone.
    this.setPlaybackMode(request.mode)
    return true
  }

  play(): void {
    this.ready().playQovaPlayerByJs({ requestId: newNativeRequestId('play') })
  }

  pause(): void {
    this.ready().pauseQovaPlayerByJs({ requestId: newNativeRequestId('pause') })
  }

  seek(seconds: number): void {
    this.ready().seekQovaPlayerByJs({
      positionMs: toMs(seconds),
      requestId: newNativeRequestId('seek'),
    })
  }

  setPlaybackRate(rate: number): void {
    this.ready().setQovaPlaybackRateByJs({ rate, requestId: newNativeRequestId('rate') })
  }

  /**
   * Sets the flag first, so that states reported during the release are ignored. It uses the
   * plugin directly, as `ready()` would initialise one that was never used.
   */
  release(): void {
    this.released = true
    this.events.clear()
    try {
      this.plugin.releaseQovaPlayerByJs()
    } catch (error) {
      console.warn('[Player] the media plugin was not released:', error) // it may never have started
    }
  }

  private setPlaybackMode(mode: PlaybackMode): void {
    const requestId = newNativeRequestId('playback_mode')
    this.ready().setQovaPlaybackModeByJs({ mode, requestId })
  }

  /**
   * Every command goes through here. The first call sets the plugin up, later ones just return it.
   */
  private ready(): MediaNotificationPlugin {
    const { plugin } = this
    if (this.installed) return plugin
    // Set before the setup, because the initial state can emit events whose handlers send
    // commands, and these come back here.
    this.installed = true
    // Registered before the initialisation, so that a state reported during it isn't missed.
    plugin.onQovaPlayerStateChangeByJs((json) => {
      const message = parseSnapshot(json)
      if (message) this.take(message)
    })
    plugin.initQovaPlayerByJs()
    try {
      // Treated like any other message, so listeners also hear about what the plugin is already
      // doing. If reading it fails, the command that led here is still sent.
      this.take(plugin.getQovaStateByJs())
    } catch (error) {
      console.error('[Player] get initial native state failed:', error)
    }
    return plugin
  }

  /**
   * Turns a message into a new snapshot and events. Completed tracks and diagnostics are passed on
   * before the version check and leave the snapshot alone, so a late one isn't lost and can't
   * disturb the current state.
   */
  private take(message: ServerRecord): void {
    if (this.released) return
    const told = normalizeNativePlayerSnapshot(message)
    const { eventType } = told
    if (eventType === 'track_completed') {
      if (told.trackId && told.playbackAttemptId) this.tell('trackCompleted', told)
      return
    }
    if (eventType === 'diagnostic') return this.tell('diagnostic', told)

    const before = this.snapshot
    // After version 12, a message with 11 is dropped, while another 12 passes. Version 0 counts as
    // unnumbered and passes too.
    if (told.version > 0 && told.version < before.version) return // overtaken by a newer one
    if (eventType === 'progress') {
      // The message names no track, so the stored state has to show that the plugin has reached
      // the newest queue and the expected song. Otherwise the old song's position would appear
      // under the new one.
      if (this.isOfOlderQueue(before) || before.trackId !== this.placedTrack) return
      const { version, positionMs, durationMs, bufferedMs, updatedAt } = told
      // Only the times are taken over. Everything else, such as the track and whether it plays,
      // stays as last reported.
      this.snapshot = { ...before, version, positionMs, durationMs, bufferedMs, updatedAt }
      return this.tell('timeupdate', this.snapshot)
    }
    if (this.isOfOlderQueue(told)) return
    // Stored before the events go out, as handlers read `paused` and `currentTime` from this
    // controller.
    this.snapshot = told
    this.placedTrack = told.trackId
    for (const event of eventsBetween(before, told)) {
      // A failed initialisation is told as `unavailable`, which makes the transport switch to its
      // fallback engine. If it belongs to an older queue, it is dropped without any event.
      if (event !== 'error' || told.errorKind !== 'initialization_error') this.tell(event, told)
      else if (this.isOfNewestQueue(told)) this.tell('unavailable', told)
    }
  }

  /**
   * Versions are compared for equality, not by their number. If either side has none, as before
   * the first start, the state isn't considered old.
   */
  private isOfOlderQueue({ queueVersion }: NativePlayerSnapshot): boolean {
    return Boolean(queueVersion && this.lastSent && queueVersion !== this.lastSent)
  }

  /** The plugin may fail before it has seen any queue. */
  private isOfNewestQueue({ queueVersion, errorCode }: NativePlayerSnapshot): boolean {
    if (!queueVersion) return errorCode === 'media3_not_integrated'
    return queueVersion === this.lastSent
  }

  /**
   * Converts to seconds for the listeners: a `positionMs` of 1500 becomes a `position` of 1.5.
   */
  private tell(name: keyof EngineEvents, snapshot: NativePlayerSnapshot): void {
    const { positionMs, durationMs, errorMessage } = snapshot
    const event: EngineEvent = {
      position: positionMs / 1000,
      duration: durationMs / 1000,
      snapshot,
    }
    if (FAILURES.has(name)) {
      event.error = { errMsg: errorMessage || 'Android Media3 playback error', snapshot }
    }
    this.events.emit(name, event)
  }
}
