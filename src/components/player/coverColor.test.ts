/*
 * Checks which cover colour texts can be read, and how dark colours are lightened for marks.
 */
import { expect, it } from 'vitest'
import { accentForCoverColor, readCoverColor } from './coverColor'

it.each([
  ['#abc', '170, 187, 204'],
  ['#8B5CF6', '139, 92, 246'],
  ['12, 34, 56', '12, 34, 56'],
  ['#abcd', undefined],
])('reads the cover colour %s as %s', (text, color) => expect(readCoverColor(text)).toBe(color))

// Luminance 10 is below 40, so each channel goes 70 % of the way to 255: 10 + 245 × 0.7 = 181.5,
// rounded to 182. At 60 it goes 40 %.
it.each([
  ['10, 10, 10', '182, 182, 182'],
  ['60, 60, 60', '138, 138, 138'],
  ['200, 50, 50', '200, 50, 50'],
  ['139, 92, 246', '167, 139, 250'],
  ['12, 34', '167, 139, 250'],
])('for the cover colour %s, marks on a dark sheet have the colour %s', (color, accent) =>
  expect(accentForCoverColor(color)).toBe(accent),
)
