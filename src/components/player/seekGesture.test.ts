/*
 * Drives the seek gesture by hand: a test calls `press`, then `release` or `cancel`, with made-up
 * pointer events. `told` lists the calls to the player in order. Nothing reacts to a seek, so a
 * test moves `currentTime` itself to play the part of the player that arrives, or leaves it alone
 * for one that doesn't.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { effectScope, nextTick, ref, shallowRef } from 'vue'
import { findProgressMarks } from './progressMarks'
import { useSeekGesture } from './seekGesture'

beforeEach(() => void vi.useFakeTimers())

/** A song of three minutes on a bar of 180 px, so that a px is a second. */
function setUp() {
  const currentTime = ref(10)
  const told: string[] = []
  const track = { getBoundingClientRect: () => ({ left: 0, width: 180 }) } as HTMLElement
  const gesture = effectScope().run(() =>
    useSeekGesture({
      track: shallowRef(track),
      currentTime: () => currentTime.value,
      duration: () => 180,
      marks: ref(findProgressMarks(180, [{ start: 60, end: 90 }])),
      isReadonly: () => false,
      on: {
        start: () => told.push('start'),
        // Not listed, since `press` already reports a move and it would turn up in every expected
        // list.
        move: () => {},
        seek: (seconds) => told.push(`seek ${seconds.toFixed(1)}`),
        end: () => told.push('end'),
      },
    }),
  )!
  const finger = (clientX: number) => {
    // `press` captures the pointer on this element, so the method has to exist; `isPrimary` and
    // `button` get the event past its first check.
    const currentTarget = { setPointerCapture() {} }
    return { clientX, isPrimary: true, button: 0, currentTarget } as unknown as PointerEvent
  }
  const shown = () => (gesture.percent.value / 100) * 180
  return { ...gesture, currentTime, told, finger, shown }
}

it.each([
  { at: 59, seek: '60.0' }, // caught by the highlight
  { at: 58.7, seek: '58.7' },
])('a finger lifted at $at s sends the player to $seek s', ({ at, seek }) => {
  // The finger goes down at 20 and is lifted elsewhere, so the seek has to use the place of the
  // release. The mark at 60 catches within 1.2 s: 59 is near enough, 58.7 is not.
  const { press, release, finger, told } = setUp()
  press(finger(20))
  release(finger(at))
  expect(told).toEqual(['start', `seek ${seek}`, 'end'])
})

it('the bar stays where the finger left it until the player has reached that position', async () => {
  const { press, release, finger, shown, currentTime } = setUp()
  press(finger(120))
  release(finger(120))
  currentTime.value = 11 // still the old position
  await nextTick()
  expect(shown()).toBeCloseTo(120)
  // Within 0.5 s of the target of 120, so the hold ends and the bar shows the player's own time
  // again.
  currentTime.value = 120.4
  await nextTick()
  expect(shown()).toBeCloseTo(120.4)
})

it('the bar returns to the song’s position if the player doesn’t seek in time or the touch is cancelled', () => {
  const { press, release, cancel, finger, shown, told } = setUp()
  press(finger(120))
  release(finger(120))
  // The longest hold runs out while the player is still at 10.
  vi.advanceTimersByTime(3000)
  expect(shown()).toBeCloseTo(10)

  told.length = 0
  press(finger(40))
  cancel()
  // No seek between start and end: a cancelled touch leaves the player where it was.
  expect([...told, shown()]).toEqual(['start', 'end', 10])
})
