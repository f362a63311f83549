/*
 * Tests the checks that translated messages pass before they are saved. Some tests feed made-up
 * messages to a single rule and compare the exact wording of the fault. Others run the same rules
 * over the real messages of all languages, so they fail as soon as one of those breaks a rule.
 * Both batches that are read in hold a fault on purpose, because a batch without one would be
 * saved among the real translations.
 */
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, expect, it } from 'vitest'
import { supportedLocales } from '../../src/locales/languages'
import { takeBatch } from './batches'
import { describeFaults, voices } from './faults'
import { describeDialogFaults, readFirstDialog } from './firstDialog'
import { notesFor } from './notes'
import { findChangedEnglish, judge } from './outdated'
import { findTranslationFault } from './rules'
import { englishMessages, findMisplaced, readTranslation } from './store'
import { findVoiceFault } from './voice'

/**
 * Holds the batch files of the tests below, and is removed after the last one.
 */
const folder = mkdtempSync(join(tmpdir(), 'qova-locales-'))
afterAll(() => rmSync(folder, { recursive: true, force: true }))

// Each row holds the translation, the English and the expected fault, or undefined if there is
// none. The first row shows that placeholders may change their order.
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
  ['Ab https://a.example', 'From https://', 'lacks https://'],
  ['<b>Sichern</b>', 'Save', 'holds markup: "<b"'],
  ['Cafe\u0301', 'Café', 'is not in Unicode form NFC'],
  ['eins zwei', 'one\ntwo', 'has 1 lines where the English has 2'],
])('judges %j as a translation of %j', (message, english, fault) => {
  expect(findTranslationFault(message, english)).toBe(fault)
})

it('refuses a batch that contains a fault, and changes nothing', () => {
  const file = join(folder, 'ja-001.json')
  const before = readTranslation('ja')
  // The first message is fine and the second isn't. Comparing the whole translation afterwards
  // shows that the good one wasn't saved either.
  writeFileSync(file, JSON.stringify({ 'common.cancel': '取消', 'common.save': '{value1}' }))

  const { faults } = takeBatch('ja', file)

  expect(faults).toEqual(['ja: common.save holds {value1}, which the English has not'])
  expect(readTranslation('ja')).toEqual(before)
})

it('reads a text batch by the numbers of its messages', () => {
  const file = join(folder, 'ja-002.txt')
  // The numbers in the text file count the keys of the JSON file beside it, from 1. Line "2 保存"
  // therefore belongs to `x`, and the fault that names `x` proves it.
  writeFileSync(file.replace('txt', 'json'), JSON.stringify({ 'common.cancel': 'Cancel', x: '' }))
  writeFileSync(file, '2 保存\n')
  expect(takeBatch('ja', file).faults).toEqual(['ja: x belongs to no key'])
})

it('finds no fault in any message of any language', () => {
  // English has no voice, so it takes another path through `describeFaults`: it is checked for its
  // placeholders instead of being compared with an original.
  const faults = supportedLocales.flatMap((locale) =>
    describeFaults(locale, locale === 'en' ? englishMessages : readTranslation(locale)),
  )
  expect(faults).toEqual([])
})

it('requires an explanation of numbered placeholders, and passes it on to translators', () => {
  // Both messages have two numbered placeholders, but only the first has an explanation, so only
  // the second is reported.
  const faults = describeFaults('en', [
    ['membership.banner.expires_on', '{value1} expires {value2}'],
    ['common.save', '{value1} saves {value2}'],
  ])
  expect(faults).toEqual([expect.stringContaining('common.save needs names')])

  const notes = notesFor(voices.get('ja')!, ['membership.banner.expires_on'], new Map(), new Map())
  expect(notes).toContain('(value1: a date; value2: " · " and the plan, or nothing)')
})

it('requires the first privacy dialog to name the documents as the settings do', () => {
  expect(supportedLocales.flatMap((locale) => describeDialogFaults(locale))).toEqual([])
  // Only the title is replaced, so exactly one fault may appear. It shows the name in lower case,
  // because names are compared in that form.
  const former = { ...readFirstDialog('it'), 'nativePrivacy.title': 'Termini e privacy' }
  expect(describeDialogFaults('it', former)).toEqual([
    'it: nativePrivacy.title should name "condizioni d’uso", as the settings do',
  ])
})

it('finds no fault in the fixed wordings of any language', () => {
  // An export saves these wordings without checking them, so a fault in them has to show here.
  const faults = [...voices].flatMap(([locale, { settled }]) =>
    describeFaults(locale, Object.entries(settled)),
  )
  expect(faults).toEqual([])
})

it.each([
  ['ru', 'Hello', 'Привет, ёж', 'holds "ё"'],
  ['ar', 'Loading...', 'جاري الحفظ', 'should close with "..."'],
  ['km', 'Hello', 'កំពុង…', 'should close with no mark'],
  ['zh-Hans', 'See GB/T 35273-2020, please', '见 GB/T 35273-2020，谢谢', undefined],
] as const)('checks the voice of %s: %j as %j', (locale, english, message, fault) => {
  expect(findVoiceFault(voices.get(locale)!, '', message, english)).toBe(fault)
})

it('keeps each translation in the area of its English message', () => {
  // That command moves such translations to the area of their English key.
  expect(findMisplaced(), 'Run "npm run locales"').toEqual([])
})

it('notes the translations of a changed message, and drops those that no longer fit', () => {
  const key = 'common.http_request_failed'
  const fits = 'Fehler {status}.'
  const translations = new Map([
    ['de', new Map([[key, fits]])],
    ['fr', new Map([[key, 'Erreur.']])],
    ['it', new Map<string, string>()],
  ] as const)
  // The French text lacks `{status}` and is dropped as unfit. The German one has it, so it stays
  // and is noted as outdated. Italian has no translation and appears in neither list.
  const judged = judge(key, 'It failed', undefined, translations)
  expect(judged).toEqual({ unfit: ['fr'], note: { former: 'It failed', locales: ['de'] } })

  // Here the former text equals the present English, as when a change has been taken back. The
  // translations fit again, so the note goes.
  const back = { former: englishMessages.get(key)!, locales: ['de' as const] }
  expect(judge(key, 'It failed', back, translations).note).toBeUndefined()
})

it('finds no English message that has changed since the last check', () => {
  // The same command takes in changed English messages and notes which translations they concern.
  expect(findChangedEnglish(), 'Run "npm run locales"').toEqual([])
})
