/** The app's language, and its texts in that language. */
import { type App, ref } from 'vue'
import { getAppInfo } from '@/runtime/device'
import { appEvents } from '@/runtime/events'
import { storage } from '@/runtime/storage'
import { isLocale, type Locale, normalizeLocale } from './languages'
import {
  hasLoaded,
  loadMessages,
  messagesByLocale,
  type MessageValue,
  type MessageValues,
  type ShownKey,
} from './messages'
import { operatorDetail, operatorPattern } from './operator'

export { type Locale, localeOptions, normalizeLocale } from './languages'
export { messagesByLocale, type PlainMessageKey, type ShownKey } from './messages'

export type LocalePreference = Locale | 'system'

declare module '@/runtime/events' {
  interface AppEvents {
    'qova:locale-changed': { locale: Locale; revision: number }
  }
}

const PREFERENCE_KEY = 'qova_locale_preference_v1'

/** The device's language, or English if the app doesn't have it. Runs each time a page appears, so it must be fast. */
export function detectSystemLocale(): Locale {
  try {
    return normalizeLocale(getAppInfo().language)
  } catch {
    return 'en'
  }
}

function readPreference(): LocalePreference {
  const stored = storage.get(PREFERENCE_KEY)
  return isLocale(stored) ? stored : 'system'
}

function localeFor(preference: LocalePreference): Locale {
  return preference === 'system' ? detectSystemLocale() : preference
}

export const localePreference = ref<LocalePreference>(readPreference())
export const effectiveLocale = ref<Locale>(localeFor(localePreference.value))

/** The language of the texts on the screen. It only changes once the new messages have loaded. */
export const shownLocale = ref<Locale>('en')

/** Grows with every change of the language: watch it to reload texts that a server sent. */
export const localeRevision = ref(0)

/**
 * Changes the language once its messages have loaded. Never rejects: after a failure, the old one stays, or English at
 * the start.
 */
export async function showLocale(locale: Locale): Promise<void> {
  effectiveLocale.value = locale
  if (!hasLoaded(locale)) await loadMessages(locale)
  if (effectiveLocale.value !== locale) return
  if (hasLoaded(locale)) shownLocale.value = locale
  else await loadMessages(shownLocale.value)
}

/** Resolves once the messages of the user's language have loaded, or failed to load. */
export const messagesReady: Promise<void> = showLocale(effectiveLocale.value)

export function currentLocale(): Locale {
  return effectiveLocale.value
}

/** Anything but "system" and the app's own languages is ignored. */
export function setLocalePreference(preference: string): void {
  if (preference !== 'system' && !isLocale(preference)) return
  storage.set(PREFERENCE_KEY, preference)
  localePreference.value = preference
  const locale = localeFor(preference)
  if (locale === effectiveLocale.value) return
  void showLocale(locale)
  localeRevision.value++
  appEvents.emit('qova:locale-changed', { locale, revision: localeRevision.value })
}

type AnyValues = Record<string, MessageValue>

/**
 * The values that a call must pass: those of the message's placeholders, no more and no fewer.
 * If TypeScript doesn't know which key it is, any values are allowed.
 */
type Values<Key extends ShownKey> = ShownKey extends Key
  ? [values?: AnyValues]
  : [keyof MessageValues<Key>] extends [never]
    ? [values?: Record<string, never>]
    : [values: MessageValues<Key>]

/** Returns a message in the app's language. Templates and computed values follow a change of the language. */
export function translate<Key extends ShownKey>(key: Key, ...[values]: Values<Key>): string {
  return fill(shownLocale.value, key, values)
}

/** Translates into the given language, and into the app's own until the messages are there. */
export function translateIn<Key extends ShownKey>(
  locale: Locale,
  key: Key,
  ...[values]: Values<Key>
): string {
  void loadMessages(locale)
  return fill(locale, key, values)
}

const replaceable = new RegExp(String.raw`${operatorPattern}|\{'([@|])'\}|\{(\w+)\}`, 'g')

const endsInMark = /^[\p{P}\p{S}]|[\p{P}\p{S}]$/u
const fromTheRight = /^\P{L}*[\p{sc=Arab}\p{sc=Hebr}]/u
const fromTheLeft = /^\P{L}*\p{L}/u

/** "+5", "¥58", "9.99 €" and "2026-05-01": after Arabic words, the parts of such numbers would change places. */
const signedFigures = /^(?:[+\-\p{Sc}]\s?\d|\d\P{L}*\p{Sc}$|\d+-\d+-\d)/u

/** Isolates a value such as "Hello!", whose "!" would otherwise move to its start in an Arabic sentence. */
function apart(locale: Locale, value: string): string {
  const isArabic = locale === 'ar'
  const isRightToLeft = fromTheRight.test(value)
  const isForeign = isArabic ? !isRightToLeft && fromTheLeft.test(value) : isRightToLeft
  const turns = (isForeign && endsInMark.test(value)) || (isArabic && signedFigures.test(value))
  return turns ? `\u2068${value}\u2069` : value
}

/** Fills all placeholders in one pass, so that a value may itself hold braces. */
function fill(locale: Locale, key: ShownKey, values: AnyValues = {}): string {
  const message = messagesByLocale[locale][key] ?? messagesByLocale[shownLocale.value][key]
  return (message ?? wordsOf(key)).replace(
    replaceable,
    (found, literal?: string, name?: string) => {
      if (literal) return literal
      const value = name ? values[name] : operatorDetail(found)
      return typeof value === 'string' ? apart(locale, value) : String(value ?? found)
    },
  )
}

/** Makes a text from a key without a message, e.g. one from the server. Keys end in their English wording. */
function wordsOf(key: string): string {
  const words = key.slice(key.lastIndexOf('.') + 1).replaceAll('_', ' ')
  return words.charAt(0).toUpperCase() + words.slice(1)
}

/** Making a format costs far more than using it, and lists show many numbers. */
const numberFormats = new Map<string, Intl.NumberFormat>()

/** Writes numbers as a language does, always with the digits 0 to 9. */
export function numberFormat(
  locale: string,
  options: Intl.NumberFormatOptions = {},
): Intl.NumberFormat {
  const id = locale + JSON.stringify(options)
  let format = numberFormats.get(id)
  if (!format) {
    // A browser that doesn't know the language would take the phone's, such as Chinese.
    format = new Intl.NumberFormat([locale, 'en'], { ...options, numberingSystem: 'latn' })
    numberFormats.set(id, format)
  }
  return format
}

/** A count as people read it: "9,999", then "10K". */
export function formatCompactNumber(value: unknown): string {
  const number = Math.max(0, Number(value) || 0)
  if (!Number.isFinite(number)) return '0'
  try {
    const isLarge = number >= 10_000
    return numberFormat(effectiveLocale.value, {
      notation: isLarge ? 'compact' : 'standard',
      maximumFractionDigits: isLarge ? 1 : 0,
    }).format(number)
  } catch {
    return String(Math.round(number))
  }
}

/** Gives every template `$t`, the same lookup as `translate`. */
export const i18n = {
  install(app: App): void {
    app.config.globalProperties.$t = translate
  },
}

declare module 'vue' {
  interface ComponentCustomProperties {
    $t: typeof translate
  }
}
