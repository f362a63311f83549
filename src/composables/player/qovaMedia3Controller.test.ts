/*
 * Drives QovaMedia3Controller through a fake native plugin. Commands that the controller sends
 * collect in `sent`; messages go the other way through `tell`, and the events that result are
 * noted in `heard` with their position. Each test starts with one song already sent, as `state`
 * takes the queue version from the last command. Tests empty `heard` where only later events
 * matter.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import type { MediaNotificationPlugin, NativeQueuePayload } from '@/native/qovaMediaNotification'
import { mapSong } from '@/services/songMapper'
import type { EngineEvents, PlayRequest } from './engine'
import { QovaMedia3Controller } from './qovaMedia3Controller'

const songs = [1, 2].map((id) => mapSong({ id, audio_url: `https://media.test/${id}` }))

/**
 * Set when the controller registers its listener with the plugin, so it can't be called before
 * that.
 */
let tell: (message: object) => void
let sent: NativeQueuePayload[]
let heard: string[]
let engine: QovaMedia3Controller

const send = (more: Partial<PlayRequest> = {}) =>
  engine.start({
    song: songs[0]!,
    queue: songs,
    source: 'mine',
    mode: 'sequence',
    autoPlay: true,
    startTime: 0,
    keepPosition: false,
    playSession: 1,
    ...more,
  })

/** A state of the first song as it plays. */
const state = (version: number, more: object = {}) => ({
  version,
  queueVersion: sent.at(-1)!.queueVersion,
  playbackAttemptId: '1',
  trackId: '1',
  state: 'ready',
  playbackState: 'ready',
  isPlaying: true,
  positionMs: 0,
  ...more,
})

beforeEach(() => {
  sent = []
  heard = []
  // The fake has just the methods that these tests need, hence the cast. A call to another method
  // throws.
  engine = new QovaMedia3Controller({
    onQovaPlayerStateChangeByJs: (listener: (json: string) => void) => {
      tell = (message) => listener(JSON.stringify(message))
    },
    initQovaPlayerByJs() {},
    getQovaStateByJs: () => ({}),
    setQovaPlaybackModeByJs() {},
    setQovaQueueByJs: (command: NativeQueuePayload) => void sent.push(command),
  } as unknown as MediaNotificationPlugin)
  const names: (keyof EngineEvents)[] = ['timelineChanged', 'play', 'pause', 'error', 'timeupdate']
  for (const name of [...names, 'unavailable'] as const) {
    engine.events.on(name, ({ position }) => heard.push(`${name} ${position}`))
  }
  send()
})

// Version 4 comes after 5 and is dropped, so its pause isn't heard. Positions arrive in
// milliseconds and are emitted in seconds: 2000 becomes 2. The same failure in two states gives
// one error.
it('emits each event once, and ignores outdated states', () => {
  tell(state(5))
  tell(state(4, { isPlaying: false }))
  tell({ eventType: 'progress', version: 6, positionMs: 2000, durationMs: 9000 })
  expect(heard).toEqual(['timelineChanged 0', 'play 0', 'timeupdate 0', 'timeupdate 2'])
  expect([engine.currentTime, engine.paused]).toEqual([2, false])

  heard = []
  const failure = {
    state: 'error',
    isPlaying: false,
    errorKind: 'playback_error',
    positionMs: 2000,
  }
  tell(state(7, failure))
  tell(state(8, failure))
  expect(heard).toEqual(['error 2'])
})

it('reports a lost connection as a pause only if the player is silent after reconnecting', () => {
  const silent = { isPlaying: false, playWhenReady: false }
  tell(state(1))
  heard = []
  // The player may go on playing while the connection is gone, so this state gives no pause
  // although it says that nothing plays.
  tell(state(2, { ...silent, reason: 'controller_disconnected' }))
  expect(heard).toEqual(['timeupdate 0'])
  tell(state(3, { ...silent, reason: 'ready' }))
  expect(heard).toEqual(['timeupdate 0', 'pause 0'])
})

it('emits new events when a song restarts, but not while it continues', () => {
  tell(state(1))
  heard = []
  tell(state(2))
  expect(heard).toEqual([])
  // Only the attempt id differs from the states before. That alone marks a new start of the same
  // song.
  tell(state(3, { playbackAttemptId: '2' }))
  expect(heard).toEqual(['timelineChanged 0', 'play 0'])
})

it('gives each new queue a version, and ignores states of older ones', () => {
  tell(state(1))
  // Built before the queue changes, because `state` reads the latest queue version; this one keeps
  // "mine:1".
  const old = state(2, { trackId: '2' })
  send()
  send({ queue: songs.toReversed() })
  send({ queue: songs.toReversed(), source: 'liked' })
  // Sending the same queue again keeps its version. Another order raises the number, and so does
  // another source with the same songs.
  expect(sent.map(({ queueVersion }) => queueVersion)).toEqual([
    'mine:1',
    'mine:1',
    'mine:2',
    'liked:3',
  ])
  heard = []
  tell(old)
  tell({ ...old, version: 3, errorKind: 'initialization_error', errorCode: 'x' })
  expect(heard).toEqual([])
  const failure = { errorKind: 'initialization_error', errorCode: 'x', isPlaying: false }
  // Two equal failures in a row are reported once. The new start in between makes the third count
  // again, which gives two reports.
  tell(state(4, failure))
  tell(state(5, failure))
  send() // the user tries again
  tell(state(6, failure))
  expect(heard.filter((event) => event === 'unavailable 0')).toHaveLength(2)
})

// Progress messages name no song, so 55 seconds could belong to the previous one. Positions count
// again once a state has named song 2.
it('ignores a late position of the previous song', () => {
  tell(state(1))
  send({ song: songs[1]! })
  heard = []
  tell({ eventType: 'progress', version: 2, positionMs: 55_000 })
  expect(heard).toEqual([])
  tell(state(3, { trackId: '2' }))
  tell({ eventType: 'progress', version: 4, positionMs: 1000 })
  expect(heard.at(-1)).toBe('timeupdate 1')
})

// The fake plugin has no method for releasing, and the controller has to cope with that.
it('does not throw if the plugin cannot be released', () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  expect(() => engine.release()).not.toThrow()
})

// The index counts within the songs that are sent: song 1 is second in the given queue, but first
// once the silent one is left out. If the song to start is itself silent, `start` returns false.
it('leaves out songs without audio, and does not start one', () => {
  const silent = mapSong({ id: 3 })
  expect(send({ queue: [silent, ...songs] })).toBe(true)
  expect(sent.at(-1)).toMatchObject({ currentIndex: 0, items: [{ id: '1' }, { id: '2' }] })
  expect(send({ queue: [silent], song: silent })).toBe(false)
})
