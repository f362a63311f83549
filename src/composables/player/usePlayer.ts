/** The song player, shared by all pages. It joins the modules for sound, queue and statistics. */
import { ref, shallowRef, watch } from 'vue'
import { translate } from '@/locales/translate'
import { getPlugin } from '@/native'
import type { PlaybackMode } from '@/native/qovaMediaNotification'
import { setKeepScreenOn } from '@/runtime/device'
import { showToast } from '@/runtime/feedback'
import type { ClientSong } from '@/services/songMapper'
import { latestOnly } from '@/utils/latestOnly'
import { passTime } from '@/utils/passTime'
import { updatePlaybackHint } from '@/utils/playbackHint'
import { singleFlight } from '@/utils/singleFlight'
import { detectAppPlatform } from '@/utils/systemInfo'
import { createBackgroundEngine } from './backgroundEngine'
import type { EngineEvent } from './engine'
import { pauseOtherAudio, setMainPlayerPause } from './exclusiveAudio'
import { installQueue, type QueueOptions } from './installQueue'
import { QovaMedia3Controller } from './qovaMedia3Controller'
import { isNetworkFailure } from './issueKinds'
import { createNativeNotification } from './nativeNotification'
import { type AdvanceTrigger, pickNextIndex, pickPreviousIndex, playableIndexes } from './playModes'
import { findSongIndex, type PlaySource, songNumber } from './playQueue'
import { createPlayTracker, type PlayTracking, type PlayTrackingOptions } from './playTracking'
import { playlistManager } from './playlistManager'
import { createRecovery } from './recovery'
import { songDurationSeconds } from './songDuration'
import { createTransport } from './transport'
import { useAnalytics } from './useAnalytics'
import { onLogout } from '../useAuth'
import { useMinorMode } from '../useMinorMode'
import { defaultPageSize } from '../usePagedList'
import { bindSleepTimerPlayer, sleepTimer } from './useSleepTimer'

export interface PlayOptions extends QueueOptions {
  /** Seconds. */
  startTime?: number
  playbackTracking?: PlayTrackingOptions & {
    /** False if the user hasn't started the song: then the sleep timer may refuse it. */
    userInitiated?: boolean
  }
}

/**
 * Time in ms that the next song waits for a page of the list. Then the list continues with the loaded songs.
 */
const PATIENCE = 2_000

const currentSong = shallowRef<ClientSong>()
const currentPlaybackId = ref('')
const playbackMode = ref<PlaybackMode>('sequence')
const playSource = ref<PlaySource>('recommend')
const queue = playlistManager.getQueueRef()
const isPlayerExpanded = ref(false)

const tracker = createPlayTracker(() => currentSong.value)
const { clearPlayTrackingState } = useAnalytics()

const transport = createTransport({
  createEngine() {
    const plugin =
      detectAppPlatform() === 'android' ? getPlugin('qovaMediaNotification') : undefined
    return plugin ? new QovaMedia3Controller(plugin) : createBackgroundEngine()
  },
  createFallback: createBackgroundEngine,
  getPlay: () => ({ song: currentSong.value, playId: tracker.currentPlayTracking()?.playId }),
})
const { state } = transport
const { isPlaying, isWaiting, currentTime, duration, playbackRate } = state

const recovery = createRecovery({
  limit() {
    if (transport.engine?.queue) return { failures: 3, within: 30_000 }
    // The background player reports each failure at once, so it may fail with every song of the queue
    // before it gives up. One page of songs is enough, as a feed grows while its songs are tried.
    const round = Math.min(playableIndexes(queue.value).length, defaultPageSize)
    return { failures: Math.max(3, round), within: Infinity }
  },
  skip: () => void advanceToNextSong('error'),
  wait(isFirst) {
    state.apply('load')
    if (isFirst) showToast(translate('common.network_retry_hint'))
  },
  retry() {
    // For the sleep timer, a song that can't go on has ended.
    if (!sleepTimer.ended()) playOn(currentSong.value!)
  },
  giveUp() {
    transport.pause()
    showToast(translate('ui.notifications.playback_keeps_failing_check_your_connection_and'))
  },
})

const newest = latestOnly()

/** Starts a change of the song, and cancels any earlier one that is still waiting. */
function beginChange(): () => boolean {
  recovery.cancel()
  return newest()
}

// Playing a song

/** Starts a new play for the statistics. */
function beginPlay(song: ClientSong, tracking?: PlayTrackingOptions): PlayTracking {
  clearPlayTrackingState()
  const play = tracker.begin(song, tracking)
  currentPlaybackId.value = play.playId
  return play
}

interface Start {
  autoPlay: boolean
  startTime?: number
  tracking?: PlayTrackingOptions
  /** Continues the same play after a failure. */
  retries?: boolean
  /** Starts from the beginning, even if the song is playing already. */
  anew?: boolean
}

function startSong(song: ClientSong, start: Start): void {
  const { autoPlay, startTime = 0, tracking, retries = false, anew = false } = start
  beginChange()
  const isSame = currentSong.value?.id === song.id
  const keepPosition = isSame && !anew && transport.engine?.holds(song) === true
  const known = keepPosition || retries ? tracker.currentPlayTracking() : undefined
  if (!known || known.completed) beginPlay(song, tracking)
  else if (retries) known.nativeAttemptId = undefined // the engine begins another attempt at it
  currentSong.value = song
  const position = keepPosition ? transport.engine!.currentTime : Math.max(0, startTime)
  recovery.beginTrack(position)
  transport.start({
    song,
    queue: queue.value,
    source: playSource.value,
    mode: playbackMode.value,
    autoPlay: autoPlay || (keepPosition && isPlaying.value),
    startTime: position,
    keepPosition,
  })
  const isRepeat = isSame && anew
  if (!isRepeat) void loadAhead()
}

function handlePlaySong(song: ClientSong, autoPlay = true, options: PlayOptions = {}): void {
  const { userInitiated = true, ...tracking } = options.playbackTracking ?? {}
  if (autoPlay) {
    if (userInitiated) sleepTimer.beforeManualPlay()
    else if (sleepTimer.blocked()) return
    pauseOtherAudio()
  }
  if (options.source) playSource.value = options.source
  if (installQueue(song, options)) loadAhead.forget()
  isPlayerExpanded.value = true
  startSong(song, { autoPlay, startTime: options.startTime, tracking })
}

function togglePlay(): void {
  const song = currentSong.value
  if (isPlaying.value) return pause()
  if (!song) return
  sleepTimer.beforeManualPlay()
  pauseOtherAudio()
  if (transport.engine?.holds(song)) {
    recovery.cancel()
    transport.resume()
  } else playOn(song)
}

/** Restarts a song that the engine has dropped, at its last position. */
function playOn(song: ClientSong): void {
  const startTime = state.phase.value === 'ended' ? 0 : currentTime.value
  startSong(song, { autoPlay: true, startTime, retries: true })
}

function pause(): void {
  beginChange() // also cancels a song that waits for its page
  transport.pause()
}

// The songs before and after

/** Loads the next page while the last songs play. Callers that need it already share the request. */
const loadAhead = singleFlight(() => playlistManager.preloadMore())

/** Follows changes of the list during playback: new songs, another order or filter, and new titles. */
watch(
  () => {
    const looks = queue.value.map(({ title, coverUrl }) => `${title}\n${coverUrl}`)
    return [queue.value, looks.join('\n')] as const
  },
  ([songs, looks], [previousSongs, previousLooks]) => {
    const song = currentSong.value
    const hasNewLook = songs === previousSongs && looks !== previousLooks
    if (hasNewLook) playlistManager.notifyStateChange()
    if (song) transport.followQueue({ song, queue: songs, mode: playbackMode.value }, hasNewLook)
  },
)

/** Removes deleted songs from the queue. If the current one was deleted, the next one plays. */
watch(
  () => [currentSong.value, ...queue.value].some((song) => song?.isDeleted),
  (hasDeleted) => {
    if (!hasDeleted) return
    const index = findSongIndex(queue.value, currentSong.value)
    const next = currentSong.value?.isDeleted && nextSong('manual', index)
    playlistManager.dropDeletedSongs()
    if (next) {
      playlistManager.setCurrentIndex(findSongIndex(queue.value, next))
      startSong(next, { autoPlay: isPlaying.value, anew: true })
    } else if (currentSong.value?.isDeleted) empty()
  },
)

/** Returns the current song's index. If the song has left the queue, it becomes a queue of its own. */
function placeInQueue(): number {
  const song = currentSong.value
  const index = findSongIndex(queue.value, song)
  if (index >= 0 || !song) return index
  playlistManager.setStandaloneSong(song)
  return 0
}

function nextSong(trigger: AdvanceTrigger, currentIndex: number): ClientSong | undefined {
  const playable = playableIndexes(queue.value)
  const request = { mode: playbackMode.value, currentIndex, trigger, playableIndexes: playable }
  return queue.value[pickNextIndex(request)]
}

function play(song?: ClientSong): void {
  if (!song) return console.error('[Player] no song of the queue has any sound')
  playlistManager.setCurrentIndex(findSongIndex(queue.value, song))
  pauseOtherAudio()
  startSong(song, { autoPlay: true, anew: true })
}

/** Returns true if the engine changes the song itself. An event then reports the change. */
function moveNativeQueue(direction: 'next' | 'previous'): boolean {
  const { engine } = transport
  if (!engine?.queue || !currentSong.value || !engine.holds(currentSong.value)) return false
  state.apply('load')
  engine.queue[direction]()
  return true
}

async function advanceToNextSong(trigger: AdvanceTrigger): Promise<void> {
  if (trigger === 'manual') sleepTimer.beforeManualPlay()
  else if (sleepTimer.ended()) return
  const isLatest = beginChange()
  const currentIndex = placeInQueue()
  if (currentIndex < 0) return
  const isLast = !playableIndexes(queue.value).some((index) => index > currentIndex)
  if (isLast && !(playbackMode.value === 'loop' && trigger === 'ended')) {
    // new songs are added at the end, so `currentIndex` stays right
    await Promise.race([loadAhead(), passTime(PATIENCE)])
    if (!isLatest()) return
  }
  // Only after loading: at the end of its queue, the engine returns to the first song.
  if (moveNativeQueue('next')) return
  play(nextSong(trigger, currentIndex))
}

function handlePrevSong(): void {
  sleepTimer.beforeManualPlay()
  beginChange()
  if (moveNativeQueue('previous')) return
  const index = placeInQueue()
  if (index >= 0) play(queue.value[pickPreviousIndex(index, playableIndexes(queue.value))])
}

/** Follows an engine with a queue of its own to another song, or to a new start of the same one. */
function followTrack({ snapshot, position, duration }: EngineEvent): void {
  const index = findSongIndex(queue.value, { id: snapshot?.trackId })
  const song = queue.value[index]
  if (!song) return
  const attemptId = snapshot?.playbackAttemptId ?? undefined
  const before = tracker.currentPlayTracking()
  const isNewAttempt = before?.nativeAttemptId && attemptId && before.nativeAttemptId !== attemptId
  let play = before
  if (!play || currentSong.value?.id !== song.id || isNewAttempt) {
    beginChange()
    currentSong.value = song
    play = beginPlay(song)
    if (snapshot?.reason === 'natural_repeat') play.previousCompletion = before?.completionRequest
    updatePlaybackHint(songNumber(song), isPlaying.value)
    playlistManager.setCurrentIndex(index)
    state.place(position, duration || songDurationSeconds(song))
    recovery.beginTrack(position)
  }
  tracker.bindNativeAttempt(attemptId, song, play)
  void loadAhead()
}

// Events of the engine

transport.events.on('play', () => {
  recovery.cancel()
  const song = currentSong.value
  const play = tracker.currentPlayTracking()
  updatePlaybackHint(songNumber(song), true)
  if (song && play) tracker.reportPlayStart(song, play)
})
transport.events.on('pause', () => updatePlaybackHint(songNumber(currentSong.value), false))
transport.events.on('timeupdate', ({ position }) => recovery.follow(position))
transport.events.on('ended', ({ position, duration }) => {
  const song = currentSong.value
  const play = tracker.currentPlayTracking()
  updatePlaybackHint(songNumber(song), false)
  if (song && play) tracker.reportPlayCompletion(song, play, position || duration)
  // An engine with a queue only ends when nothing more should play.
  if (!sleepTimer.ended() && !transport.engine?.queue) void advanceToNextSong('ended')
})
transport.events.on('error', ({ error }) => recovery.songFailed(isNetworkFailure(error)))
transport.events.on('timelineChanged', followTrack)
transport.events.on('trackCompleted', ({ snapshot, position, duration }) => {
  const { playbackAttemptId, trackId } = snapshot!
  tracker.completeAttempt(playbackAttemptId!, trackId, position || duration)
})
transport.events.on('prev', handlePrevSong)
transport.events.on('next', () => void advanceToNextSong('manual'))

bindSleepTimerPlayer(() => isPlaying.value, pause)
setMainPlayerPause(pause)
/** Keeps the screen on, except for the phone's own player, which also plays with the screen off. */
function keepScreenOn(): void {
  if (!transport.engine?.queue) void setKeepScreenOn(isPlaying.value)
}
watch(isPlaying, keepScreenOn)
transport.events.on('play', keepScreenOn) // another engine may have taken over meanwhile

/** The song and second at which the user left each list. */
const sourceStates = new Map<string, { songId: string; time: number }>()

/** Clears the player when there is nothing left to play. */
function empty(): void {
  beginChange()
  loadAhead.forget()
  transport.release()
  currentSong.value = undefined
  playlistManager.setQueue([])
  updatePlaybackHint(0, false)
}

/** Forgets songs and lists, so that the phone's next user doesn't find them. */
function reset(): void {
  empty()
  playSource.value = 'recommend'
  sourceStates.clear()
}
onLogout(reset)
/** Stops and clears the player when minor mode is turned on. */
watch(useMinorMode().isEnabled, (isOn) => isOn && reset(), { flush: 'sync' })

const player = {
  currentSong,
  /** Identifies a play in logs and counters. */
  currentPlaybackId,
  isPlaying,
  isWaiting,
  currentTime,
  duration,
  playbackRate,
  playbackMode,
  playSource,
  queue,
  isPlayerExpanded,

  handlePlaySong,
  togglePlay,
  pause,
  seekTo: transport.seek,
  getSmoothCurrentTime: state.getSmoothCurrentTime,
  msUntil: state.msUntil,
  setIsPlayerExpanded(expanded: boolean): void {
    isPlayerExpanded.value = expanded
  },
  setPlaybackMode(mode: PlaybackMode): void {
    playbackMode.value = mode
    transport.engine?.queue?.setPlaybackMode(mode)
  },
  setPlaybackRate: transport.setPlaybackRate,

  handleNextSong: () => advanceToNextSong('manual'),
  handlePrevSong,

  recordSourceState(key: string, songId: string, time: number): void {
    if (key && songId) sourceStates.set(key, { songId, time })
  },
  getSourceState: (key: string) => sourceStates.get(key),

  ...createNativeNotification(transport),
}

export const usePlayer = () => player
