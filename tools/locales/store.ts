/** The message files on disk, one for each area: English as code, other languages as JSON. */
import { existsSync, mkdirSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { basename } from 'node:path'
import { english } from '../../src/locales/en'
import { type Locale, supportedLocales } from '../../src/locales/languages'

const folder = new URL('../../src/locales/', import.meta.url)

export const keys = Object.keys(english)
export const englishMessages = new Map<string, string>(Object.entries(english))
export const translatedLocales = supportedLocales.filter((locale) => locale !== 'en')

/** Matches one message in an English file. Each takes up one line. */
const ENGLISH_LINE = /^ {2}'([\w.]+)': .*$/gm

export function readEnglishAreas(): { name: string; file: URL; source: string; keys: string[] }[] {
  return readdirSync(new URL('en/', folder)).map((fileName) => {
    const file = new URL(`en/${fileName}`, folder)
    const source = readFileSync(file, 'utf8')
    const areaKeys = Array.from(source.matchAll(ENGLISH_LINE), ([, key]) => key!)
    return { name: basename(fileName, '.ts'), file, source, keys: areaKeys }
  })
}

/** Comments above English messages by key. They explain the placeholders. */
export const explanations = new Map(
  readEnglishAreas().flatMap(({ source }) => {
    const explained = source.matchAll(/^ {2}\/\/ (.*)\n {2}'([\w.]+)':/gm)
    return Array.from(explained, ([, text, key]) => [key!, text!] as const)
  }),
)

const fileOf = (locale: Locale, name: string) => new URL(`translations/${locale}/${name}`, folder)

/** The texts of a language's files, by file name. */
function readFiles(locale: Locale): Map<string, string> {
  const own = fileOf(locale, '')
  const names = existsSync(own) ? readdirSync(own) : []
  return new Map(names.map((name) => [name, readFileSync(fileOf(locale, name), 'utf8')]))
}

/** A language's own messages by key, including those whose English was deleted. */
export function readTranslation(locale: Locale): Map<string, string> {
  const files = [...readFiles(locale).values()]
  return new Map(files.flatMap((text) => Object.entries<string>(JSON.parse(text))))
}

/** Writes soft hyphens as escapes, so that they are visible in the file. */
const asJson = (messages: object) =>
  JSON.stringify(messages, null, 2).replaceAll('\u00AD', '\\u00AD')

/** Writes the language's messages for these keys, in their order. */
function writeArea(
  locale: Locale,
  name: string,
  areaKeys: readonly string[],
  messages: ReadonlyMap<string, string>,
): void {
  const own = areaKeys.flatMap((key) => (messages.has(key) ? [[key, messages.get(key)]] : []))
  const file = fileOf(locale, `${name}.json`)
  if (own.length === 0) return rmSync(file, { force: true })
  mkdirSync(fileOf(locale, ''), { recursive: true })
  writeFileSync(file, `${asJson(Object.fromEntries(own))}\n`)
}

/** Languages with messages whose English was deleted or moved to another area. */
export function findMisplaced(): Locale[] {
  const places = new Map(readEnglishAreas().map((area) => [`${area.name}.json`, area.keys]))
  return translatedLocales.filter((locale) =>
    [...readFiles(locale)].some(([name, text]) =>
      Object.keys(JSON.parse(text)).some((key) => !places.get(name)?.includes(key)),
    ),
  )
}

/** Sorts messages into the same areas as their English. Returns the languages that had to change. */
export function followEnglishKeys(): Locale[] {
  const misplaced = findMisplaced()
  for (const locale of misplaced) {
    const messages = readTranslation(locale)
    for (const name of readFiles(locale).keys()) rmSync(fileOf(locale, name))
    for (const area of readEnglishAreas()) writeArea(locale, area.name, area.keys, messages)
  }
  return misplaced
}

/** Only writes the areas of these messages, because others may be working on the rest. */
export function saveMessages(locale: Locale, messages: ReadonlyMap<string, string>): void {
  if (locale === 'en') return saveEnglish(messages)
  writeAreasOf(locale, messages.keys(), new Map([...readTranslation(locale), ...messages]))
}

/** Deletes translations. The app then shows English. */
export function dropMessages(locale: Locale, dropped: Iterable<string>): void {
  const gone = new Set(dropped)
  const left = [...readTranslation(locale)].filter(([key]) => !gone.has(key))
  writeAreasOf(locale, gone, new Map(left))
}

function writeAreasOf(
  locale: Locale,
  changed: Iterable<string>,
  messages: ReadonlyMap<string, string>,
): void {
  const touched = new Set(changed)
  for (const { name, keys: areaKeys } of readEnglishAreas()) {
    if (areaKeys.some((key) => touched.has(key))) writeArea(locale, name, areaKeys, messages)
  }
}

function saveEnglish(messages: ReadonlyMap<string, string>): void {
  for (const { file, source } of readEnglishAreas()) {
    const changed = source.replace(ENGLISH_LINE, (line, key: string) => {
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
