/*
 * Checks how tags join a free text, how the style of an older draft is written out, and which
 * styles are suggested. Tests whose result depends on the language set it first.
 */
import { expect, it } from 'vitest'
import { setLocalePreference } from '@/locales/translate'
import {
  addStyleOption,
  formatStyleSummary,
  normalizeStyleCommas,
  type StyleOption,
  suggestStyles,
} from './styleText'

/**
 * The id equals the English label, so that expectations can name styles by it.
 */
const option = (label_en: string, label_zh = ''): StyleOption => ({
  id: label_en,
  label_en,
  label_zh,
})

// 'slow， POP' already names Pop in other letters, so only its comma changes. 'slow; ' ends in a
// separator and gets a space instead of a comma, which makes two spaces.
it.each([
  { text: 'rock', result: 'rock,Pop' },
  { text: '', result: 'Pop' },
  { text: 'slow， POP', result: 'slow,POP' },
  { text: 'slow; ', result: 'slow;  Pop' },
])('"$text" becomes "$result" when the style "Pop" is added', ({ text, result }) => {
  setLocalePreference('en')
  expect(addStyleOption(text, option('Pop'))).toBe(result)
})

it('adds the text for the music model, or in Chinese the name of the style', () => {
  const pop = { ...option('Pop', '流行'), prompt_en: 'dance pop' }
  setLocalePreference('en')
  expect(addStyleOption('', pop)).toBe('dance pop')
  setLocalePreference('zh-Hans')
  expect(addStyleOption('', pop)).toBe('流行')
})

it('writes the style of an older draft as text', () => {
  setLocalePreference('en')
  const catalog = {
    categories: [{ id: 'genre', label_en: '', label_zh: '', options: [option('Pop')] }],
  }
  // 'gone' isn't in the catalogue, so its id is shown, and the empty meter is left out.
  const style = { preset_ids: ['Pop', 'gone'], bpm: 92, meter: null, custom_text: ' soft ' }
  expect(formatStyleSummary(style, catalog)).toBe('Pop, gone, 92 BPM, soft')
})

it('unifies commas and removes the spaces around them, but keeps other separators', () => {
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
  // The Chinese label rules out Pop, and case doesn't matter for Folk.
  const found = suggestStyles(catalog, '流行，FOLK').map(({ id }) => id)
  expect(found).toEqual(['Jazz', 'Soul', 'Rap'])
})
