import { expect, it } from 'vitest'
import { setLocalePreference } from '@/locales/translate'
import { addStyleOption, normalizeStyleCommas, type StyleOption, suggestStyles } from './styleText'

const option = (label_en: string, label_zh = ''): StyleOption => ({
  id: label_en,
  label_en,
  label_zh,
})

it.each([
  { text: 'rock', result: 'rock,Pop' },
  { text: '', result: 'Pop' },
  { text: 'slow， POP', result: 'slow,POP' },
  { text: 'slow; ', result: 'slow;  Pop' },
])('adds "Pop" to "$text"', ({ text, result }) => {
  setLocalePreference('en')
  expect(addStyleOption(text, option('Pop'))).toBe(result)
})

it('joins what commas part, and leaves other separators', () => {
  expect(normalizeStyleCommas('pop ， piano; low\nslow')).toBe('pop,piano; low\nslow')
})

it('suggests three styles that the text does not name in any language', () => {
  const options = [
    option('Pop', '流行'),
    option('Folk'),
    option('Jazz'),
    option('Soul'),
    option('Rap'),
  ]
  const catalog = { categories: [{ id: 'genre', label_en: '', label_zh: '', options }] }
  const found = suggestStyles(catalog, '流行，FOLK').map(({ id }) => id)
  expect(found).toEqual(['Jazz', 'Soul', 'Rap'])
})
