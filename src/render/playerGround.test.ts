import { describe, expect, it } from 'vitest'
import { ambientPalette, hashText, paintPlayerGround } from './playerGround'

describe('the colours around a cover', () => {
  it.each([
    ['a dark grey stays grey and becomes light enough', '40, 40, 40', '112, 112, 112'],
    ['a violet keeps its hue', '139, 92, 246', '143, 102, 236'],
    ['two channels cannot be read', '139, 92', '87, 87, 87'],
    ['a word cannot be read', 'red, 92, 246', '87, 87, 87'],
  ])('%s', (_, color, primary) => {
    expect(ambientPalette(color).primary).toBe(primary)
  })

  it('are all grey for a grey cover', () => {
    for (const color of Object.values(ambientPalette('40, 40, 40'))) {
      expect(new Set(color.split(', ')).size).toBe(1)
    }
  })
})

describe('the light behind a player', () => {
  it('hashes as published', () => expect(hashText('a')).toBe(0xe40c292c))

  it('is the same for a song each time, and differs between two covers of one colour', () => {
    const ground = paintPlayerGround('139, 92, 246', 'one.webp')
    expect(paintPlayerGround('139, 92, 246', 'one.webp')).toEqual(ground)
    expect(paintPlayerGround('139, 92, 246', 'two.webp').nearGlow).not.toBe(ground.nearGlow)
  })
})
