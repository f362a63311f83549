/** The message files on disk: English by area with its keys, every other language as a bare list. */
import { readdirSync, readFileSync, writeFileSync } from 'node:fs'
import { english } from '../../src/locales/en'
import { type Locale, supportedLocales } from '../../src/locales/languages'

const folder = new URL('../../src/locales/', import.meta.url)
const keysFile = new URL('keys.json', folder)

export const keys = Object.keys(english)
export const englishMessages = new Map<string, string>(Object.entries(english))
export const translatedLocales = supportedLocales.filter((locale) => locale !== 'en')

const translationFile = (locale: Locale) => new URL(`translations/${locale}.json`, folder)

function readList(file: URL): (string | null)[] {
  return JSON.parse(readFileSync(file, 'utf8')) as (string | null)[]
}

/** One message a line, so that a change shows as one. */
function writeList(file: URL, list: readonly (string | null)[]): void {
  const rows = list.map((item) => JSON.stringify(item)).join(',\n')
  writeFileSync(file, rows ? `[\n${rows}\n]\n` : '[]\n')
}

/** A language's own messages, by key. */
export function readTranslation(locale: Locale): Map<string, string> {
  const messages = readList(translationFile(locale))
  return new Map(keys.flatMap((key, place) => (messages[place] ? [[key, messages[place]]] : [])))
}

function writeTranslation(locale: Locale, messages: ReadonlyMap<string, string>): void {
  const list = messages.size > 0 ? keys.map((key) => messages.get(key) ?? null) : []
  writeList(translationFile(locale), list)
}

/**
 * The lists follow the English keys by place alone. When keys were added, removed or moved, every
 * message is carried to the new place of its key; says whether that was needed.
 */
export function followEnglishKeys(): boolean {
  const before = readList(keysFile) as string[]
  if (before.length === keys.length && before.every((key, place) => key === keys[place])) {
    return false
  }
  for (const locale of translatedLocales) {
    const messages = readList(translationFile(locale))
    const byKey = before.flatMap((key, place) => (messages[place] ? [[key, messages[place]]] : []))
    writeTranslation(locale, new Map(byKey as [string, string][]))
  }
  writeList(keysFile, keys)
  return true
}

export function saveMessages(locale: Locale, messages: ReadonlyMap<string, string>): void {
  if (locale === 'en') saveEnglish(messages)
  else writeTranslation(locale, new Map([...readTranslation(locale), ...messages]))
}

/** Each English message stands on one line of the file of its area. */
function saveEnglish(messages: ReadonlyMap<string, string>): void {
  for (const name of readdirSync(new URL('en/', folder))) {
    const file = new URL(`en/${name}`, folder)
    const source = readFileSync(file, 'utf8')
    const changed = source.replace(/^ {2}'([\w.]+)': .*$/gm, (line, key: string) => {
      const message = messages.get(key)
      return message === undefined ? line : `  '${key}': ${quote(message)},`
    })
    if (changed !== source) writeFileSync(file, changed)
  }
}

function quote(message: string): string {
  const mark = message.includes("'") && !message.includes('"') ? '"' : "'"
  const text = message.replaceAll('\\', '\\\\').replaceAll('\n', '\\n')
  return mark + text.replaceAll(mark, `\\${mark}`) + mark
}
