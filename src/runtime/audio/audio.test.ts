/*
 * Runs the real players on a fake audio element and fake timers, so that loading, playing and
 * ending take no real time. Most tests start a source, move the clock and compare the recorded
 * events with an exact list. The order in that list matters as much as its content. The song
 * player is a single shared object, so it has to be reset after each test.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import {
  createClipPlayer,
  getBackgroundPlayer,
  resetAudio,
  setSoundElementFactory,
  type PlayerEvent,
  type PlayerEventDetail,
  type SoundPlayer,
} from '.'
import { quitApp } from '../navigation/outside'
import { FakeSoundElement } from './fakeSoundElement'

const SONG = 'https://media.test/song.mp3'
const OTHER = 'https://media.test/other.mp3'

/**
 * `timeupdate` is left out, as its many repeats would drown the order of the others.
 */
const events: PlayerEvent[] = [
  'canplay',
  'play',
  'pause',
  'stop',
  'ended',
  'waiting',
  'seeking',
  'seeked',
  'error',
]

/**
 * Writes each event as its name and the rounded position, or the error code if there is one. It
 * hears nothing from before the call, so tests call it late to skip the start of playback.
 */
function record(player: SoundPlayer): string[] {
  const told: string[] = []
  for (const name of events) {
    player.on(name, ({ position, errCode }) => {
      told.push([name, errCode ?? Math.round(position)].join(' '))
    })
  }
  return told
}

beforeEach(() => {
  vi.useFakeTimers()
  setSoundElementFactory(() => new FakeSoundElement())
})

// The reset comes while the fake timers are still in place, as the players' pending work was
// scheduled on them. `refusesPlay` is static and would otherwise carry over into the next test.
afterEach(() => {
  resetAudio()
  FakeSoundElement.refusesPlay = false
  vi.useRealTimers()
})

describe('a sound', () => {
  it('reports its events in order, without a pause before the end', async () => {
    const player = getBackgroundPlayer()
    const told = record(player)
    const updates = vi.fn<(event: PlayerEventDetail) => void>()
    player.on('timeupdate', updates)

    player.src = SONG
    void player.play()
    // Events come later, not during the call to `play`, so a handler added right after it still
    // hears them.
    expect(told).toEqual([])
    // Loading takes 20 ms, which leaves 1,030 ms of playing: four updates, one for each quarter of
    // a second.
    await vi.advanceTimersByTimeAsync(1050)
    expect(updates).toHaveBeenCalledTimes(4)
    expect(updates).toHaveBeenLastCalledWith({ position: 1, duration: 10 })

    await vi.advanceTimersByTimeAsync(20_000)
    // The element itself sends `pause` before `ended`, and the player must hold that one back.
    expect(told).toEqual(['canplay 0', 'play 0', 'ended 10'])
    expect(updates).toHaveBeenCalledTimes(40)
    expect(player.paused).toBe(true)
  })

  it('reports the pause of the old source before the events of the new one', async () => {
    const player = getBackgroundPlayer()
    player.src = SONG
    void player.play()
    // 20 ms of loading and 3,000 ms of playing put the song at second 3.
    await vi.advanceTimersByTimeAsync(3020)

    const told = record(player)
    player.src = OTHER
    void player.play()
    await vi.advanceTimersByTimeAsync(100)
    // The pause carries the old song's position, although the new source is already set when it is
    // heard.
    expect(told).toEqual(['pause 3', 'canplay 0', 'play 0'])
  })

  it('returns to the start when it is stopped, and plays again from there', async () => {
    const player = getBackgroundPlayer()
    player.src = SONG
    void player.play()
    await vi.advanceTimersByTimeAsync(3020)

    const told = record(player)
    player.stop()
    // The state changes at once, while the event follows with the clock.
    expect([player.paused, player.currentTime]).toEqual([true, 0])
    await vi.advanceTimersByTimeAsync(500)
    expect(told).toEqual(['stop 0'])
    await player.play()
    await vi.advanceTimersByTimeAsync(1)
    // There is no second `canplay`, because stopping keeps the source loaded.
    expect(told).toEqual(['stop 0', 'play 0'])
  })

  it.each([
    { wish: 'a start time', startTime: 4, seek: undefined, told: ['canplay 4'] },
    { wish: 'a seek', startTime: 0, seek: 6, told: ['canplay 6', 'seeking 6', 'seeked 6'] },
    {
      wish: 'a seek after a start time',
      startTime: 4,
      seek: 0,
      told: ['canplay 0', 'seeking 0', 'seeked 0'],
    },
  ])('applies $wish, although the source had not loaded yet', async ({ startTime, seek, told }) => {
    const player = createClipPlayer()
    const heard = record(player)
    player.startTime = startTime
    player.src = SONG
    // Compared with undefined because a seek to 0 is a real wish: in the last case it has to win
    // over the start time of 4.
    if (seek !== undefined) player.seek(seek)
    await vi.advanceTimersByTimeAsync(100)
    expect(heard).toEqual(told)
  })

  it('rejects `play` as aborted if the source changes, and as refused before the first tap', async () => {
    const player = getBackgroundPlayer()
    player.src = SONG
    // Still waiting for the source to load when the next line replaces it, so the promise has to
    // be rejected rather than left open.
    const interrupted = player.play()
    player.src = OTHER
    await expect(interrupted).rejects.toMatchObject({ name: 'AbortError', cancelled: true })

    FakeSoundElement.refusesPlay = true
    await expect(player.play()).rejects.toMatchObject({ errMsg: 'play:fail autoplay refused' })
    expect(player.paused).toBe(true)
  })

  it('continues from the same position after a network error', async () => {
    // Created here rather than by the shared factory, so the test can raise an error on the
    // element the player uses.
    const element = new FakeSoundElement()
    setSoundElementFactory(() => element)
    const player = getBackgroundPlayer()
    player.src = SONG
    void player.play()
    await vi.advanceTimersByTimeAsync(3020)

    const told = record(player)
    // Code 2 is the standard's network error. The element loses its position when it loads again,
    // so the player has to seek back to 3 itself.
    element.error = { code: 2, message: '' }
    element.dispatchEvent(new Event('error'))
    await vi.advanceTimersByTimeAsync(100)
    void player.play()
    await vi.advanceTimersByTimeAsync(100)
    expect(told).toEqual(['error 10002', 'canplay 3', 'seeking 3', 'play 3', 'seeked 3'])
  })

  it.each([
    { answer: new Response(null, { status: 404 }), code: '10004' },
    { answer: new Response(null, { status: 503 }), code: '10002' },
    { answer: new Response('no sound'), code: '10003' },
    { answer: new TypeError('Failed to fetch'), code: '10002' },
  ])('finds out why a source failed: $code', async ({ answer, code }) => {
    vi.stubGlobal('fetch', async () => {
      if (answer instanceof Error) throw answer
      return answer
    })
    // Neither this code nor this message tells the cause, so the player has to ask the server, and
    // the stubbed `fetch` decides the result.
    FakeSoundElement.failure = { code: 4, message: 'MEDIA_ELEMENT_ERROR: Format error' }
    const player = createClipPlayer()
    const told = record(player)
    player.src = 'https://media.test/broken'
    await vi.advanceTimersByTimeAsync(100)
    expect(told).toEqual([`error ${code}`])
  })
})

it('a destroyed clip player stops playing and sends no more events', async () => {
  const player = createClipPlayer()
  // Has to be set before the source, since setting `src` is what looks at it.
  player.autoplay = true
  player.src = SONG
  await vi.advanceTimersByTimeAsync(500)
  expect(player.paused).toBe(false)

  const told = record(player)
  player.destroy()
  await vi.advanceTimersByTimeAsync(500)
  // The timer count shows that nothing is left running that could wake the player later.
  expect([told, player.paused, vi.getTimerCount()]).toEqual([[], true, 0])
})

it('a clip player pauses when the app is closed', async () => {
  const player = createClipPlayer()
  player.src = SONG
  void player.play()
  await vi.advanceTimersByTimeAsync(1000)
  quitApp()
  // Checked without moving the clock: the pause must not wait for a timer.
  expect(player.paused).toBe(true)
})

it("the system's media controls show and control the background player", async () => {
  const keys = new Map<string, (details: object) => void>()
  // Binding the map's `set` stores each handler under its action name, so the test can press the
  // keys itself.
  const mediaSession = { setActionHandler: keys.set.bind(keys), metadata: null }
  vi.stubGlobal('navigator', { mediaSession })
  vi.stubGlobal('MediaMetadata', function MediaMetadata(this: object, facts: object) {
    Object.assign(this, facts)
  })
  const player = getBackgroundPlayer()
  const next = vi.fn<() => void>()
  player.on('next', next)
  // Filled in before playing, because the facts are read when the `play` event is told.
  Object.assign(player, { title: 'Rain', singer: 'Ann', coverUrl: 'https://media.test/a.png' })
  player.src = SONG
  void player.play()
  await vi.advanceTimersByTimeAsync(100)

  expect(mediaSession.metadata).toMatchObject({ title: 'Rain', artist: 'Ann' })
  keys.get('nexttrack')!({})
  keys.get('pause')!({})
  await vi.advanceTimersByTimeAsync(0)
  expect([next.mock.calls.length, player.paused]).toEqual([1, true])
})
