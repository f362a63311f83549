/** Recognises ready-made messages that the app sends in the user's name, in every language. */
import { readdirSync, readFileSync } from 'node:fs'

const TRANSLATIONS = new URL('../src/locales/translations/', import.meta.url)

type Texts = Record<string, string | undefined>

function patternOf(text: string): RegExp {
  const parts = text.split(/(\{\w+\})/).map((part) => {
    const name = /^\{(\w+)\}$/.exec(part)?.[1]
    if (!name) return part.replace(/[.*+?^${}()|[\]\\]/g, '\\$&')
    return name === 'text' ? String.raw`(?<text>[\s\S]*)` : `(?<${name}>.+?)`
  })
  return new RegExp(`^${parts.join('')}$`, 'u')
}

/**
 * Returns patterns for the texts with these keys. `area` is their file in the translations, `english` its English
 * version.
 */
export function appSentences(area: string, english: Texts, keys: readonly string[]): RegExp[] {
  const translated = readdirSync(TRANSLATIONS).map((language) => {
    const file = new URL(`${language}/${area}.json`, TRANSLATIONS)
    return JSON.parse(readFileSync(file, 'utf8')) as Texts
  })
  return [english, ...translated].flatMap((texts) =>
    keys.flatMap((key) => {
      const text = texts[key]
      return text ? patternOf(text) : []
    }),
  )
}
