/*
 * Checks a frame's height and orientation: 1:5 would need 500 percent but stops at 240, and
 * unusable ratios get 160.
 */
import { expect, it } from 'vitest'
import { frameOf } from './filmFrame'

it.each([
  ['9:16', 177.8, false],
  ['16:9', 56.3, true],
  ['1:1', 100, true],
  ['1:5', 240, false],
  ['wide', 160, false],
  ['0:9', 160, false],
])('gives a film of %s a height of %d percent of its width', (ratio, height, isLandscape) => {
  const frame = frameOf(ratio)
  expect(frame.height).toBeCloseTo(height, 0)
  expect(frame.isLandscape).toBe(isLandscape)
})
