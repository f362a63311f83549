/**
 * Checks the privacy dialog that Android shows before the app's first page. Its texts aren't in the catalogue, but
 * follow the same rules of style.
 */
import { readFileSync } from 'node:fs'
import type { Locale } from '../../src/locales/languages'
import { voices } from './faults'
import { englishMessages, readTranslation } from './store'
import { findVoiceFault } from './voice'

type Texts = Record<string, string>

export function readFirstDialog(locale: Locale): Texts {
  const file = new URL(`../../src/locales/privacyDialog/${locale}.json`, import.meta.url)
  return JSON.parse(readFileSync(file, 'utf8'))
}

const english = readFirstDialog('en')

/** Texts of the dialog that must name both documents. */
const naming = new Set([
  'nativePrivacy.title',
  'nativePrivacy.message',
  'nativePrivacy.second.message',
])

const withoutTags = (text: string) => text.replace(/<[^>]+>/g, ' ').trim()

/** A name in lower case, without soft hyphens. */
const bare = (name: string) => name.replaceAll('\u00AD', '').toLocaleLowerCase()

export function describeDialogFaults(locale: Locale, texts = readFirstDialog(locale)): string[] {
  const voice = voices.get(locale)
  const messages = voice ? readTranslation(locale) : englishMessages
  const names = ['settings.terms', 'settings.policy'].map((key) => bare(messages.get(key)!))

  const faultOf = (key: string, text: string): string | undefined => {
    const links = text.match(/<a [^>]+>[^<]+/g) ?? [text]
    const named = bare(withoutTags(links.join(' ')))
    const unnamed = naming.has(key) && names.find((name) => !named.includes(name))
    if (unnamed) return `should name "${unnamed}", as the settings do`
    return voice && findVoiceFault(voice, key, withoutTags(text), withoutTags(english[key]!))
  }
  return Object.keys(english).flatMap((key) => {
    const fault = faultOf(key, texts[key]!)
    return fault ? [`${locale}: ${key} ${fault}`] : []
  })
}
