import { execFileSync } from 'node:child_process'
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, expect, it } from 'vitest'
import { findFault, findTranslationFault } from './rules'
import { englishMessages, findMisplaced, readTranslation, translatedLocales } from './store'

const folder = mkdtempSync(join(tmpdir(), 'qova-locales-'))
afterAll(() => rmSync(folder, { recursive: true, force: true }))

it.each([
  ["{value2} von {value1} {'@'}", "{value1} of {value2} {'@'}", undefined],
  ['', 'Save', 'is empty'],
  ['{value1}', '{value1} of {value2}', 'lacks {value2}'],
  ['{name} {value1}', '{value1}', 'mixes numbered placeholders with named ones'],
  ['{value1} {value3}', '{value1}', 'holds {value3}, which the English has not'],
  ['{value1} {value1}', '{value1}', 'holds {value1} twice'],
  ['mia@qova', "mia{'@'}qova", 'holds a bare "@"'],
  [
    'Más: https://www.qova.example/socios/a',
    'More: https://www.qova.example/partners/a',
    'lacks https://www.qova.example/partners/a',
  ],
  ["mia{'#'}qova", 'mia', 'holds a bare "{"'],
  ['Cafe\u0301', 'Café', 'is not in Unicode form NFC'],
  ['eins zwei', 'one\ntwo', 'has 1 lines where the English has 2'],
])('judges %j as a translation of %j', (message, english, fault) => {
  expect(findTranslationFault(message, english)).toBe(fault)
})

it('refuses a batch that holds a fault, and changes nothing', () => {
  const file = join(folder, 'ja-001.json')
  const before = readTranslation('ja')
  writeFileSync(file, JSON.stringify({ 'common.cancel': '取消', 'common.save': '{value1}' }))
  const run = () =>
    execFileSync('npm', ['run', '-s', 'locales', 'import', 'ja', file], { stdio: 'pipe' })

  expect(run).toThrow('ja: common.save holds {value1}, which the English has not')
  expect(readTranslation('ja')).toEqual(before)
})

it('finds no fault in any message of any language', () => {
  const faults = [...englishMessages].flatMap(([key, message]) => findFault(message) && key)
  for (const locale of translatedLocales) {
    for (const [key, message] of readTranslation(locale)) {
      if (findTranslationFault(message, englishMessages.get(key)!)) faults.push(`${locale}: ${key}`)
    }
  }
  expect(faults.filter(Boolean)).toEqual([])
})

it('keeps each translation in the area of its English message', () => {
  expect(findMisplaced()).toEqual([]) // if not: npm run locales
})
