/** Texts that should not stand on the screen of a language. */
import { english } from '../../src/locales/en'
import { type Locale, localeOptions } from '../../src/locales/languages'
import { readTranslation } from '../locales/store'

const KEY = /^[a-z]\w*(\.[a-z]\w*){1,3}$/
const ENGLISH_WORD = /(?<![\p{L}@#/.])[a-z]{3,}(?![\p{L}.])/u
const lists = new Intl.DisplayNames('en', { type: 'language' })

export class Judge {
  /** What the server said: names, songs, and its own words. Languages are named in themselves. */
  readonly #said = new Set<string>(localeOptions.map(({ label }) => label))
  readonly #own: Map<string, string>
  readonly #isLatin: boolean
  readonly #englishOnly: Set<string>

  constructor(readonly locale: Locale) {
    this.#own = locale === 'en' ? new Map(Object.entries(english)) : readTranslation(locale)
    const ownTexts = new Set(this.#own.values())
    this.#englishOnly = new Set(
      Object.values<string>(english).filter((text) => !ownTexts.has(text)),
    )
    this.#isLatin = /\p{sc=Latin}/u.test(this.#own.get('common.cancel') ?? '')
  }

  get language(): string {
    return lists.of(this.locale)!
  }

  /** Remembers every string of an answer. */
  hear(answer: unknown): void {
    if (typeof answer === 'string') this.#said.add(answer)
    else if (answer && typeof answer === 'object')
      Object.values(answer).forEach((one) => this.hear(one))
  }

  isSaid(text: string): boolean {
    return [...this.#said].some(
      (said) => said.includes(text) || (said.length > 3 && text.includes(said)),
    )
  }

  /** The fault of a text, if any. */
  faultOf(text: string): string | undefined {
    if (KEY.test(text)) return 'is a key'
    if (/\p{sc=Han}/u.test(text) && !/^(zh|ja)/.test(this.locale)) return 'is Chinese'
    if (this.locale === 'en') return undefined
    const isEnglish = this.#englishOnly.has(text) || (!this.#isLatin && ENGLISH_WORD.test(text))
    return isEnglish ? 'is English' : undefined
  }

  /** The label of a button, to find it by. */
  wordsOf(key: string): string | RegExp {
    const message = this.#own.get(key) ?? english[key as keyof typeof english]
    if (!message.includes('{')) return message
    const pieces = message.split(/\{\w+\}/).map((piece) => piece.replace(/[^\p{L}\p{N}\s]/gu, '.'))
    return new RegExp(pieces.join('.*'))
  }
}
