/**
 * `npm run locales`: how far each language is, and every message that breaks a rule.
 * `npm run locales export ja FOLDER [size]`: what is still English, in numbered batches to translate.
 * `npm run locales import ja FILE …`: the batches back; one that holds a fault is refused whole.
 */
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { isLocale, type Locale, supportedLocales } from '../../src/locales/languages'
import { findFault, findTranslationFault } from './rules'
import {
  englishMessages,
  followEnglishKeys,
  keys,
  readTranslation,
  saveMessages,
  translatedLocales,
} from './store'

const defaultBatchSize = 150

function faultOf(locale: Locale, key: string, message: unknown): string | undefined {
  const english = englishMessages.get(key)
  if (english === undefined) return 'belongs to no key'
  return locale === 'en' ? findFault(message) : findTranslationFault(message, english)
}

function messagesOf(locale: Locale): Map<string, string> {
  return locale === 'en' ? englishMessages : readTranslation(locale)
}

function describeFaults(locale: Locale, messages: Iterable<[string, unknown]>): string[] {
  return [...messages].flatMap(([key, message]) => {
    const fault = faultOf(locale, key, message)
    return fault ? [`${locale}: ${key} ${fault}`] : []
  })
}

function check(): void {
  const moved = followEnglishKeys()
  if (moved.length > 0) console.log(`Moved along with the English keys: ${moved.join(', ')}`)
  console.log(`${keys.length} messages in English`)
  for (const locale of translatedLocales) {
    const missing = keys.length - readTranslation(locale).size
    console.log(`${locale.padEnd(8)}${missing === 0 ? 'complete' : `${missing} still English`}`)
  }
  fail(supportedLocales.flatMap((locale) => describeFaults(locale, messagesOf(locale))))
}

function exportBatches(locale: Locale, folder: string, size: number): void {
  const present = messagesOf(locale)
  const open = keys.filter((key) => !present.get(key))
  mkdirSync(folder, { recursive: true })
  for (let start = 0, number = 1; start < open.length; start += size, number++) {
    const batch = open.slice(start, start + size).map((key) => [key, englishMessages.get(key)])
    const file = join(folder, `${locale}-${String(number).padStart(3, '0')}.json`)
    writeFileSync(file, `${JSON.stringify(Object.fromEntries(batch), null, 2)}\n`)
  }
  console.log(`${open.length} messages in ${Math.ceil(open.length / size)} batches`)
}

function importBatches(locale: Locale, files: string[]): void {
  for (const file of files) {
    try {
      const batch = new Map(Object.entries<string>(JSON.parse(readFileSync(file, 'utf8'))))
      const faults = describeFaults(locale, batch)
      if (faults.length === 0) saveMessages(locale, batch)
      console.log(`${file}: ${faults.length > 0 ? 'refused' : `${batch.size} messages taken`}`)
      fail(faults)
    } catch (error) {
      fail([`${file}: ${(error as Error).message}`]) // the other files may be sound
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
else if (command === 'export' && isLocale(locale) && paths[0]) {
  exportBatches(locale, paths[0], Number(paths[1]) || defaultBatchSize)
} else if (command === 'import' && isLocale(locale) && paths.length > 0) {
  importBatches(locale, paths)
} else {
  console.error(
    'Usage: npm run locales [check | export LOCALE FOLDER [SIZE] | import LOCALE FILE …]',
  )
  process.exitCode = 2
}
