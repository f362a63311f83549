/**
 * Loads the messages from the sources: English from `en/`, other languages from `translations/<language>/<area>.json`.
 * A build has files for each language instead (`tools/textsAsJson.ts`).
 */
import { english } from './en'
import type { Locale } from './languages'
import type { MessageCatalog } from './messages'

/** "legal" stands for the texts of the legal pages, which only these pages load. */
export type Part = 'messages' | 'legal'

/** Messages that are there from the start. In a build, there are none. */
export const present: Partial<Record<Locale, MessageCatalog>> = { en: english }

const areas = import.meta.glob<MessageCatalog>('./translations/*/*.json', { import: 'default' })

/** Loads messages of a language, in English where one isn't translated. Both parts contain all of them. */
export async function fetchMessages(locale: Locale, _part: Part): Promise<MessageCatalog> {
  const own = Object.keys(areas).filter((path) => path.startsWith(`./translations/${locale}/`))
  const messages = await Promise.all(own.map((path) => areas[path]!()))
  return Object.assign({}, english, ...messages)
}
