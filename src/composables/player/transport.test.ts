/*
 * Checks the transport against two fake engines that record the commands they get and report only
 * what a test tells them to. Before each test, a new transport gets the first engine for normal
 * use and the second as its fallback. A test then mixes user commands, sent through the transport,
 * with engine reports, sent through `tell`, and compares the resulting state or the recorded
 * commands. Time is simulated, and the sleep timer, which is shared between the tests, is
 * cancelled after each.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { createEventBus } from '@/runtime/events'
import { type ClientSong, mapSong } from '@/services/songMapper'
import { sleepTimer } from './useSleepTimer'
import type { EngineEvent, EngineEvents, PlaybackEngine, PlayRequest } from './engine'
import { createTransport } from './transport'

/**
 * The length of 60 seconds comes from this record and is the limit in the seek test.
 */
const song = mapSong({ id: 7, title: 'Rain', audio_url: 'https://media.test/7', duration: '01:00' })

/** Does nothing by itself: the test emits its events. */
function createFakeEngine(name: PlaybackEngine['name'] = 'background_audio') {
  const events = createEventBus<EngineEvents>()
  const commands: string[] = []
  const engine = {
    name,
    events,
    currentTime: 0,
    duration: 60,
    paused: true as boolean,
    holds: () => true,
    // Records the command even when it refuses the song, so a song without audio still leaves a
    // `start 0`.
    start: ({ song, autoPlay, startTime }: PlayRequest) => {
      commands.push(`${autoPlay ? 'start' : 'cue'} ${startTime}`)
      return song.audioUrl !== ''
    },
    play: () => void commands.push('play'),
    pause: () => void commands.push('pause'),
    seek: (seconds: number) => void commands.push(`seek ${seconds}`),
    setPlaybackRate: (rate: number) => void commands.push(`rate ${rate}`),
    release: () => void commands.push('release'),
  } satisfies PlaybackEngine
  // Changes the engine's own fields before emitting, as a real engine would, because the transport
  // reads `paused` while it handles the event. Without a position, the last one is repeated.
  function tell(event: keyof EngineEvents, position = engine.currentTime, more = {}): void {
    engine.currentTime = position
    if (event === 'play') engine.paused = false
    if (['pause', 'ended', 'error'].includes(event)) engine.paused = true
    events.emit(event, { position, duration: 60, ...more } as EngineEvent)
  }
  return { engine, commands, tell }
}

type Fake = ReturnType<typeof createFakeEngine>

let first: Fake
let second: Fake
let transport: ReturnType<typeof createTransport>

/**
 * Starts through the transport, not on the engine. `more` overrides single fields of the request.
 */
const play = (played: ClientSong = song, more: Partial<PlayRequest> = {}) =>
  transport.start({
    song: played,
    queue: [played],
    source: 'mine',
    mode: 'sequence',
    autoPlay: true,
    startTime: 0,
    keepPosition: false,
    ...more,
  })

beforeEach(() => {
  // Also replaces the clock behind `Date`, so advancing the timers moves the sleep timer's
  // deadline closer as well.
  vi.useFakeTimers()
  first = createFakeEngine()
  second = createFakeEngine()
  transport = createTransport({
    createEngine: () => first.engine,
    createFallback: () => second.engine,
    getPlay: () => ({ song, playId: 'play' }),
  })
})

afterEach(() => {
  // The timer belongs to a module and outlives the transport, so one that has run out would block
  // playback in the next test.
  sleepTimer.cancel()
  vi.useRealTimers()
})

describe('the playback state', () => {
  // The first five are what a user does, the rest is what the engine reports. `load` alone
  // therefore stays at `loading` until `play` is told.
  const happenings = {
    load: () => play(),
    cue: () => play(song, { autoPlay: false }),
    resume: () => transport.resume(),
    halt: () => transport.pause(),
    seek: () => transport.seek(20),
    play: () => first.tell('play'),
    // Moves on by 0.2 seconds while waiting. The transport must store that position, or the
    // `stall` that follows would look like progress. With `progress` instead, the position goes
    // from 0.2 to 1.2 and the phase returns to `playing`.
    buffer: () => first.tell('waiting', first.engine.currentTime + 0.2),
    progress: () => first.tell('timeupdate', first.engine.currentTime + 1),
    // Repeats the last position, which mustn't count as playing.
    stall: () => first.tell('timeupdate'),
    pause: () => first.tell('pause'),
    end: () => first.tell('ended', 60),
    fail: () => first.tell('error'),
  }

  it.each<[string, (keyof typeof happenings)[], string]>([
    ['is playing once the sound starts', ['load', 'play'], 'playing'],
    ['is loading as soon as the user taps play', ['load'], 'loading'],
    ['is buffering while the network stalls', ['load', 'play', 'buffer', 'stall'], 'buffering'],
    [
      'is playing again once the network recovers',
      ['load', 'play', 'buffer', 'progress'],
      'playing',
    ],
    ['is paused for a song that is only loaded', ['cue'], 'paused'],
    ['is paused by the user', ['load', 'play', 'halt'], 'paused'],
    ['is paused by the system', ['load', 'play', 'pause'], 'paused'],
    ['is playing again after a pause', ['load', 'play', 'halt', 'resume', 'play'], 'playing'],
    ['is ended when the song is over', ['load', 'play', 'end'], 'ended'],
    ['is paused after a seek in an ended song', ['load', 'play', 'end', 'seek'], 'paused'],
    ['is failed after an error', ['load', 'fail'], 'failed'],
    ['is playing if a second attempt works', ['load', 'fail', 'load', 'play'], 'playing'],
    ['stays paused if the engine reports the end late', ['load', 'play', 'halt', 'end'], 'paused'],
    ['stays paused if the engine buffers', ['load', 'play', 'halt', 'buffer'], 'paused'],
    ['stays failed if a pause follows the error', ['load', 'play', 'fail', 'pause'], 'failed'],
  ])('%s', (_, story, phase) => {
    for (const happening of story) happenings[happening]()
    expect(transport.state.phase.value).toBe(phase)
    // While loading or buffering, the song counts as playing too, since the user is waiting for
    // sound.
    const isPlaying = ['loading', 'playing', 'buffering'].includes(phase)
    expect(transport.state.isPlaying.value).toBe(isPlaying)
  })

  it('estimates the position between two reports, but at most a second ahead', () => {
    play()
    first.tell('play', 3)
    // 0.4 seconds after the report at 3, the estimate is 3.4. After 5.4 seconds it would be 8.4,
    // but it stops at 4.
    vi.advanceTimersByTime(400)
    expect(transport.state.getSmoothCurrentTime()).toBeCloseTo(3.4)
    vi.advanceTimersByTime(5000)
    expect(transport.state.getSmoothCurrentTime()).toBe(4)
    transport.pause()
    // Once paused, the estimate falls back to the last reported position.
    expect(transport.state.getSmoothCurrentTime()).toBe(3)
  })

  it('limits a seek to the length of the song', () => {
    transport.seek(5) // nothing to seek in yet
    play()
    // 500 is cut to the 60 seconds of the song and -3 is raised to 0. NaN is ignored, which is why
    // only two seeks are recorded.
    for (const seconds of [500, -3, NaN]) transport.seek(seconds)
    expect(first.commands).toEqual(['start 0', 'seek 60', 'seek 0'])
  })

  it('is failed for a song without audio, and pauses the one before', () => {
    expect(play(mapSong({ id: 8 }))).toBe(false)
    // The song has failed by now, so position 40 must not replace the 0 of the new song.
    first.tell('timeupdate', 40) // a late report from the song before
    expect(first.commands).toEqual(['start 0', 'pause'])
    expect([transport.state.phase.value, transport.state.currentTime.value]).toEqual(['failed', 0])
  })
})

describe('an engine that cannot play at all', () => {
  it('is replaced by the fallback engine, at the same position and speed', () => {
    // No engine exists yet. The state keeps the speed, and each engine gets it when it is taken
    // into use, hence before its `start 12`.
    transport.setPlaybackRate(1.5)
    // The spy still calls the real function, so the command is recorded as well.
    const begun = vi.spyOn(second.engine, 'start')
    play({ ...song, id: '6' }, { startTime: 12 }) // the engine's own queue has moved on to the next song since
    // Reports position 0, yet the fallback starts at 12, because the transport uses the position
    // it has stored and not the event's.
    first.tell('unavailable', 0)
    expect(begun.mock.lastCall?.[0].song).toBe(song)
    expect(first.commands).toEqual(['rate 1.5', 'start 12', 'release'])
    expect(second.commands).toEqual(['rate 1.5', 'start 12'])

    second.tell('play')
    first.tell('error') // ignored, as this engine is no longer in use
    expect(transport.state.phase.value).toBe('playing')
  })

  it('is not replaced while the song is only loaded', () => {
    // With nobody waiting for sound, the transport neither creates nor starts the fallback.
    play(song, { autoPlay: false })
    first.tell('unavailable')
    expect(second.commands).toEqual([])
  })
})

describe('after the sleep timer', () => {
  // Runs after the outer setup. One minute is exactly enough, as the timer is due once the clock
  // reaches its deadline.
  beforeEach(() => {
    play()
    first.tell('play')
    sleepTimer.start(1)
    vi.advanceTimersByTime(60_000)
  })

  it('pauses a song that was still loading', () => {
    transport.pause()
    // Puts the state back to loading without a user command. A `play` report in this phase is the
    // late start of a song and not a press on the system's controls, so the transport pauses it.
    transport.state.apply('load')
    first.tell('play')
    expect(transport.state.phase.value).toBe('paused')
  })

  it("continues from the system's media controls, and turns the timer off", () => {
    transport.pause()
    // Here the phase is `paused` and the timer had run out before the report, so the transport
    // takes it for the user's wish.
    first.tell('play')
    expect(transport.state.phase.value).toBe('playing')
    expect(sleepTimer.getState().phase).toBe('off')
  })
})
