/*
 * Checks the engraved name's fit against a mock context of fixed letter widths, and pins values of
 * the metal grain for three sets of grain settings.
 */
import { expect, it } from 'vitest'
import { fitTextToWidth } from './fitText'
import { grainPixels } from './textures'

/** Letters that are half as wide as they are high. */
const context = () => ({
  font: '600 104px serif',
  measureText(text: string) {
    return { width: [...text].length * 0.5 * Number(/(\d+)px/.exec(this.font)![1]) }
  },
})

// At 84px a letter takes 42, so 720 holds 17: 14 letters and three dots. The 16 letters of the
// second name take 832 at 104px, which gives 104 * 720 / 832 = 90.
it.each([
  { name: 'Mara Lindqvis', text: 'Mara Lindqvis', fontSize: 104 },
  { name: 'Mara Lindqvist-X', text: 'Mara Lindqvist-X', fontSize: 90 },
  { name: 'Mara Lindqvist-Sandström', text: 'Mara Lindqvist...', fontSize: 84 },
  { name: '🎵'.repeat(20), text: `${'🎵'.repeat(14)}...`, fontSize: 84 },
])('engraves $name as $text', ({ name, text, fontSize }) => {
  const fitted = fitTextToWidth(context(), name, { maxWidth: 720, minFontSize: 84 })
  expect(fitted).toMatchObject({ text, fontSize })
})

it.each([
  [[8128, 50, 88, 168] as const, [106, 110, 131]],
  [[4117, 48, 88, 168] as const, [106, 130, 144]],
  [[9277, 44, 90, 166] as const, [109, 118, 139]],
])('gives metal the same grain on every phone: %j', (grain, first) => {
  const pixels = grainPixels(grain)
  expect([pixels[0], pixels[4], pixels[8]]).toEqual(first)
})
