/** Reads the states of the phone's media plugin, and compares them to find out what happened. */
import { emptySnapshot, type NativePlayerSnapshot } from '@/native/media/messages'
import { countOf, numberOf, parseRecord, type ServerRecord } from '@/utils/serverFields'
import type { EngineEvents } from './engine'

const TIMES = ['positionMs', 'durationMs', 'bufferedMs'] as const
const FLAGS = ['isPlaying', 'playWhenReady', 'canPlay', 'canPause', 'canSeek'] as const

/** Fills a message's missing fields with those of an empty state. */
export function normalizeNativePlayerSnapshot(raw: ServerRecord = {}): NativePlayerSnapshot {
  return {
    ...emptySnapshot(),
    ...raw,
    ...(Object.fromEntries([
      ...TIMES.map((name) => [name, Math.max(0, countOf(raw[name]))]),
      ...FLAGS.map((name) => [name, raw[name] === true]),
    ]) as Pick<NativePlayerSnapshot, (typeof TIMES)[number] | (typeof FLAGS)[number]>),
    version: countOf(raw.version),
    index: numberOf(raw.index) ?? -1,
    queueSize: countOf(raw.queueSize),
    updatedAt: numberOf(raw.updatedAt) ?? Date.now(),
  }
}

/** Returns undefined for text that isn't a state. */
export function parseSnapshot(json: string): ServerRecord | undefined {
  const message = parseRecord(json || '{}')
  if (!message) console.warn('[Player] a message of the media plugin is unreadable')
  return message
}

/** Also true while the player loads a song to play. */
export const isSnapshotPlaying = (snapshot: NativePlayerSnapshot): boolean =>
  snapshot.isPlaying ||
  (snapshot.playWhenReady && snapshot.state !== 'ended' && snapshot.state !== 'error')

/** Returns the same text each time a failure is reported, and an empty one if there is no failure. */
function snapshotErrorKey(snapshot: NativePlayerSnapshot): string {
  const { errorKind, errorCode, errorMessage, playbackAttemptId, trackId } = snapshot
  if (errorKind === 'initialization_error') return [errorKind, errorCode, errorMessage].join('|')
  if (errorKind !== 'playback_error') return ''
  return playbackAttemptId || [trackId, errorCode, errorMessage].join('|')
}

/** Reasons for short pauses in which the player recovers. */
const PASSING = new Set([
  'controller_disconnected',
  'connection_retry_pending',
  'queue_pending',
  'play_pending',
])
const FAILURES = new Set(['error', 'init_failed', 'connection_retry_pending'])

/** Derives the events between two states, in the order in which the player must hear them. */
export function eventsBetween(
  before: NativePlayerSnapshot,
  now: NativePlayerSnapshot,
): (keyof EngineEvents)[] {
  const { reason, state } = now
  const isNewAttempt =
    Boolean(before.playbackAttemptId && now.playbackAttemptId) &&
    before.playbackAttemptId !== now.playbackAttemptId
  const trackChanged = before.trackId !== now.trackId || isNewAttempt
  const wasReady = before.playbackState === 'ready' && before.trackId === now.trackId
  // A player that was recovering counts as playing: if it gives up, that is a stop.
  const wasPlaying = isSnapshotPlaying(before) || PASSING.has(before.reason ?? '')
  const hasStopped = wasPlaying && !isSnapshotPlaying(now)
  /**
   * False if the player has no song or has failed. Its position must not replace the one at which the song
   * should go on.
   */
  const isSomewhere = now.trackId !== '' && state !== 'error'
  const hasMoved =
    before.positionMs !== now.positionMs ||
    before.durationMs !== now.durationMs ||
    before.isPlaying !== now.isPlaying

  const happened: [keyof EngineEvents, boolean][] = [
    ['timelineChanged', trackChanged || before.queueVersion !== now.queueVersion],
    ['diagnostic', FAILURES.has(reason ?? '')],
    ['canplay', now.playbackState === 'ready' && !wasReady],
    ['play', now.isPlaying && (!before.isPlaying || trackChanged)],
    ['pause', hasStopped && state !== 'ended' && state !== 'error' && !PASSING.has(reason ?? '')],
    ['waiting', state === 'buffering' && before.state !== 'buffering'],
    ['seeking', reason === 'seeking'],
    ['seeked', reason === 'seeked'],
    ['favorite', reason === 'favorite_request'],
    ['lyrics', reason === 'lyrics_request'],
    ['ended', state === 'ended' && before.state !== 'ended'],
    ['error', ![snapshotErrorKey(before), ''].includes(snapshotErrorKey(now))],
    ['timeupdate', isSomewhere && (reason === 'timeupdate' || hasMoved)],
  ]
  return happened.filter(([, has]) => has).map(([name]) => name)
}
