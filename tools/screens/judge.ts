/** Collects what is wrong on the screens of a language, such as texts that don't belong there. */
import { english } from '../../src/locales/en'
import { type Locale, localeOptions } from '../../src/locales/languages'
import { readTranslation } from '../locales/store'
import type { Collision } from './collisions'
import type { Look } from './look'
import type { ServerWords } from './serverWords'

/**
 * Needs two to four parts joined by dots, each starting with a small letter: "common.cancel"
 * matches, "cancel" and "Common.cancel" don't.
 */
const KEY = /^[a-z]\w*(\.[a-z]\w*){1,3}$/
/**
 * Takes whole words of three or more small letters. Capitalized names, handles, and words next to
 * a dot or after a slash don't match.
 */
const ENGLISH_WORD = /(?<![\p{L}@#/.])[a-z]{3,}(?![\p{L}.@])/u
const languageNames = new Intl.DisplayNames('en', { type: 'language' })
/** The names of languages, which are never translated. */
const choices = new Set<string>(localeOptions.map(({ label }) => label))

export interface Finding {
  fault: string
  text: string
  places: Set<string>
  /** The server's own texts count too. */
  isOfAnyText: boolean
}

export class Judge {
  readonly #own: Map<string, string>
  readonly #ownTexts: Set<string>
  readonly #isLatin: boolean
  /**
   * English messages that no message of this language equals, so words both languages share don't
   * count as untranslated. Empty for English itself.
   */
  readonly #englishOnly: Set<string>
  readonly #findings = new Map<string, Finding>()

  constructor(
    readonly locale: Locale,
    readonly served: ServerWords,
  ) {
    this.#own = locale === 'en' ? new Map(Object.entries(english)) : readTranslation(locale)
    this.#ownTexts = new Set(this.#own.values())
    this.#englishOnly = new Set(
      Object.values<string>(english).filter((text) => !this.#ownTexts.has(text)),
    )
    this.#isLatin = /\p{sc=Latin}/u.test(this.#own.get('common.cancel') ?? '')
  }

  get language(): string {
    return languageNames.of(this.locale)!
  }

  /** `before` judged the same screen in another language. */
  judge({ texts, cramped }: Look, collisions: Collision[], place: string, before?: Judge): void {
    for (const text of texts) {
      const fault = this.#faultOf(text)
      if (fault) this.note(fault, text, place)
      // A text that both languages have proves nothing, so only one that belongs to the earlier
      // language alone is noted.
      if (before && before.#ownTexts.has(text) && !this.#ownTexts.has(text))
        this.note('stays as it was in another language', text, place)
    }
    for (const { text, fault } of cramped) this.note(fault, text, place)
    for (const { name, fault } of collisions) this.note(fault, name, place, true)
  }

  note(fault: string, text: string, place: string, isOfAnyText = false): void {
    // The same fault of the same text becomes one finding, which gathers its places.
    const key = `${fault}: ${text}`
    const finding = this.#findings.get(key) ?? { fault, text, places: new Set(), isOfAnyText }
    finding.places.add(place)
    this.#findings.set(key, finding)
  }

  /** Leaves out the server's own texts. Call it once all answers have arrived. */
  findings(): Finding[] {
    return [...this.#findings]
      .toSorted()
      .map(([, finding]) => finding)
      .filter(({ text, fault, isOfAnyText }) => {
        if (isOfAnyText) return true
        if (this.#englishOnly.has(text)) return !this.served.has(text)
        const own = this.served.takeFrom(text)
        // A fault of language is judged again on what `takeFrom` returns. Other faults, such as
        // "is cut", stay if that still has a letter.
        return fault === this.#faultOf(text) ? this.#faultOf(own) : /\p{L}/u.test(own)
      })
  }

  #faultOf(text: string): string | undefined {
    // Has to come first, since a language's name in its own script could otherwise count as
    // foreign.
    if (choices.has(text)) return undefined
    if (KEY.test(text)) return 'is a key'
    if (/\p{sc=Han}/u.test(text) && !/^(zh|ja)/.test(this.locale)) return 'is Chinese'
    if (this.locale === 'en' || this.#ownTexts.has(text)) return undefined
    // In Latin script, a stray word could belong to the language, so only whole English messages
    // count. Elsewhere, one English word is enough.
    const isEnglish = this.#englishOnly.has(text) || (!this.#isLatin && ENGLISH_WORD.test(text))
    return isEnglish ? 'is English' : undefined
  }

  /** Returns a button's text in this language, or a pattern if the text has placeholders. */
  wordsOf(key: string): string | RegExp {
    const message = this.#own.get(key) ?? english[key as keyof typeof english]
    if (!message.includes('{')) return message
    // Punctuation becomes a dot, which matches any character, so nothing needs escaping: "Play
    // {count} (new)" gives /Play .* .new./.
    const pieces = message.split(/\{\w+\}/).map((piece) => piece.replace(/[^\p{L}\p{N}\s]/gu, '.'))
    return new RegExp(pieces.join('.*'))
  }
}
