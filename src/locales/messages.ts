/** The messages of every language, looked up by whole key. */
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

/** The keys of messages that are shown as they stand. */
export type PlainMessageKey = {
  [Key in MessageKey]: [PlaceholderNames<English[Key]>] extends [never] ? Key : never
}[MessageKey]

/** A language reads as English until its own messages are there. */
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

/** Fetches a language once. Never rejects: without its messages the app goes on as it is. */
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
      .finally(() => loading.delete(locale)) // after a failure, the next who asks tries again
    loading.set(locale, running)
  }
  return running
}
