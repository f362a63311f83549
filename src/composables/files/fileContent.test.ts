/*
 * Runs the helpers for names, text, hashes and collections on tables of inputs and expected
 * results. They are plain functions, so the clock, which supplies the name when no letter or digit
 * is left, is the one thing that has to be faked.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { collectionForExtension, contentHash32, prepareText, safeFileName } from './fileContent'

// Gives the real clock back, which the file name cases replace.
afterEach(() => void vi.useRealTimers())

it.each([
  ['Лето / лето: 10%?', 'Лето_лето_10'],
  ['गीत ก้าว أغنية', 'गीत_ก้าว_أغنية'],
  ['__a -- b__c-', 'a_--_b_c'],
  ['con', 'file_con'],
  ['x'.repeat(100), 'x'.repeat(80)],
  [`${'x'.repeat(79)}𠮷`, 'x'.repeat(79)],
  ['?!', '1700000000000'],
  [undefined, '1700000000000'],
])('the file name "%s" becomes "%s"', (wanted, expected) => {
  // Stops the clock, so that the fallback name is known. In the case with 𠮷, the cut at 80 units
  // would halve that character, so 79 remain.
  vi.useFakeTimers({ now: 1_700_000_000_000 })
  expect(safeFileName(wanted)).toBe(expected)
})

it.each([
  [{ extension: 'lrc', isText: true }, 'a\r\nb\rc\n', '\uFEFFa\r\nb\rc\n'],
  [{ extension: 'lrc', isText: true }, '\uFEFFa', '\uFEFFa'],
  [{ extension: 'TXT', isText: true, addUtf8Bom: false }, 'a', 'a'],
  [{ extension: 'txt' }, 'a', 'a'],
  [{ extension: 'csv', lineEnding: 'crlf' as const }, 'a\r\nb\rc\n', 'a\r\nb\r\nc\r\n'],
])('prepares a text with the options %o', (options, content, expected) => {
  expect(prepareText(content, options)).toBe(expected)
})

it('hashes a text to eight hexadecimal digits', () => {
  expect(['', 'abc'].map(contentHash32)).toEqual(['811c9dc5', '1a47e90b'])
})

it.each([
  ['WAV', 'audio'],
  ['mov', 'video'],
  ['heic', 'image'],
  ['mid', 'download'],
])('saves .%s files in the collection "%s"', (extension, collection) => {
  expect(collectionForExtension(extension)).toBe(collection)
})
