/*
 * Checks the palette, the hash and the finished backgrounds through their text output. The
 * expected colours are worked out from the lightness and saturation limits in `ambientPalette`.
 */
import { describe, expect, it } from 'vitest'
import { ambientPalette, hashText, paintPlayerGround } from './playerGround'

describe('the colours around a cover', () => {
  // Grey 40 has a lightness of 0.157, which is raised to 0.44, and 0.44 × 255 rounds to 112. The
  // violet's saturation of 0.895 is cut to 0.78.
  it.each([
    ['a dark grey stays grey and becomes light enough', '40, 40, 40', '112, 112, 112'],
    ['a violet keeps its hue', '139, 92, 246', '143, 102, 236'],
    ['a colour with only two channels becomes the default grey', '139, 92', '87, 87, 87'],
    ['a colour with a word in it becomes the default grey', 'red, 92, 246', '87, 87, 87'],
  ])('%s', (_, color, primary) => {
    expect(ambientPalette(color).primary).toBe(primary)
  })

  it('are all grey for a grey cover', () => {
    for (const color of Object.values(ambientPalette('40, 40, 40'))) {
      // A grey has three equal channels, so the set keeps one value.
      expect(new Set(color.split(', ')).size).toBe(1)
    }
  })
})

describe('the light behind a player', () => {
  it('depends on a standard FNV-1a hash', () => expect(hashText('a')).toBe(0xe40c292c))

  it('is always the same for a cover, but differs between two covers of the same colour', () => {
    const ground = paintPlayerGround('139, 92, 246', 'one.webp')
    expect(paintPlayerGround('139, 92, 246', 'one.webp')).toEqual(ground)
    expect(paintPlayerGround('139, 92, 246', 'two.webp').nearGlow).not.toBe(ground.nearGlow)
  })
})
