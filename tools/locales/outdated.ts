/**
 * Keeps track of English messages that changed after their translation. The old translations stay in use if they fit.
 */
import { existsSync, readFileSync, writeFileSync } from 'node:fs'
import type { Locale } from '../../src/locales/languages'
import { describeFaults, voices } from './faults'
import { dropMessages, englishMessages, readTranslation, translatedLocales } from './store'

export interface Note {
  /** The English text that was translated. */
  former: string
  /** Languages that still translate the former text. */
  locales: Locale[]
}

/** The English messages at the last check. */
const knownFile = new URL('english.json', import.meta.url)
const notesFile = new URL('outdated.json', import.meta.url)

function read<T>(file: URL): Map<string, T> {
  return new Map(existsSync(file) ? Object.entries<T>(JSON.parse(readFileSync(file, 'utf8'))) : [])
}
function write(file: URL, entries: ReadonlyMap<string, unknown>): void {
  writeFileSync(file, `${JSON.stringify(Object.fromEntries(entries), null, 2)}\n`)
}

export const readNotes = (): Map<string, Note> => read<Note>(notesFile)

export function findChangedEnglish(): string[] {
  const known = read<string>(knownFile)
  return [...englishMessages.keys()].filter(
    (key) => known.has(key) && known.get(key) !== englishMessages.get(key),
  )
}

type Translations = ReadonlyMap<Locale, ReadonlyMap<string, string>>

/** Sorts the translations of a changed message: those that no longer fit are dropped, the others are noted. */
export function judge(
  key: string,
  known: string,
  note: Note | undefined,
  translations: Translations,
): { note?: Note; unfit: Locale[] } {
  const isBack = note?.former === englishMessages.get(key)
  const open: Locale[] = []
  const unfit: Locale[] = []
  for (const [locale, messages] of translations) {
    const message = messages.get(key)
    if (message === undefined || key in voices.get(locale)!.settled) continue
    if (describeFaults(locale, [[key, message]]).length > 0) unfit.push(locale)
    else if (!isBack || !note?.locales.includes(locale)) open.push(locale)
  }
  const former = isBack || !note ? known : note.former
  return { unfit, ...(open.length > 0 ? { note: { former, locales: open } } : {}) }
}

/** Notes or drops the translations of changed English messages, and returns the keys of these messages. */
export function followChangedEnglish(): string[] {
  const changed = findChangedEnglish()
  if (changed.length > 0) {
    const known = read<string>(knownFile)
    const notes = readNotes()
    const translations = new Map(translatedLocales.map((one) => [one, readTranslation(one)]))
    const gone = new Map<Locale, string[]>()
    for (const key of changed) {
      const { note, unfit } = judge(key, known.get(key)!, notes.get(key), translations)
      if (note) notes.set(key, note)
      else notes.delete(key)
      for (const locale of unfit) gone.set(locale, [...(gone.get(locale) ?? []), key])
    }
    for (const [locale, keys] of gone) dropMessages(locale, keys)
    write(notesFile, notes)
  }
  write(knownFile, englishMessages)
  return changed
}

/** Marks translations as up to date, in one language or in all. */
export function clearNotes(keys: Iterable<string>, locale?: Locale): void {
  const notes = readNotes()
  let hasChanged = false
  for (const key of keys) {
    const note = notes.get(key)
    if (!note || (locale && !note.locales.includes(locale))) continue
    const locales = locale ? note.locales.filter((one) => one !== locale) : []
    if (locales.length > 0) notes.set(key, { ...note, locales })
    else notes.delete(key)
    hasChanged = true
  }
  if (hasChanged) write(notesFile, notes)
}
