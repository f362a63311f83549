/** What the server says to users, in every language that its agent speaks. */
import type { Context } from 'hono'
import { normalizeLocale } from '@/locales/languages'
import type { Language } from './agent/types'

/** Lies in the data as it is: `answer` sends it in the language of the request. */
export class Text {
  private readonly words: Record<Language, string>

  constructor(words: Record<Language, string>) {
    this.words = words
  }

  in(language: Language): string {
    return this.words[language]
  }

  /** With numbers, names and other texts in the places "{0}", "{1}". */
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

/** The server's language for an "Accept-Language", English when it speaks none that fits. */
export function spokenLanguage(accepted = ''): Language {
  const [language] = normalizeLocale(accepted.split(/[,;]/)[0]).split('-')
  return language === 'zh' || language === 'de' || language === 'ar' ? language : 'en'
}

export const languageFor = (context: Context): Language =>
  spokenLanguage(context.req.header('Accept-Language'))

export const jsonIn = (language: Language, data: unknown): string =>
  JSON.stringify(data, (_, value: unknown) => (value instanceof Text ? value.in(language) : value))
