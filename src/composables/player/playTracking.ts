/** Counts every play once when it starts and once when it reaches its end, however often it is paused. */
import { logservClient } from '@/services/logserv'
import type { ClientSong } from '@/services/songMapper'
import { useAnalytics } from './useAnalytics'
import { songKey, songNumber } from './playQueue'

export interface PlayTrackingOptions {
  playId?: string
  /** The page that started the play. */
  page?: string
  /** More fields for the analytics events of this play. */
  properties?: () => Record<string, unknown>
}

export interface PlayTracking extends PlayTrackingOptions {
  readonly playId: string
  readonly page: string
  readonly songId: string
  started: boolean
  completed: boolean
  /** Settles once the start was reported to the server. */
  startRequest?: Promise<void>
  completionRequest?: Promise<void>
  /** End report of the round before, when a song repeats. The server must get it first. */
  previousCompletion?: Promise<void>
  /** The native player's id for this play. */
  nativeAttemptId?: string
}

const KEPT_ATTEMPTS = 128

export function createPlayTracker(getCurrentSong: () => ClientSong | undefined) {
  const { trackPlayCount, trackPlayEndCount } = useAnalytics()
  /** Plays by the native player's id, as it reports the end of one after the next has begun. */
  const nativeAttemptTracking = new Map<string, { song: ClientSong; play: PlayTracking }>()
  let activeTracking: PlayTracking | undefined

  /** Returns the running play if it belongs to the current song. */
  function currentPlayTracking(): PlayTracking | undefined {
    const song = getCurrentSong()
    return song && activeTracking?.songId === songKey(song) ? activeTracking : undefined
  }

  function begin(song: ClientSong, options: PlayTrackingOptions = {}): PlayTracking {
    activeTracking = {
      ...options,
      playId: options.playId || crypto.randomUUID(),
      page: options.page || 'player_page',
      songId: songKey(song),
      started: false,
      completed: false,
    }
    return activeTracking
  }

  function bindNativeAttempt(
    attemptId: string | undefined,
    song: ClientSong,
    play: PlayTracking,
  ): void {
    if (!attemptId || nativeAttemptTracking.has(attemptId)) return
    play.nativeAttemptId = attemptId
    nativeAttemptTracking.set(attemptId, { song, play })
    const [oldest] = nativeAttemptTracking.keys()
    if (nativeAttemptTracking.size > KEPT_ATTEMPTS) nativeAttemptTracking.delete(oldest!)
  }

  async function sendStart(song: ClientSong, play: PlayTracking): Promise<void> {
    if (play.previousCompletion) {
      await play.previousCompletion
      play.previousCompletion = undefined
      if (currentPlayTracking()?.songId !== play.songId) return
    }
    const showCount = (count: number) => void (song.playCount = count)
    await trackPlayCount(songNumber(song), showCount, undefined, play.playId)
  }

  function reportPlayStart(song: ClientSong, play: PlayTracking): void {
    if (play.started || !songNumber(song)) return
    play.started = true
    play.startRequest = sendStart(song, play)
    track('song_play_initiated', song, play)
  }

  function reportPlayCompletion(song: ClientSong, play: PlayTracking, seconds: number): void {
    if (play.completed || !songNumber(song)) return
    reportPlayStart(song, play) // does nothing if the start was reported already
    play.completed = true
    play.completionRequest = sendCompletion(song, play)
    track('song_play_completed', song, play, {
      play_duration: Math.max(0, Math.round(seconds || 0)),
      play_percentage: 100,
    })
  }

  async function sendCompletion(song: ClientSong, play: PlayTracking): Promise<void> {
    await play.startRequest // the server accepts an end only after its start
    await trackPlayEndCount(songNumber(song), undefined, undefined, play.playId)
  }

  /** Reports the end of the play to which the native player has given this id. */
  function completeAttempt(attemptId: string, trackId: string, seconds: number): void {
    const known = nativeAttemptTracking.get(attemptId)
    if (!known || songKey(known.song) !== trackId) return
    reportPlayCompletion(known.song, known.play, seconds)
  }

  return {
    currentPlayTracking,
    begin,
    bindNativeAttempt,
    reportPlayStart,
    reportPlayCompletion,
    completeAttempt,
  }
}

function track(
  action: string,
  song: ClientSong,
  play: PlayTracking,
  more: Record<string, unknown> = {},
): void {
  let properties = {}
  try {
    properties = play.properties?.() ?? {}
  } catch (error) {
    console.warn('[Player] Playback log properties failed:', error)
  }
  logservClient.track(`player_${action}`, {
    ...properties,
    action,
    page: play.page,
    play_id: play.playId,
    song_id: song.backendId ?? song.id,
    song_name: song.title,
    creator_id: song.creator?.id,
    ...more,
    object_type: 'song',
    object_id: song.backendId ?? song.id,
  })
}
