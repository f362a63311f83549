/**
 * Drives one engine at a time and keeps the playback state from its reports. It passes the engine's events
 * on after updating that state.
 */
import { effectScope } from 'vue'
import { translate } from '@/locales/translate'
import { createEventBus } from '@/runtime/events'
import { showToast } from '@/runtime/feedback'
import type { ClientSong } from '@/services/songMapper'
import { sleepTimer } from './useSleepTimer'
import type { EngineEvent, EngineEvents, PlaybackEngine, PlayRequest } from './engine'
import { pauseOtherAudio } from './exclusiveAudio'
import { createPlayerIssueReporter, type PlayerIssueContext } from './issueReporter'
import { createPlaybackState } from './playbackState'
import { songKey } from './playQueue'
import { songDurationSeconds } from './songDuration'

export interface TransportParts {
  createEngine(): PlaybackEngine
  /** Creates the engine for phones that can't start the first one. It is used until `release`. */
  createFallback(): PlaybackEngine
  /** The current play, for reports of failures. */
  getPlay(): { song?: ClientSong; playId?: string }
}

export type Transport = ReturnType<typeof createTransport>

export function createTransport({ createEngine, createFallback, getPlay }: TransportParts) {
  const state = createPlaybackState()
  const events = createEventBus<EngineEvents>()
  const issueReporter = createPlayerIssueReporter()
  let engine: PlaybackEngine | undefined
  let lastRequest: PlayRequest | undefined

  /** Returns undefined for an event about another song than the current one. */
  function currentPlayerIssueContext({ snapshot }: Partial<EngineEvent> = {}):
    | PlayerIssueContext
    | undefined {
    const { song, playId } = getPlay()
    if (snapshot?.trackId && snapshot.trackId !== song?.id) return undefined
    return {
      operationId: playId || `main-${state.playSession}`,
      player: engine?.name ?? 'background_audio',
      businessFile: 'src/composables/usePlayer',
      songId: songKey(song),
      sourceUrl: song?.audioUrl ?? '',
      position: engine?.currentTime ?? 0,
      playing: engine?.paused === false,
    }
  }

  /** Uses a scope of its own, as the first play may come from a component's setup. */
  function use(chosen: PlaybackEngine): PlaybackEngine {
    engine = chosen
    effectScope(true).run(() => bindPlayerEngineEvents(chosen))
    if (state.playbackRate.value !== 1) chosen.setPlaybackRate(state.playbackRate.value)
    return chosen
  }

  function bindPlayerEngineEvents(chosen: PlaybackEngine): void {
    /** Passes the event on, unless `follow` returns false. */
    const hear = (name: keyof EngineEvents, follow?: (event: EngineEvent) => boolean | void) =>
      chosen.events.on(name, (event) => {
        if (engine === chosen && follow?.(event) !== false) events.emit(name, event)
      })
    const place = ({ position, duration }: EngineEvent) =>
      state.place(position, duration || undefined)

    hear('canplay', ({ duration }) => state.place(state.currentTime.value, duration || undefined))
    hear('play', (event) => {
      if (!mayPlay(chosen)) return false
      pauseOtherAudio()
      state.apply('play')
      place(event)
    })
    hear('pause', () => {
      issueReporter.interruptProgress()
      state.apply('pause')
    })
    hear('waiting', (event) => {
      place(event) // so that another report of this position doesn't count as progress
      state.apply('buffer')
    })
    hear('timeupdate', (event) => {
      const isLate = state.phase.value === 'failed' // the report is about the song before
      if (isLate || sleepTimer.blocked()) return false
      if (issueReporter.hasPendingIssue()) issueReporter.progress(currentPlayerIssueContext())
      if (!chosen.paused && event.position !== state.currentTime.value) state.apply('progress')
      place(event)
    })
    hear('seeking', (event) => {
      issueReporter.seeking()
      place(event)
    })
    hear('seeked', (event) => {
      issueReporter.seeked()
      place(event)
    })
    hear('ended', () => state.apply('end'))
    hear('error', () => {
      const shallPlay = state.isPlaying.value
      state.apply('fail')
      return shallPlay // otherwise nobody is waiting for the song, and the next tap on play tries again
    })
    hear('unavailable', switchToCompatibilityEngine)
    hear('diagnostic', (event) => {
      const isRetry = event.snapshot?.reason === 'connection_retry_pending'
      if (isRetry) issueReporter.retry(event.error, currentPlayerIssueContext(event))
      else issueReporter.error(event.error, currentPlayerIssueContext(event), event.errorCode)
    })
    for (const name of ['prev', 'next', 'favorite', 'lyrics'] as const) hear(name)
    hear('timelineChanged')
    hear('trackCompleted')
  }

  /**
   * Returns false after the sleep timer has ended playback, unless the user has pressed play in the
   * system's own controls.
   */
  function mayPlay(chosen: PlaybackEngine): boolean {
    const wasOver = sleepTimer.getState().phase === 'completed'
    if (!sleepTimer.blocked()) return true
    if (wasOver && state.phase.value !== 'loading' && !chosen.paused) {
      sleepTimer.beforeManualPlay()
      return true
    }
    pause()
    return false
  }

  function switchToCompatibilityEngine(): void {
    const context = currentPlayerIssueContext()
    const { song } = getPlay() // an engine with a queue of its own may have moved on since its start
    if (!lastRequest || !song || !state.isPlaying.value)
      return issueReporter.fallback('skipped', context)
    issueReporter.fallback('started', context)
    const startTime = state.currentTime.value
    let stage = 'create_fallback'
    try {
      const fallback = createFallback()
      stage = 'start_fallback'
      engine?.release()
      use(fallback)
      start({ ...lastRequest, song, startTime, keepPosition: false })
    } catch (error) {
      issueReporter.fallback('failed', context, error, stage)
      state.apply('fail')
      showToast(translate('ui.player.player_connection_failed_please_click_to'))
    }
  }

  /** Returns false, and stops playback, if the song has no sound. */
  function start(request: Omit<PlayRequest, 'playSession'>): boolean {
    const chosen = engine ?? use(createEngine())
    const { song, autoPlay, keepPosition, startTime } = request
    lastRequest = { ...request, playSession: state.beginPlaySession() }
    if (!keepPosition || !state.isPlaying.value) state.apply(autoPlay ? 'load' : 'cue')
    state.place(startTime, keepPosition ? undefined : songDurationSeconds(song))
    if (chosen.start(lastRequest)) return true

    pause()
    state.apply('fail')
    const message = translate('ui.player.the_current_song_is_missing_the')
    showToast(message)
    issueReporter.error({ code: 'source_missing', message }, currentPlayerIssueContext())
    return false
  }

  function pause(): void {
    engine?.pause()
    state.apply('pause')
  }

  return {
    state,
    events,
    start,
    pause,
    /** Stops playback, also for the phone's notification. The next song gets a new engine. */
    release(): void {
      pause()
      engine?.release()
      engine = undefined
      lastRequest = undefined
    },
    get engine() {
      return engine
    },

    /** Continues with the loaded song. */
    resume(): void {
      state.apply('load')
      engine?.play()
    },

    seek(seconds: number): void {
      if (!engine || !Number.isFinite(seconds)) return
      const target = Math.max(0, Math.min(seconds, state.duration.value || seconds))
      state.apply('seek')
      state.place(target)
      engine.seek(target)
    },

    setPlaybackRate(rate: number): void {
      state.playbackRate.value = rate
      engine?.setPlaybackRate(rate)
    },

    /**
     * Passes a changed list, or new titles and covers, to the engine, which keeps playing. An engine without a
     * queue of its own only gets the current song.
     */
    followQueue(change: Pick<PlayRequest, 'song' | 'queue' | 'mode'>, hasNewLook = false): void {
      if (!engine || !lastRequest || !engine.holds(change.song)) return
      if (!engine.queue) return engine.showSong?.(change.song)
      if (change.queue === lastRequest.queue && !hasNewLook) return // the song was started with it
      lastRequest = {
        ...lastRequest,
        ...change,
        autoPlay: state.isPlaying.value,
        startTime: engine.currentTime,
        keepPosition: true,
      }
      engine.start(lastRequest)
    },
  }
}
