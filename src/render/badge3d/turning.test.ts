/*
 * Drives the turning with a clock moved by hand, 16 ms a frame, and reads the angles it leaves in
 * `current`. `turned` returns them after a number of frames, with room for finger movements
 * beforehand.
 */
import { expect, it } from 'vitest'
import { createTurning } from './turning'

function turned(
  frames: number,
  turnsAlone: boolean,
  before?: (turning: ReturnType<typeof createTurning>) => void,
) {
  let time = 0
  const turning = createTurning(() => time)
  turning.begin(false)
  before?.(turning)
  for (let frame = 0; frame < frames; frame++) turning.step((time += 16), turnsAlone)
  return turning.current
}

it('a medal starts to turn by itself after a while, unless that is switched off', () => {
  // 80 frames are 1,280 ms, just short of the 1,400 ms of rest that come first.
  expect(turned(80, true).y).toBe(0)
  expect(turned(300, true).y).toBeGreaterThan(0.4)
  expect(turned(300, false).y).toBe(0)
})

it('a medal follows the finger up to a limit, and goes on turning after the release', () => {
  const { x, y } = turned(120, false, (turning) => {
    turning.hold()
    turning.drag(200, 500)
    turning.release()
  })
  // The drag asks for a tilt of 0.035 + 1.5, far beyond the limit.
  expect(x).toBeLessThanOrEqual(0.38)
  expect(y).toBeGreaterThan(0.8)
})

it('a medal stops swinging into place as soon as a finger holds it', () => {
  let time = 0
  const turning = createTurning(() => time)
  turning.begin(true)
  turning.step((time = 200), true)
  const held = { ...turning.current }
  expect(Math.abs(held.y)).toBeGreaterThan(0.1)
  turning.hold()
  turning.step((time = 216), true)
  expect(turning.current).toEqual(held)
})
