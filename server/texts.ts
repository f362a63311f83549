/** Texts for users, in every language that the agent speaks, and in both Chinese scripts. */
import type { Context } from 'hono'
import { normalizeLocale } from '@/locales/languages'
import type { Language } from './agent/types'
import { traditional } from './chinese'

export type TextLanguage = Language | 'zh-Hant'

/** A text in all languages. Endpoints return it whole, and `answer` picks the language of the request. */
export class Text {
  private readonly words: Record<TextLanguage, string>

  constructor(words: Record<TextLanguage, string>) {
    this.words = words
  }

  in(language: TextLanguage): string {
    return this.words[language]
  }

  /** Fills the placeholders "{0}", "{1}" with numbers, names and other texts. */
  with(...values: (string | number | Text)[]): Text {
    const filled = (language: TextLanguage) =>
      this.words[language].replace(/\{(\d)\}/g, (_, place) => {
        const value = values[Number(place)]!
        return value instanceof Text ? value.in(language) : String(value)
      })
    return inEachLanguage(filled)
  }
}

export const inEachLanguage = (say: (language: TextLanguage) => string) =>
  new Text({
    en: say('en'),
    zh: say('zh'),
    'zh-Hant': say('zh-Hant'),
    de: say('de'),
    ar: say('ar'),
  })

export const texts = (en: string, zh: string, de: string, ar: string) =>
  new Text({ en, zh, 'zh-Hant': traditional(zh), de, ar })

/** Returns the language of the request, or English if the server has no texts in that language. */
export const languageFor = (context: Context): TextLanguage =>
  languageOf(context.req.header('Accept-Language')?.split(/[,;]/)[0])

export function languageOf(name?: string): TextLanguage {
  const locale = normalizeLocale(name)
  if (locale === 'zh-Hant') return locale
  const [language] = locale.split('-')
  return language === 'zh' || language === 'de' || language === 'ar' ? language : 'en'
}

export const jsonIn = (language: TextLanguage, data: unknown): string =>
  JSON.stringify(data, (_, value: unknown) => (value instanceof Text ? value.in(language) : value))
