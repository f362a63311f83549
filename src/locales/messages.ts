/** The messages of all languages, by key. */
import { shallowReactive } from 'vue'
import type { english, reserved } from './en'
import { type Locale, supportedLocales } from './languages'
import { fetchMessages, type Part, present } from './translations'

export type English = typeof english
export type MessageKey = keyof English
/** Builds leave out the reserved messages, so the app can't show them. */
export type ShownKey = Exclude<MessageKey, keyof typeof reserved>
export type MessageCatalog = Readonly<Partial<Record<MessageKey, string>>>

type PlaceholderNames<Message extends string> = Message extends `${string}{${infer Name}}${infer Rest}`
  ? (Name extends `'${string}` ? never : Name) | PlaceholderNames<Rest>
  : never

export type MessageValue = string | number

/** The values that a message needs, one for each placeholder. */
export type MessageValues<Key extends MessageKey> = Record<PlaceholderNames<English[Key]>, MessageValue>

/** The keys of messages without placeholders. */
export type PlainMessageKey = {
  [Key in ShownKey]: [PlaceholderNames<English[Key]>] extends [never] ? Key : never
}[ShownKey]

/** The messages that have loaded, by language. */
export const messagesByLocale = shallowReactive(
  Object.fromEntries(supportedLocales.map((locale) => [locale, present[locale] ?? {}])) as Record<
    Locale,
    MessageCatalog
  >,
)

const nameOf = (locale: Locale, part: Part) => `${part}-${locale}`

const loading = new Map<string, Promise<void>>()
const loaded = shallowReactive(
  new Set(supportedLocales.flatMap((one) => (present[one] ? [nameOf(one, 'messages'), nameOf(one, 'legal')] : []))),
)

/** True once the messages of the language are there: those of the app, or the legal texts. */
export const hasLoaded = (locale: Locale, part: Part = 'messages'): boolean => loaded.has(nameOf(locale, part))

/** Loads the messages of a language once. Never rejects, as the app can go on in another language. */
export function loadMessages(locale: Locale, part: Part = 'messages'): Promise<void> {
  const name = nameOf(locale, part)
  if (loaded.has(name)) return Promise.resolve()
  let running = loading.get(name)
  if (!running) {
    running = fetchMessages(locale, part)
      .then(
        (messages) => {
          messagesByLocale[locale] = { ...messagesByLocale[locale], ...messages }
          loaded.add(name)
        },
        (error: unknown) => console.warn(`[locales] ${name} did not load`, error),
      )
      .finally(() => loading.delete(name)) // after a failure, the next call tries again
    loading.set(name, running)
  }
  return running
}
