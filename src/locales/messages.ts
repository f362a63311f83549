/** The messages of all languages, by key. */
import { shallowReactive } from 'vue'
import { english } from './en'
import { type Locale, supportedLocales } from './languages'
import { fetchCatalog } from './translations'

export type English = typeof english
export type MessageKey = keyof English
export type MessageCatalog = Readonly<Record<MessageKey, string>>

type PlaceholderNames<Message extends string> = Message extends `${string}{${infer Name}}${infer Rest}`
  ? (Name extends `'${string}` ? never : Name) | PlaceholderNames<Rest>
  : never

export type MessageValue = string | number

/** The values that a message needs, one for each placeholder. */
export type MessageValues<Key extends MessageKey> = Record<PlaceholderNames<English[Key]>, MessageValue>

/** The keys of messages without placeholders. */
export type PlainMessageKey = {
  [Key in MessageKey]: [PlaceholderNames<English[Key]>] extends [never] ? Key : never
}[MessageKey]

/** The messages by language. A language that hasn't loaded yet has the English ones. */
export const messagesByLocale = shallowReactive(
  Object.fromEntries(supportedLocales.map((locale) => [locale, english])) as Record<
    Locale,
    MessageCatalog
  >,
)

const loading = new Map<Locale, Promise<void>>()
const loaded = new Set<Locale>(['en'])

/** True once all messages of the language are there. */
export const hasLoaded = (locale: Locale): boolean => loaded.has(locale)

/** Loads the messages of a language once. Never rejects, as the app can go on in its current language. */
export function loadMessages(locale: Locale): Promise<void> {
  if (loaded.has(locale)) return Promise.resolve()
  let running = loading.get(locale)
  if (!running) {
    running = fetchCatalog(locale)
      .then(
        (messages) => {
          if (messages) messagesByLocale[locale] = messages
          loaded.add(locale)
        },
        (error: unknown) => {
          console.warn(`[locales] the messages of ${locale} did not load`, error)
        },
      )
      .finally(() => loading.delete(locale)) // after a failure, the next call tries again
    loading.set(locale, running)
  }
  return running
}
