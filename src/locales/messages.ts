/** The messages of every language, looked up by whole key. */
import { shallowReactive } from 'vue'
import { english } from './en'
import { type Locale, supportedLocales } from './languages'

export type English = typeof english
export type MessageKey = keyof English
export type MessageCatalog = Readonly<Record<MessageKey, string>>

type PlaceholderNames<Message extends string> = Message extends `${string}{${infer Name}}${infer Rest}`
  ? (Name extends `'${string}` ? never : Name) | PlaceholderNames<Rest>
  : never

export type MessageValue = string | number

/** What a message needs to be shown: one value for each of its placeholders. */
export type MessageValues<Key extends MessageKey> = Record<PlaceholderNames<English[Key]>, MessageValue>

/** The keys of messages that are shown as they stand. */
export type PlainMessageKey = {
  [Key in MessageKey]: [PlaceholderNames<English[Key]>] extends [never] ? Key : never
}[MessageKey]

/** Languages other than English: their messages only, in the order of the English keys. */
const translations = import.meta.glob<(string | null)[]>('./translations/*.json', {
  import: 'default',
})

/** A language reads as English until its own messages are there. */
export const messagesByLocale = shallowReactive(
  Object.fromEntries(supportedLocales.map((locale) => [locale, english])) as Record<
    Locale,
    MessageCatalog
  >,
)

const loading = new Map<Locale, Promise<void>>()

/** Fetches a language once. Never rejects: without its messages the app goes on in English. */
export function loadMessages(locale: Locale): Promise<void> {
  const load = translations[`./translations/${locale}.json`]
  if (!load) return Promise.resolve()
  let running = loading.get(locale)
  if (!running) {
    running = load().then(
      (messages) => void (messagesByLocale[locale] = joinMessages(messages)),
      (error: unknown) => {
        loading.delete(locale) // the next switch to it tries again
        console.warn(`[locales] the messages of ${locale} did not load`, error)
      },
    )
    loading.set(locale, running)
  }
  return running
}

/** The languages that are not in use yet, one after the other, so that they take little of the line. */
export async function loadRemainingMessages(): Promise<void> {
  for (const locale of supportedLocales) await loadMessages(locale)
}

/** What has no translation yet stays English. */
function joinMessages(messages: readonly (string | null)[]): MessageCatalog {
  if (messages.length === 0) return english
  const joined: Record<string, string> = {}
  Object.entries(english).forEach(([key, message], place) => {
    joined[key] = messages[place] || message
  })
  return joined as MessageCatalog
}
