/*
 * Plays queues, sleep deadlines and previews through the media notification plugin, on a fake
 * clock and with fake sound elements. Commands go in through the plugin's methods, and its JSON
 * messages are collected in `told`, which `story` shortens for comparison. Messages come only
 * after a command has returned, so tests let time pass, if only 0 ms, before they look. In these
 * runs a song starts to move 20 ms after its queue is set, which explains the odd milliseconds.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { resetAudio, setSoundElementFactory } from '@/runtime/audio'
import { FakeSoundElement } from '@/runtime/audio/fakeSoundElement'
import * as simulation from '@/runtime/simulation'
import {
  createMediaNotification,
  type MediaNotificationPlugin,
  type NativePlayerSnapshot,
  type NativeQueuePayload,
} from './qovaMediaNotification'

/**
 * All items last 10 seconds, so the waiting times below hold for whichever one plays.
 */
const items = ['a', 'b', 'c'].map((id) => ({
  id,
  url: `https://media.test/${id}`,
  title: id,
  artist: '',
  album: 'QOVA',
  coverUrl: '',
  durationMs: 10_000,
}))

/**
 * By default the queue starts at once with its first item, as playback attempt 7. Tests change
 * only what they are about.
 */
const queue = (change: Partial<NativeQueuePayload> = {}): NativeQueuePayload => ({
  queueVersion: 'mine:1',
  source: 'mine',
  currentIndex: 0,
  startPositionMs: 0,
  playWhenReady: true,
  preservePosition: false,
  playbackAttemptId: '7',
  items,
  ...change,
})

let plugin: MediaNotificationPlugin
let told: NativePlayerSnapshot[]

/** The messages that the app has received, in short and without those about progress. */
const story = () =>
  told
    .filter(({ eventType }) => eventType !== 'progress')
    .map(({ eventType, reason, trackId }) => `${eventType ?? reason} ${trackId}`)

/**
 * The async variant also runs promise callbacks, so `pass(0)` delivers waiting messages without
 * moving the clock.
 */
const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms)

beforeEach(() => {
  // The fake clock and the sound factory come before the plugin, so that nothing it sets up can
  // use real timers or real sound.
  vi.useFakeTimers()
  setSoundElementFactory(() => new FakeSoundElement())
  plugin = createMediaNotification()
  told = []
  plugin.onQovaPlayerStateChangeByJs((json) => told.push(JSON.parse(json)))
})

afterEach(() => {
  // Both players are released while the fake clock still runs. `refusesPlay` is static and would
  // otherwise carry over into the next test.
  plugin.releaseQovaPlayerByJs()
  plugin.releaseQovaPreviewAudioByJs()
  resetAudio()
  FakeSoundElement.refusesPlay = false
  vi.useRealTimers()
})

describe('the native queue', () => {
  it('plays an item, reports its end once and continues with the next one', async () => {
    plugin.setQovaQueueByJs(queue())
    expect(told).toEqual([]) // no listener is called before the command has returned
    await pass(10_100)
    expect(story()).toEqual([
      'queue_changed a',
      'ready a',
      'play a',
      'track_completed a',
      'track_changed b',
      'ready b',
      'play b',
    ])
    // Versions count 1, 2, 3 and so on without a gap. The progress messages that `story` leaves
    // out are included here.
    const versions = told.map(({ version }) => version)
    expect(versions).toEqual(versions.map((_, index) => index + 1))

    const attempts = told.filter(({ reason }) => reason === 'play')
    expect(attempts[0]).toMatchObject({ playbackAttemptId: '7', isPlaying: true, index: 0 })
    // The queue's id belongs to its first play only. The song that follows by itself is a new
    // attempt and needs an id of its own.
    expect(attempts[1]!.playbackAttemptId).not.toBe('7')
    expect(plugin.getQovaStateByJs()).toMatchObject({ trackId: 'b', queueVersion: 'mine:1' })
  })

  // `ended` is what follows when the song runs out, `next` what the next button does. They differ
  // in loop mode: the song repeats by itself, but the button still moves on. Sequence mode starts
  // at the last item to show that it wraps round to the first.
  it.each([
    { mode: 'sequence', from: 2, random: 0, ended: 'track_changed a', next: 'track_changed a' },
    { mode: 'loop', from: 1, random: 0, ended: 'natural_repeat b', next: 'track_changed c' },
    { mode: 'shuffle', from: 0, random: 0.99, ended: 'track_changed c', next: 'track_changed c' },
  ] as const)('follows the play mode $mode', async ({ mode, from, random, ended, next }) => {
    // Fixes the draw for shuffle mode, where 0.99 lands on the last item.
    vi.spyOn(Math, 'random').mockReturnValue(random)
    plugin.setQovaPlaybackModeByJs({ mode })
    plugin.setQovaQueueByJs(queue({ currentIndex: from }))
    await pass(10_030)
    // In the test above, indexes 0 to 3 are `queue_changed`, `ready`, `play` and
    // `track_completed`, so index 4 is the first message after the end.
    expect(story()[4]).toBe(ended)

    // Sets the queue anew, so that the button is tried from the same item as the natural end.
    plugin.setQovaQueueByJs(queue({ currentIndex: from }))
    await pass(100)
    told = []
    plugin.nextQovaPlayerByJs({ requestId: 'next_1' })
    await pass(0)
    expect(story()[0]).toBe(next)
    expect(told[0]!.requestId).toBe('next_1')
  })

  it('keeps playing if a longer queue with the same current item replaces the old one', async () => {
    plugin.setQovaQueueByJs(queue({ items: items.slice(0, 2) }))
    await pass(3020)
    told = []
    // Offers a new attempt id together with the wish to keep the position, to show that the old id
    // wins while the song plays on.
    const longer = queue({ queueVersion: 'mine:2', preservePosition: true, playbackAttemptId: '8' })
    plugin.setQovaQueueByJs(longer)
    await pass(0)
    // One message for the new queue is all: no second `ready` or `play`, since the sound isn't
    // loaded again.
    expect(told).toHaveLength(1)
    expect(told[0]).toMatchObject({
      queueVersion: 'mine:2',
      queueSize: 3,
      positionMs: 3000,
      playbackAttemptId: '7', // still the same attempt, as the play must only be counted once
      isPlaying: true,
    })
  })

  it('keeps the id of the playback attempt after a pause', async () => {
    plugin.setQovaQueueByJs(queue())
    await pass(1000)
    plugin.pauseQovaPlayerByJs()
    await pass(1000)
    plugin.playQovaPlayerByJs()
    await pass(100)
    // The slice drops `queue_changed` and `ready`. No other `ready` follows, so playing on after a
    // pause doesn't load the song again.
    expect(story().slice(2)).toEqual(['play a', 'pause a', 'play a'])
    expect(told.at(-1)!.playbackAttemptId).toBe('7')
  })

  it('reports a broken item once, and can then play the next one', async () => {
    const broken = { ...items[0]!, url: 'https://media.test/broken' }
    plugin.setQovaQueueByJs(queue({ items: [broken, items[1]!] }))
    await pass(1000)
    // Searches all messages, progress included, so an error that stayed in later messages would be
    // counted again.
    const errors = told.filter(({ errorKind }) => errorKind)
    expect(errors).toHaveLength(1)
    expect(errors[0]).toMatchObject({ errorKind: 'playback_error', errorCode: '10003' })

    plugin.nextQovaPlayerByJs()
    await pass(100)
    expect(told.at(-1)).toMatchObject({ trackId: 'b', isPlaying: true, errorKind: null })
  })

  it('reports a pause if the browser refuses to play', async () => {
    FakeSoundElement.refusesPlay = true
    plugin.setQovaQueueByJs(queue())
    await pass(100)
    // The refusal is known before the song is ready, hence this order. It counts as a pause and
    // not as an error, so the user can simply press play.
    expect(story()).toEqual(['queue_changed a', 'pause a', 'ready a'])
    expect(told.at(-1)).toMatchObject({ playWhenReady: false, errorKind: null })
  })

  it('reports that the player can’t start, and does so again for each new queue', async () => {
    vi.spyOn(simulation, 'getPresetOutcome').mockReturnValue('broken')
    plugin.initQovaPlayerByJs()
    plugin.setQovaQueueByJs(queue())
    await pass(100)
    // The first two lines end in a space because no queue is set yet and the track id is empty.
    // Setting one repeats both messages, now with its item.
    expect(story()).toEqual(['queue_pending ', 'init_failed ', 'queue_pending a', 'init_failed a'])
    expect(told.at(-1)).toMatchObject({
      errorKind: 'initialization_error',
      errorCode: 'media3_not_integrated',
      queueVersion: 'mine:1',
    })
  })
})

describe('the sleep clock', () => {
  const listen = () => {
    const events: string[] = []
    plugin.onQovaSleepTimerEventByJs((json) => events.push(JSON.parse(json).event))
    return events
  }

  it('stops the music at the deadline', async () => {
    const events = listen()
    plugin.setQovaQueueByJs(queue())
    plugin.setQovaSleepTimerByJs({ deadlineMs: Date.now() + 4000, finishTrack: false, token: '1' })
    await pass(5000)
    expect(events).toEqual(['finished'])
    // The clock rings at 4000 ms, and the song began 20 ms late, so it stands at 3980. The further
    // second doesn't move it.
    expect(plugin.getQovaStateByJs()).toMatchObject({ isPlaying: false, positionMs: 3980 })
  })

  // At 4000 ms only the deadline is reported and the song plays on. Its end, at about 10 seconds,
  // brings `finished`, and no `track_changed` follows, so the next item never starts.
  it('lets the song finish if asked to, and stops before the next one', async () => {
    const events = listen()
    plugin.setQovaQueueByJs(queue())
    plugin.setQovaSleepTimerByJs({ deadlineMs: Date.now() + 4000, finishTrack: true, token: '1' })
    await pass(5000)
    expect(events).toEqual(['deadline'])
    await pass(20_000)
    expect(events).toEqual(['deadline', 'finished'])
    expect(story().slice(-2)).toEqual(['track_completed a', 'ended a'])
  })

  // The deadline of 10 ms falls before the first sound. The clock therefore has to go by whether
  // the queue is meant to play, not by whether it is heard. If it missed the queue, the second
  // item would be playing after 20 seconds.
  it.each([false, true])('also works while a song loads (finish it: %s)', async (finishTrack) => {
    const events = listen()
    plugin.setQovaQueueByJs(queue())
    plugin.setQovaSleepTimerByJs({ deadlineMs: Date.now() + 10, finishTrack, token: '1' })
    await pass(20_000)
    expect(events.at(-1)).toBe('finished')
    expect(plugin.getQovaStateByJs()).toMatchObject({ trackId: 'a', playWhenReady: false })
  })
})

describe('the preview player', () => {
  it('reports each event with the id of the loaded preview', async () => {
    const heard: string[] = []
    plugin.onQovaPreviewAudioStateChangeByJs((json) => {
      const { reason, trackId, positionMs } = JSON.parse(json) as NativePlayerSnapshot
      if (reason !== 'timeupdate') heard.push(`${reason} ${trackId} ${positionMs}`)
    })
    // Both previews use the same address, so only the id tells their events apart.
    const load = (id: string, startPositionMs: number) =>
      plugin.loadQovaPreviewAudioByJs({ id, title: '', url: items[0]!.url, startPositionMs })
    load('one', 0)
    plugin.playQovaPreviewAudioByJs()
    await pass(1020)
    // Replaces the first preview while it plays. No further event may carry the old id, not even a
    // pause.
    load('two', 9000)
    plugin.playQovaPreviewAudioByJs()
    // From 9000 ms only one second of the song is left, so two seconds are enough to reach its
    // end.
    await pass(2000)
    expect(heard).toEqual([
      'canplay one 0',
      'play one 0',
      'canplay two 9000',
      'play two 9000',
      'ended two 10000',
    ])
  })
})
