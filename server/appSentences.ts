/** Sentences that the app sends for its user, in every language. They ask for something, but hold no song idea. */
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

/** Patterns for messages with these keys, in the app's texts of one area. `english` holds its English texts. */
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
