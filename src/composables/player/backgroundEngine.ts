/** Plays songs through the system's background audio. It has no queue: the player starts each song. */
import { translate } from '@/locales/translate'
import { getBackgroundPlayer, type PlayerEvent, type PlayerEventDetail } from '@/runtime/audio'
import { createEventBus } from '@/runtime/events'
import type { ClientSong } from '@/services/songMapper'
import { isIosApp } from '@/utils/systemInfo'
import type { EngineEvent, EngineEvents, PlaybackEngine, PlayRequest } from './engine'
import { isPlayable } from './playQueue'

/** Delays in ms for repeating the play command, which some phones ignore after a new source. */
const PLAY_AGAIN_AFTER = [120, 700, 1600]
/**
 * In ms. Repeats due earlier than this look only at whether the player is paused, as a position of
 * 0 proves nothing so soon.
 */
const STANDS_STILL_AFTER = 600
/** Times in ms for asking iOS for the position, which it may not report after a new source. */
const POLL_EVERY = 200
const POLL_FOR = 60_000
/**
 * Polling ends while the last position event is younger than this, in ms.
 */
const POSITION_IS_TOLD_WITHIN = 1200

export function createBackgroundEngine(): PlaybackEngine {
  const sound = getBackgroundPlayer()
  const events = createEventBus<EngineEvents>()
  const unbind: (() => void)[] = []

  // The song whose source the player has. It is cleared on stop, end and error, so that holds()
  // then answers false and nobody resumes a source that is gone.
  let loadedId: string | undefined
  /** True until a play command has taken effect. A pause reported before that belongs to the previous source. */
  let isPending = false
  /** The time when a song was loaded to play from its start; undefined once its first position is known. */
  let beginsAt: number | undefined
  let playRetryTimers: ReturnType<typeof setTimeout>[] = []
  let iosProgressPoller: ReturnType<typeof setInterval> | undefined
  let lastTimeUpdateAt = 0

  const describe = (): EngineEvent => ({ position: sound.currentTime, duration: sound.duration })

  /** Stops repeating the play command. */
  function clearPlayRetries(): void {
    isPending = false
    playRetryTimers.forEach(clearTimeout)
    playRetryTimers = []
  }

  // Only the last try turns a refusal into a pause event, as earlier ones still have repeats to
  // come. An AbortError is ignored.
  function issuePlayCommand(isLastTry = true): void {
    sound.play().catch((error: unknown) => {
      if (error instanceof Error && error.name === 'AbortError') return
      events.emit('diagnostic', { ...describe(), error, errorCode: 'play_command_failed' })
      if (!isLastTry || !sound.paused) return
      // Comes before the event because it resets isPending, so that later pause events of the
      // player are passed on again.
      clearPlayRetries()
      events.emit('pause', describe())
    })
  }

  function playAgain(delay: number): void {
    if (!isPending) return
    const standsStill = delay >= STANDS_STILL_AFTER && sound.currentTime <= 0.01
    // Only the repeat at 1600 ms, the last in the list, counts as the last try.
    if (sound.paused || standsStill) issuePlayCommand(delay === PLAY_AGAIN_AFTER.at(-1))
  }

  /** Returns to the start of a new source when the phone has begun it at the previous one's position. */
  function rewindStaleStart({ position, duration }: PlayerEventDetail): boolean {
    // Without a known duration the position isn't judged yet, and beginsAt stays set for the next
    // event.
    if (beginsAt === undefined || duration <= 0) return false
    // The furthest that the song can have come since it was loaded, in seconds. After 2 s at a
    // rate of 1.5 that is 3, so with the tolerance 3.5 is accepted and 42 leads back to 0. Slower
    // rates count as 1.
    const possible = ((Date.now() - beginsAt) / 1000) * Math.max(1, sound.playbackRate)
    // One check for each load: later positions may be far ahead for good reasons.
    beginsAt = undefined
    if (position <= possible + 0.5) return false
    sound.seek(0)
    return true
  }

  function stopIosProgressPoller(): void {
    clearInterval(iosProgressPoller)
    iosProgressPoller = undefined
  }

  function startIosProgressPoller(): void {
    if (!isIosApp()) return
    stopIosProgressPoller()
    const since = Date.now()
    iosProgressPoller = setInterval(() => {
      // True if a position event has come since polling began and is recent. The phone then
      // reports by itself, and polling on would send positions twice.
      const isTold =
        lastTimeUpdateAt >= since && Date.now() - lastTimeUpdateAt < POSITION_IS_TOLD_WITHIN
      if (isTold || Date.now() - since >= POLL_FOR) return stopIosProgressPoller()
      if (!sound.paused) events.emit('timeupdate', describe())
    }, POLL_EVERY)
  }

  const hear = (name: PlayerEvent, run: (detail: PlayerEventDetail) => void) =>
    unbind.push(sound.on(name, run))

  for (const name of ['waiting', 'seeking', 'seeked', 'prev', 'next'] as const) {
    hear(name, (detail) => events.emit(name, detail))
  }
  hear('canplay', (detail) => {
    // The source is ready but the player still stands, so the command is sent again without
    // waiting for the next repeat. This counts as a last try: if it is refused while paused, the
    // repeats end.
    if (isPending && sound.paused) issuePlayCommand()
    events.emit('canplay', detail)
  })
  hear('play', (detail) => {
    clearPlayRetries()
    startIosProgressPoller()
    events.emit('play', detail)
  })
  hear('pause', (detail) => {
    // A pause event that arrives while the player is running is out of date and is dropped too.
    if (!isPending && sound.paused) events.emit('pause', detail)
  })
  hear('stop', (detail) => {
    // Loading a new source may stop the old one, and that must not clear the new loadedId. A real
    // stop is passed on as a pause.
    if (isPending || !sound.paused) return
    loadedId = undefined
    events.emit('pause', detail)
  })
  hear('timeupdate', (detail) => {
    // Noted for a stale position as well, since it still shows that the phone sends events. The
    // position itself is not passed on.
    lastTimeUpdateAt = Date.now()
    if (!rewindStaleStart(detail)) events.emit('timeupdate', detail)
  })
  hear('ended', (detail) => {
    loadedId = undefined
    events.emit('ended', detail)
  })
  hear('error', (detail) => {
    loadedId = undefined
    clearPlayRetries()
    const failure = { ...detail, error: detail, errorCode: detail.errCode }
    events.emit('diagnostic', failure)
    events.emit('error', failure)
  })

  function showSong(song: ClientSong): void {
    const cover = song.coverUrl?.trim() ?? ''
    sound.title = song.title
    sound.singer = song.creator?.nickname || translate('profile.guest_work.trainee')
    sound.albumName = translate('song_extra.video_publish.qova_music')
    // Only web addresses are handed to the system; any other cover, such as a local path, is left
    // empty.
    sound.coverUrl = /^https?:\/\//.test(cover) ? cover : ''
  }

  function load(song: ClientSong, startTime: number): void {
    showSong(song)
    // Set before the source, so that it is in place when the player takes the new song.
    sound.startTime = startTime
    sound.src = song.audioUrl
    loadedId = song.id
    // A start further in is meant to have a high first position, so it must not be checked for a
    // stale one.
    beginsAt = startTime > 0 ? undefined : Date.now()
  }

  return {
    name: 'background_audio',
    events,
    get currentTime() {
      return sound.currentTime
    },
    get duration() {
      return sound.duration
    },
    get paused() {
      return sound.paused
    },

    holds: (song) => loadedId === song.id,

    // Returns false for a song that can't be played, leaving the current source alone. With
    // keepPosition nothing is loaded and the present source goes on. The result says only that the
    // start was accepted, not that sound is heard.
    start({ song, autoPlay, startTime, keepPosition }: PlayRequest) {
      clearPlayRetries()
      if (!isPlayable(song)) return false
      if (!keepPosition) load(song, startTime)
      if (!autoPlay) return true
      // If the player already runs, nothing is pending, and the timers set below find nothing to
      // do.
      isPending = sound.paused
      // Not the last try, so a refusal here leaves the timers to repeat the command.
      issuePlayCommand(false)
      playRetryTimers = PLAY_AGAIN_AFTER.map((delay) => setTimeout(playAgain, delay, delay))
      return true
    },
    showSong,
    play() {
      issuePlayCommand()
    },
    pause() {
      // Without this, a repeat still waiting would start the song again after the user has paused
      // it. It also lets the coming pause event through.
      clearPlayRetries()
      sound.pause()
    },
    seek(seconds) {
      // The new position is wanted; the check for a stale start would otherwise take it back to 0.
      beginsAt = undefined
      sound.seek(seconds)
    },
    setPlaybackRate(rate) {
      sound.playbackRate = rate
    },
    // Ends the timers and then the listeners. The engine can't be used again afterwards, as its
    // listeners are bound only on creation.
    release() {
      clearPlayRetries()
      stopIosProgressPoller()
      sound.src = ''
      unbind.forEach((off) => off())
    },
  }
}
