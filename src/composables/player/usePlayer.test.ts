/*
 * Runs the shared player through listening sessions on a fake clock and checks the song, position,
 * queue and play counts that result. `startApp` loads new copies of the modules, simulates a
 * device with a fake sound element, and returns the controls a test needs. A test then starts a
 * song, lets time run with `pass`, may break the sound or the network, and reads the outcome from
 * `now` and `told`. The tests in `describe.each` run once per platform, because usePlayer picks
 * its engine by platform. The fake songs last about ten seconds, and the waiting times are chosen
 * around that.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import type { ClientSong } from '@/services/songMapper'

// Vitest moves this call above the imports, and the mock stays registered when `startApp` resets
// the modules, so each new copy of the app gets the silent logger.
vi.mock('@/services/clientLogger', () => ({
  clientLogger: { error() {}, warn() {}, info() {} },
}))

/** The player lives as long as the app, so every test starts the app anew. */
async function startApp(os: 'android' | 'ios') {
  // usePlayer keeps its song, queue and engine in module variables, so only a new copy of the
  // module starts empty. The imports below must follow this reset, and must be dynamic, to share
  // the same new copies.
  vi.resetModules()
  const { resetDevice, setDeviceProfile } = await import('@/runtime/device')
  const { setSoundElementFactory } = await import('@/runtime/audio')
  const { FakeSoundElement } = await import('@/runtime/audio/fakeSoundElement')
  const { setOutcome } = await import('@/runtime/simulation')
  const { logservClient } = await import('@/services/logserv')
  const { songService } = await import('@/services/songService')
  const { mapSong } = await import('@/services/songMapper')
  const { useAuth } = await import('../useAuth')
  const { useSleepTimer } = await import('./useSleepTimer')
  const { playlistManager } = await import('./playlistManager')
  const { usePlayer } = await import('./usePlayer')
  resetDevice()
  setDeviceProfile({ os, consent: 'given' })
  let sound = new FakeSoundElement()
  // Remembers the element created last, so that `breakOff` hits the one in use even after the
  // player has replaced it.
  setSoundElementFactory(() => (sound = new FakeSoundElement()))
  vi.spyOn(logservClient, 'track').mockImplementation(() => {})

  const told: string[] = []
  // Stands in for the two counting requests. It notes what was counted and for which play, and
  // answers with a count of 5, which the player should then show on the song.
  const report = (what: string) => async (id: number | string, playId?: string) => {
    told.push(`${what} ${id}`)
    playIds.add(`${id} ${playId}`)
    return { status: 20000, data: { play_count: 5 } }
  }
  // Holds pairs of song and play ID. The start and the end of one play add a single entry, while a
  // second play of the same song adds another. `report` touches the set only when a count is sent,
  // so it may be declared after it.
  const playIds = new Set<string>()
  vi.spyOn(songService, 'incrementPlayCount').mockImplementation(report('play'))
  vi.spyOn(songService, 'incrementPlayEndCount').mockImplementation(report('end'))

  // The address becomes the end of the sound's URL, so a test can ask for a source that fails. By
  // default it is the song's number.
  const song = (id: number, address = String(id)): ClientSong =>
    mapSong({ id, title: `Song ${id}`, audio_url: `https://media.test/${address}` })
  const player = usePlayer()
  return {
    player,
    playlistManager,
    songService,
    timer: useSleepTimer(),
    logout: useAuth().logout,
    song,
    songs: [song(1), song(2), song(3)],
    told,
    playIds,
    setOutcome,
    setNetwork: (network: 'none' | 'wifi') => setDeviceProfile({ network }),
    /** Lets the current song fail. */
    breakOff() {
      // Code 2 is the network error of HTML media elements. It is set before the event is sent, so
      // that a listener already finds it on the element.
      sound.error = { code: 2, message: '' }
      sound.dispatchEvent(new Event('error'))
    },
    // `isPlaying` is also true while a song loads or waits for the network, so "plays" means that
    // the player intends to play, not that sound is heard. Without a song the text begins with
    // "undefined".
    now: () => `${player.currentSong.value?.id} ${player.isPlaying.value ? 'plays' : 'rests'}`,
  }
}

/**
 * The async variant also lets promises settle between the timers. The player awaits requests and
 * pages, so the synchronous one would leave those steps undone.
 */
const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms)

beforeEach(() => vi.useFakeTimers())
afterEach(() => vi.useRealTimers())

describe.each(['android', 'ios'] as const)('the player on %s', (os) => {
  it('goes through its queue and counts each play once', async () => {
    const { player, songs, told, playIds, now } = await startApp(os)
    player.handlePlaySong(songs[1]!, true, { newQueue: songs, source: 'mine' })
    expect(now()).toBe('2 plays') // at once, before any sound
    await pass(3000)
    // With a precision of 0, `toBeCloseTo` accepts a difference below half a second, which leaves
    // room for the time a song needs to start.
    expect(player.currentTime.value).toBeCloseTo(3, 0)

    player.togglePlay()
    await pass(5000)
    expect(now()).toBe('2 rests')
    player.togglePlay()
    await pass(1000)
    // Resuming sends another `play` event, but the tracker has already reported this play, so no
    // second count follows.
    expect(told).toEqual(['play 2'])
    expect(player.currentSong.value?.playCount).toBe(5)

    await pass(7000) // past the end of the song
    expect(now()).toBe('3 plays')
    // Song 3 is the last of the queue and there is no further page, so the queue wraps round to
    // song 1. The step back below wraps the other way.
    await player.handleNextSong()
    await pass(100)
    expect(now()).toBe('1 plays')
    player.handlePrevSong()
    await pass(100)
    expect(now()).toBe('3 plays')
    expect(told).toEqual(['play 2', 'end 2', 'play 3', 'play 1', 'play 3'])
    // The five reports belong to four plays: the start and end of song 2 share one ID, and the two
    // plays of song 3 have different ones.
    expect(playIds.size).toBe(4)
  })

  it('repeats a song in loop mode until the user skips it', async () => {
    const { player, songs, told, now } = await startApp(os)
    player.setPlaybackMode('loop')
    player.handlePlaySong(songs[0]!, true, { newQueue: songs })
    await pass(10_500)
    expect(now()).toBe('1 plays')
    expect(told).toEqual(['play 1', 'end 1', 'play 1'])
    // Loop mode holds a song only when it ends by itself. A skip has the trigger `manual` and
    // moves on.
    await player.handleNextSong()
    await pass(100)
    expect(now()).toBe('2 plays')
  })

  it('continues a song that is tapped again', async () => {
    const { player, songs, told } = await startApp(os)
    player.handlePlaySong(songs[0]!, true, { newQueue: songs })
    await pass(3000)
    // The engine still holds this song, so `startSong` keeps its position and its play: 3 seconds
    // become 4, with no new count. The queue is replaced all the same.
    player.handlePlaySong(songs[0]!, true, { newQueue: songs.toReversed() })
    await pass(1000)
    expect(player.currentTime.value).toBeCloseTo(4, 0)
    expect(told).toEqual(['play 1'])
    expect(player.queue.value.map(({ id }) => id)).toEqual(['3', '2', '1'])
  })

  it('resumes a failed song where it stopped, and counts it once', async () => {
    const { player, songs, breakOff, told, now } = await startApp(os)
    player.handlePlaySong(songs[0]!, true, { newQueue: songs })
    await pass(3000)
    breakOff()
    // This is short enough that the player hasn't yet begun its own recovery, so the user's tap is
    // what resumes the song.
    await pass(100)
    expect(now()).toBe('1 rests')
    player.togglePlay()
    await pass(2000)
    expect(now()).toBe('1 plays')
    expect(player.currentTime.value).toBeGreaterThanOrEqual(4.5)
    expect(told).toEqual(['play 1'])
  })

  it('stops and clears its queue on logout, and can play again afterwards', async () => {
    const { player, songs, song, logout, now } = await startApp(os)
    player.handlePlaySong(songs[0]!, true, { newQueue: songs, source: 'mine' })
    await pass(3000)
    logout()
    await pass(8000) // the song would have ended
    expect(now()).toBe('undefined rests')
    expect(player.queue.value).toEqual([])
    player.handlePlaySong(song(4))
    await pass(1000)
    expect(now()).toBe('4 plays')
    expect(player.currentTime.value).toBeCloseTo(1, 0)
  })

  it('waits for the next page of the list if the user skips its last loaded song', async () => {
    const { player, songService, songs, now } = await startApp(os)
    vi.spyOn(songService, 'getList').mockImplementation(async () => {
      // The request begins with the song, and the skip one second later joins it instead of
      // sending another. The page thus arrives one second after the skip, within the two seconds
      // that the player is willing to wait.
      await new Promise((resolve) => setTimeout(resolve, 2000))
      return { status: 20000, data: { list: [{ id: 4, audio_url: 'https://media.test/4' }] } }
    })
    const loadConfig = { type: 'recommend' } as const
    player.handlePlaySong(songs[2]!, true, { newQueue: songs, loadConfig })
    await pass(1000)
    void player.handleNextSong()
    await pass(2000)
    expect(now()).toBe('4 plays')
  })

  it('loads the next page even while a song repeats', async () => {
    const { player, songService, songs } = await startApp(os)
    const list = [{ id: 4, audio_url: 'https://media.test/4' }]
    vi.spyOn(songService, 'getList').mockResolvedValue({ status: 20000, data: { list } })
    player.setPlaybackMode('loop')
    const loadConfig = { type: 'recommend' } as const
    player.handlePlaySong(songs[0]!, true, { newQueue: songs, loadConfig })
    await pass(100)
    expect(player.queue.value.map(({ id }) => id)).toEqual(['1', '2', '3', '4'])
  })

  it('restarts the only song if the user skips it', async () => {
    const { player, song, told } = await startApp(os)
    player.handlePlaySong(song(1), true, { queuePolicy: 'standalone' })
    await pass(5000)
    await player.handleNextSong()
    await pass(1000)
    expect(player.currentTime.value).toBeCloseTo(1, 0)
    // The skip begins a new play, so the song is counted twice. It never reached its end, so no
    // `end 1` appears.
    expect(told).toEqual(['play 1', 'play 1'])
  })

  it('continues in the new order after its list was sorted', async () => {
    const { player, playlistManager, songs, told, now } = await startApp(os)
    player.handlePlaySong(songs[0]!, true, { newQueue: songs })
    await pass(5000)
    // Song 1 moves from the first to the second place and plays on. Song 3 now follows it, where
    // the old order would have led to song 2.
    playlistManager.replaceQueuePreservingCurrent([songs[1]!, songs[0]!, songs[2]!])
    await pass(1000)
    expect(player.currentTime.value).toBeCloseTo(6, 0)
    await pass(5000)
    expect(now()).toBe('3 plays')
    expect(told).toEqual(['play 1', 'end 1', 'play 3'])
  })

  it('plays the next song if the current one is deleted, and shows its new title if it is renamed', async () => {
    const { player, songs, now } = await startApp(os)
    const shown = { metadata: { title: '' }, setActionHandler() {} }
    vi.stubGlobal('navigator', { mediaSession: shown })
    // This has to be a regular function, since an arrow function can't be called with `new`. It
    // copies the facts onto the object, so the test can read the title.
    vi.stubGlobal('MediaMetadata', function MediaMetadata(this: object, facts: object) {
      Object.assign(this, facts)
    })
    player.handlePlaySong(songs[1]!, true, { newQueue: songs })
    await pass(2000)
    songs[1]!.title = 'Rain'
    await pass(1000)
    expect([shown.metadata.title, Math.round(player.currentTime.value)]).toEqual(['Rain', 3])

    songs[1]!.isDeleted = true
    await pass(1000)
    expect(now()).toBe('3 plays')
    await player.handleNextSong()
    await pass(1000)
    // Song 3 isn't playing any more, so its removal must leave song 1 alone: one second before and
    // two after make the 3 seconds expected below.
    songs[2]!.isDeleted = true
    await pass(2000)
    expect([now(), Math.round(player.currentTime.value)]).toEqual(['1 plays', 3])
    songs[0]!.isDeleted = true
    await pass(1000)
    expect([now(), player.queue.value]).toEqual(['undefined rests', []])
    vi.unstubAllGlobals()
  })

  it('skips songs that cannot be played', async () => {
    const { player, song, now } = await startApp(os)
    const newQueue = [song(1, 'broken'), song(2, ''), song(3)]
    newQueue[1]!.audioUrl = ''
    player.handlePlaySong(newQueue[0]!, true, { newQueue })
    // The player pauses briefly before it skips a failed song. It still rests on song 1 after 400
    // ms, and has reached song 3 by 900 ms.
    await pass(400)
    expect(now()).toBe('1 rests')
    await pass(500)
    expect(now()).toBe('3 plays')
  })

  it('stays paused if the source of a paused song fails', async () => {
    const { player, songs, breakOff, now } = await startApp(os)
    player.handlePlaySong(songs[0]!, true, { newQueue: songs })
    await pass(3000)
    player.togglePlay()
    breakOff()
    await pass(2000)
    expect(now()).toBe('1 rests')
    player.togglePlay()
    await pass(1000)
    expect(player.currentTime.value).toBeGreaterThan(3)
  })

  it.each([
    { what: 'resumes it', offlineFor: 60_000, left: '1 plays' },
    { what: 'stays silent if the user has paused', pauses: true, left: '1 rests' },
    { what: 'stays silent after an hour', offlineFor: 3_600_000, left: '1 rests' },
  ])('keeps a failed song until the network returns, and then $what', async (story) => {
    const { player, songs, setNetwork, breakOff, now } = await startApp(os)
    player.handlePlaySong(songs[0]!, true, { newQueue: songs })
    await pass(3000)
    setNetwork('none')
    breakOff()
    await pass(1000)
    // While it waits for the network, the player counts as playing, so a tap on the button means
    // pause. That tap also cancels the waiting.
    expect(now()).toBe('1 plays')
    if (story.pauses) player.togglePlay()
    await pass(story.offlineFor ?? 1000)
    setNetwork('wifi')
    await pass(1000)
    expect(now()).toBe(story.left)
    // A resumed song goes on from second 3 and plays for about one more. In the other two stories
    // the position stays at 3.
    expect(Math.round(player.currentTime.value)).toBe(story.left === '1 plays' ? 4 : 3)
  })

  it('retries the same song if the phone is connected but reaches no server', async () => {
    const { player, songs, breakOff, now } = await startApp(os)
    player.handlePlaySong(songs[0]!, true, { newQueue: songs })
    await pass(3000)
    // The second wait is longer than the first: one ends between 5 and 6 seconds after the
    // failure, the other between 10 and 11.
    for (const pause of [5000, 10_000]) {
      breakOff()
      await pass(pause)
      expect([now(), player.isWaiting.value]).toEqual(['1 plays', true])
      await pass(1000)
      expect(player.isWaiting.value).toBe(false)
    }
    expect(player.currentTime.value).toBeGreaterThan(3)
  })

  it('continues with the loaded songs if the next page does not arrive', async () => {
    const { player, songService, songs, now } = await startApp(os)
    vi.spyOn(songService, 'getList').mockReturnValue(new Promise(() => {}))
    const loadConfig = { type: 'recommend' } as const
    player.handlePlaySong(songs[2]!, true, { newQueue: songs, loadConfig })
    await pass(1000)
    void player.handleNextSong()
    // The page never arrives, so the player gives up waiting after two seconds and wraps round to
    // the first loaded song.
    await pass(2500)
    expect(now()).toBe('1 plays')
  })

  it('stops after all songs have failed, and can play another one afterwards', async () => {
    const { player, song, now } = await startApp(os)
    const newQueue = [1, 2, 3].map((id) => song(id, `${id}-broken`))
    player.handlePlaySong(newQueue[0]!, true, { newQueue })
    await pass(20_000)
    expect(now()).toBe('3 rests')
    player.handlePlaySong(song(4))
    await pass(100)
    expect(now()).toBe('4 plays')
  })

  it('lets the last song finish after the sleep timer, and starts no other', async () => {
    const { player, timer, songs, now } = await startApp(os)
    timer.start(1, true)
    await pass(55_000)
    player.handlePlaySong(songs[0]!, true, { newQueue: songs })
    // The song starts at second 55 and the timer runs out at 60, so at 64 the song is in its extra
    // time. It ends at about 65, and nothing may follow.
    await pass(9000)
    expect(now()).toBe('1 plays')
    await pass(10_000)
    expect(now()).toBe('1 rests')

    player.togglePlay()
    await pass(100)
    expect(now()).toBe('1 plays')
    expect(timer.active.value).toBe(false)
  })

  it.each([false, true])(
    'plays no other song if one fails when the sleep timer ends (finish the song: %s)',
    async (finish) => {
      const { player, timer, song, now } = await startApp(os)
      const newQueue = [song(1), song(2, 'broken'), song(3)]
      timer.start(1, finish)
      // The timer ends 100 ms after the broken song starts, which is before the player would skip
      // it. The skip must then find the timer ended and start nothing.
      await pass(59_900)
      player.handlePlaySong(newQueue[1]!, true, { newQueue })
      await pass(10_000)
      expect(now()).toBe('2 rests')
    },
  )
})

it('stays silent if the user pauses while the next song is loading', async () => {
  const { player, songService, song, now } = await startApp('ios')
  const getList = vi.spyOn(songService, 'getList').mockImplementation(async () => {
    await new Promise((resolve) => setTimeout(resolve, 15_000))
    return { status: 20000, data: { list: [{ id: 2, audio_url: 'https://media.test/2' }] } }
  })
  const loadConfig = { type: 'recommend' } as const
  player.handlePlaySong(song(1), true, { newQueue: [song(1)], loadConfig })
  // The song ends after about 10 seconds and the page needs 15, so the pause falls in between. It
  // cancels the waiting change, and the page that arrives later only lengthens the queue.
  await pass(12_000)
  player.pause()
  await pass(5000)
  expect(getList).toHaveBeenCalledTimes(1)
  expect([now(), player.queue.value.length]).toEqual(['1 rests', 2])
})

it('stops and clears its queue when minor mode is switched on', async () => {
  const { player, songs, now } = await startApp('android')
  // Imported after `startApp`, so that it is the same copy of the module that the player watches.
  // An import at the top would switch another copy.
  const { saveMinorModeState } = await import('../useMinorMode')
  player.handlePlaySong(songs[0]!, true, { newQueue: songs })
  await pass(1000)
  saveMinorModeState({ enabled: true })
  await pass(1000)
  expect(now()).toBe('undefined rests')
  expect(player.queue.value).toEqual([])
})

it('stops after many failures, even if the feed keeps loading more songs', async () => {
  const { player, songService, song, now } = await startApp('ios')
  // Page 1 holds the songs 1 to 20, page 2 the songs 21 to 40, and so on, so no ID occurs twice as
  // the feed grows.
  const broken = (page: number) =>
    Array.from({ length: 20 }, (_, place) => song(20 * page + place - 19, 'broken'))
  vi.spyOn(songService, 'getList').mockImplementation(async (query) => {
    const list = broken(Number(query?.page)).map(({ id, audioUrl }) => ({
      id,
      audio_url: audioUrl,
    }))
    return { status: 20000, data: { list } }
  })
  const newQueue = broken(1)
  player.handlePlaySong(newQueue[0]!, true, { newQueue, loadConfig: { type: 'recommend' } })
  await pass(60_000)
  // The limit of failures is capped at one page. Without that cap it would grow with each loaded
  // page, and the player would keep trying.
  expect(now()).toBe('20 rests')
})

it('uses the background player if the media session cannot start', async () => {
  const { player, songs, told, setOutcome, now } = await startApp('android')
  setOutcome('player', 'broken')
  player.setPlaybackRate(1.5)
  player.handlePlaySong(songs[0]!, true, { newQueue: songs, startTime: 4 })
  await pass(1000)
  expect(now()).toBe('1 plays')
  // One second at a rate of 1.5 moves the song from 4 to 5.5. The remaining 4.5 take 3 seconds, so
  // song 2 plays well before the next check.
  expect(player.currentTime.value).toBeCloseTo(5.5, 0)
  await pass(6000)
  expect(now()).toBe('2 plays')
  expect(told).toEqual(['play 1', 'end 1', 'play 2'])
})
