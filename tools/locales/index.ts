/**
 * `npm run locales`: shows how complete each language is, and every message that breaks a rule.
 * `npm run locales hints ja`: shows messages that deserve a second look.
 * `npm run locales export ja FOLDER`: writes untranslated messages in batches, with notes for translators.
 * `npm run locales import ja FILE …`: reads the batches back. A batch with a fault is refused as a whole. In place of
 *   `ja-song.json`, `ja-song.txt` also works. Its lines begin with the numbers from the notes.
 * `npm run locales keep KEY …`: confirms that the translations of a changed English message still fit.
 */
import { mkdirSync, writeFileSync } from 'node:fs'
import { basename, join } from 'node:path'
import { takeBatch } from './batches'
import { describeFaults, voices } from './faults'
import { describeDialogFaults } from './firstDialog'
import { findPlaces, notesFor } from './notes'
import { isLocale, type Locale, supportedLocales } from '../../src/locales/languages'
import {
  englishMessages,
  followEnglishKeys,
  keys,
  readEnglishAreas,
  readTranslation,
  saveMessages,
  translatedLocales,
} from './store'
import { clearNotes, followChangedEnglish, readNotes } from './outdated'
import { findStrayTerms } from './voice'

function messagesOf(locale: Locale): Map<string, string> {
  return locale === 'en' ? englishMessages : readTranslation(locale)
}

function check(): void {
  const moved = followEnglishKeys()
  if (moved.length > 0) console.log(`Moved along with the English keys: ${moved.join(', ')}`)
  const changed = followChangedEnglish()
  if (changed.length > 0) console.log(`Changed in English: ${changed.join(', ')}`)
  console.log(`${keys.length} messages in English`)
  const notes = [...readNotes().values()]
  for (const locale of translatedLocales) {
    const missing = keys.length - readTranslation(locale).size
    const outdated = notes.filter((note) => note.locales.includes(locale)).length
    const states = [missing && `${missing} still English`, outdated && `${outdated} outdated`]
    console.log(locale.padEnd(8) + (states.filter(Boolean).join(', ') || 'complete'))
  }
  const faults = (locale: Locale) => [
    ...describeFaults(locale, messagesOf(locale)),
    ...describeDialogFaults(locale),
  ]
  fail(supportedLocales.flatMap(faults))
}

function exportBatches(locale: Locale, folder: string): void {
  const voice = voices.get(locale)
  if (voice) saveMessages(locale, new Map(Object.entries(voice.settled)))
  const present = messagesOf(locale)
  const places = findPlaces()
  const notes = readNotes()
  const isOutdated = (key: string) => notes.get(key)?.locales.includes(locale)
  mkdirSync(folder, { recursive: true })
  let count = 0
  for (const area of readEnglishAreas()) {
    const open = area.keys.filter((key) => !present.get(key) || isOutdated(key))
    if (open.length === 0) continue
    count += open.length
    const batch = Object.fromEntries(open.map((key) => [key, englishMessages.get(key)]))
    const file = join(folder, `${locale}-${area.name}`)
    writeFileSync(`${file}.json`, `${JSON.stringify(batch, null, 2)}\n`)
    const former = new Map(
      open.flatMap((key) => (isOutdated(key) ? [[key, notes.get(key)!.former]] : [])),
    )
    if (voice) writeFileSync(`${file}.md`, notesFor(voice, open, places, former))
  }
  console.log(`${count} messages are still English or outdated`)
}

/** True for a text without letters of any other script. */
const isLatin = (text: string) => !/[^\p{sc=Latin}\p{sc=Common}\p{sc=Inherited}]/u.test(text)
const isLabel = (text: string) => text.length < 25 && !/[.?!:]$/.test(text)

function hint(locale: Locale): void {
  const voice = voices.get(locale)!
  const messages = messagesOf(locale)
  const isWrittenInLatin = isLatin(messages.get('common.cancel') ?? '')
  for (const [key, message] of messages) {
    const english = englishMessages.get(key) ?? ''
    const hints = findStrayTerms(voice, message, english).map((term) => `no word for ${term}`)
    if (message === english && /\p{Ll}{3}/u.test(english)) hints.push('same as the English')
    else if (!isWrittenInLatin && isLatin(message) && /\p{Ll}{3}/u.test(message)) {
      hints.push('no letter of its own')
    }
    if (isLabel(english) && message.length > Math.max(8, english.length * 1.3)) hints.push('long')
    if (hints.length > 0) console.log(`${key}: ${hints.join(', ')}\n  ${english}\n  ${message}`)
  }
}

function importBatches(locale: Locale, files: string[]): void {
  for (const file of files) {
    try {
      const { size, faults } = takeBatch(locale, file)
      const end = faults.length > 0 ? 'refused' : `${size} messages taken`
      console.log(`${basename(file)}: ${end}`)
      fail(faults)
    } catch (error) {
      fail([`${file}: ${(error as Error).message}`]) // goes on with the other files
    }
  }
}

function fail(faults: string[]): void {
  if (faults.length === 0) return
  console.error(faults.join('\n'))
  process.exitCode = 1
}

const [command = 'check', locale, ...paths] = process.argv.slice(2)
if (command === 'check') check()
else if (command === 'hints' && isLocale(locale) && voices.has(locale)) hint(locale)
else if (command === 'export' && isLocale(locale) && paths[0]) {
  exportBatches(locale, paths[0])
} else if (command === 'import' && isLocale(locale) && paths.length > 0) {
  importBatches(locale, paths)
} else if (command === 'keep' && locale) {
  clearNotes([locale, ...paths])
} else {
  console.error(
    'Usage: npm run locales [check | hints LOCALE | export LOCALE FOLDER | import LOCALE FILE … | keep KEY …]',
  )
  process.exitCode = 2
}
