/** Checks messages by the rules for all languages, and by the voice of their own language. */
import type { Locale } from '../../src/locales/languages'
import { findFault, findTranslationFault } from './rules'
import { englishMessages, explanations, translatedLocales } from './store'
import { findVoiceFault, readVoice, type Voice } from './voice'

export const voices = new Map<Locale, Voice>()
for (const locale of translatedLocales) voices.set(locale, await readVoice(locale))

/** This hint has two lines in the languages below, and one in all others. */
const HINT_IN_TWO_LINES = 'profile.content.playlist_privacy_hint'
const twoLines = new Set<Locale>(['en', 'ko', 'es', 'fr', 'de', 'pt', 'it'])

/** Messages such as "{value1} expires {value2}" can't be translated without an explanation. */
function findRiddle(key: string, english: string): string | undefined {
  const numbered = english.match(/\{value\d\}/g) ?? []
  return numbered.length > 1 && !explanations.has(key)
    ? 'needs names for its placeholders, or a comment above it that says what fills them'
    : undefined
}

function faultOf(locale: Locale, key: string, message: unknown): string | undefined {
  const original = englishMessages.get(key)
  if (original === undefined) return 'belongs to no key'
  const isJoined = key === HINT_IN_TWO_LINES && !twoLines.has(locale)
  const english = isJoined ? original.replace('\n', ' ') : original
  const voice = voices.get(locale)
  if (!voice) return findFault(message) ?? findRiddle(key, message as string)
  return (
    findTranslationFault(message, english) ?? findVoiceFault(voice, key, message as string, english)
  )
}

export function describeFaults(locale: Locale, messages: Iterable<[string, unknown]>): string[] {
  return [...messages].flatMap(([key, message]) => {
    const fault = faultOf(locale, key, message)
    return fault ? [`${locale}: ${key} ${fault}`] : []
  })
}
