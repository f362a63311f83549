/*
 * Runs the background engine against a fake system player, to pin down what it does when a phone
 * ignores commands, sends late events or begins at a wrong position. The fake's paused and
 * currentTime change only when a test sets them or calls tell, which also emits an event to the
 * engine. Each test gets a new fake and engine, and what the engine passes on is collected as text
 * in told. Fake timers let the tests step through repeats and polling.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { resetDevice, setDeviceProfile } from '@/runtime/device'
import { createEventBus } from '@/runtime/events'
import { type PlayerEvent, type PlayerEventDetail, getBackgroundPlayer } from '@/runtime/audio'
import { mapSong } from '@/services/songMapper'
import { createBackgroundEngine } from './backgroundEngine'

vi.mock('@/runtime/audio', { spy: true })

/** The system's player as difficult phones have it: it does only what the test says. */
function createDifficultSound() {
  const events = createEventBus<Record<PlayerEvent, PlayerEventDetail>>()
  return {
    paused: true,
    currentTime: 0,
    duration: 60,
    playbackRate: 1,
    on: events.on,
    play: vi.fn<() => Promise<void>>().mockResolvedValue(undefined),
    pause() {},
    seek: vi.fn<(seconds: number) => void>(),
    tell(event: PlayerEvent, position: number) {
      this.currentTime = position
      events.emit(event, { position, duration: this.duration })
    },
  }
}

const song = mapSong({ id: 7, audio_url: 'https://media.test/7' })
let sound: ReturnType<typeof createDifficultSound>
let engine: ReturnType<typeof createBackgroundEngine>
let told: string[]

function start(startTime = 0): void {
  engine.start({
    song,
    startTime,
    queue: [song],
    source: 'mine',
    mode: 'sequence',
    autoPlay: true,
    keepPosition: false,
    playSession: 1,
  })
}

beforeEach(() => {
  vi.useFakeTimers()
  resetDevice()
  sound = createDifficultSound()
  vi.mocked(getBackgroundPlayer).mockReturnValue(sound as never)
  engine = createBackgroundEngine()
  told = []
  for (const name of ['play', 'pause', 'timeupdate'] as const) {
    engine.events.on(name, ({ position }) => told.push(`${name} ${position}`))
  }
})
afterEach(() => {
  // Drops repeats of the play command that are still waiting, while the fake timers that hold them
  // are in place.
  engine.pause()
  vi.useRealTimers()
})

// The first command goes out at once and repeats are due after 120, 700 and 1600 ms. A paused
// phone gets all four. One that stands still gets three, since the check at 120 ms is too early to
// judge that. A position of 0.1 counts as progress, so nothing is repeated.
it.each([
  { phone: 'ignores the play command', paused: true, position: 0, commands: 4 },
  { phone: 'accepts it but does not progress', paused: false, position: 0, commands: 3 },
  { phone: 'plays', paused: false, position: 0.1, commands: 1 },
])('sends $commands play command(s) to a phone that $phone', ({ paused, position, commands }) => {
  start()
  Object.assign(sound, { paused, currentTime: position })
  vi.advanceTimersByTime(10_000)
  expect(sound.play).toHaveBeenCalledTimes(commands)
})

it('ignores a late pause event of the previous song', () => {
  start()
  // No play event has come yet, so this pause is taken for the previous song's and dropped. The
  // one at 3 follows a play event and is passed on.
  sound.tell('pause', 42)
  sound.paused = false
  sound.tell('play', 0)
  sound.paused = true
  sound.tell('pause', 3)
  expect(told).toEqual(['play 0', 'pause 3'])
})

// No time passes here, so a song begun at 0 may be at 0.5 at most: 42 is rewound and not reported,
// 0.3 is passed on. A start at 40 isn't checked.
it.each([
  { startTime: 0, position: 42, seeks: [[0]], tells: [] },
  { startTime: 0, position: 0.3, seeks: [], tells: ['timeupdate 0.3'] },
  { startTime: 40, position: 42, seeks: [], tells: ['timeupdate 42'] },
])('a start at $startTime with a first position of $position leads to the seeks $seeks', (row) => {
  start(row.startTime)
  sound.tell('timeupdate', row.position)
  expect([sound.seek.mock.calls, told]).toEqual([row.seeks, row.tells])
})

it('reads the position itself on an iPhone until the first position event', () => {
  setDeviceProfile({ os: 'ios' })
  start()
  sound.paused = false
  sound.tell('play', 0)
  sound.currentTime = 0.2
  vi.advanceTimersByTime(200)
  sound.tell('timeupdate', 0.3)
  vi.advanceTimersByTime(1000)
  expect(told).toEqual(['play 0', 'timeupdate 0.2', 'timeupdate 0.3'])
})
