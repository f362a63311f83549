/** Texts for users, in every language that the agent speaks. */
import type { Context } from 'hono'
import { normalizeLocale } from '@/locales/languages'
import type { Language } from './agent/types'

/** Stays in the data in all languages: `answer` picks the one of the request. */
export class Text {
  private readonly words: Record<Language, string>

  constructor(words: Record<Language, string>) {
    this.words = words
  }

  in(language: Language): string {
    return this.words[language]
  }

  /** Fills the placeholders "{0}", "{1}" with numbers, names and other texts. */
  with(...values: (string | number | Text)[]): Text {
    const filled = (language: Language) =>
      this.words[language].replace(/\{(\d)\}/g, (_, place) => {
        const value = values[Number(place)]!
        return value instanceof Text ? value.in(language) : String(value)
      })
    return new Text({ en: filled('en'), zh: filled('zh'), de: filled('de'), ar: filled('ar') })
  }
}

export const texts = (en: string, zh: string, de: string, ar: string) =>
  new Text({ en, zh, de, ar })

/** The best language for an "Accept-Language" header; English if none fits. */
export function spokenLanguage(accepted = ''): Language {
  const [language] = normalizeLocale(accepted.split(/[,;]/)[0]).split('-')
  return language === 'zh' || language === 'de' || language === 'ar' ? language : 'en'
}

export const languageFor = (context: Context): Language =>
  spokenLanguage(context.req.header('Accept-Language'))

export const jsonIn = (language: Language, data: unknown): string =>
  JSON.stringify(data, (_, value: unknown) => (value instanceof Text ? value.in(language) : value))
