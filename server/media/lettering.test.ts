/*
 * Lays out sample texts and looks at the glyphs that come back: none may be glyph 0, which fonts
 * keep for missing characters, and mixed Arabic lines must have the right order.
 */
import { expect, it } from 'vitest'
import { localeDisplayNames } from '@/locales/languages'
import { layOut } from './lettering'

it.each([...Object.values(localeDisplayNames), '戀愛證書', '똠얌', 'Nguyễn ❤️ 🌧️ ♪ ★'])(
  'has a font for every sign of "%s"',
  (text) => {
    const missing = layOut(text).glyphs.filter(({ glyph }) => glyph.id === 0)
    expect(missing.flatMap(({ glyph }) => glyph.codePoints)).toEqual([])
  },
)

it('sets Arabic words from right to left, and numbers and foreign words in their own order', () => {
  const { glyphs } = layOut('بيت (OK 26) ٢٦')
  // Glyphs come in the order they are seen, so Arabic letters stand reversed here.
  const seen = glyphs.map(({ glyph }) => String.fromCodePoint(...glyph.codePoints)).join('')
  expect(seen).toBe('٢٦ (OK 26) تيب')
})
