/**
 * Loads the messages of languages other than English from `translations/<language>/<area>.json`. A build has
 * a single file for each language instead (`tools/textsAsJson.ts`).
 */
import { english } from './en'
import type { Locale } from './languages'
import type { MessageCatalog } from './messages'

type Messages = Partial<MessageCatalog>

const areas = import.meta.glob<Messages>('./translations/*/*.json', { import: 'default' })

/** Loads all messages of a language, in English where one isn't translated. Undefined if none is. */
export async function fetchCatalog(locale: Locale): Promise<MessageCatalog | undefined> {
  const own = Object.keys(areas).filter((path) => path.startsWith(`./translations/${locale}/`))
  if (own.length === 0) return undefined
  const messages = await Promise.all(own.map((path) => areas[path]!()))
  return Object.assign({}, english, ...messages) as MessageCatalog
}
