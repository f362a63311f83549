/** Rewrites sentences of the user's that say "I", for a song that several people sing. */
import type { Language } from '../types'

const german: Record<string, string> = {
  ...{ bin: 'sind', hab: 'haben', habe: 'haben', will: 'wollen', kann: 'können', muss: 'müssen' },
  ...{ darf: 'dürfen', mag: 'mögen', soll: 'sollen', weiß: 'wissen', werd: 'werden', tu: 'tun' },
  ...{ war: 'waren', möcht: 'möchten', hatte: 'hatten' },
}

/**
 * Irregular verbs come from the table, and the others get the ending they lack: "vermisse" becomes
 * "vermissen", "hoff" becomes "hoffen".
 */
const plural = (verb: string) =>
  german[verb] ?? (verb.endsWith('en') ? verb : verb.endsWith('e') ? `${verb}n` : `${verb}en`)

/** In "weil ich sie vermisse", the verb comes last. */
const early =
  /^(?:dass|weil|wenn|was|wie|wo|als|ob|den|die|das|der|dem|bevor|bis|seit|damit|obwohl|womit)$/i

function germanClause(clause: string): string {
  const words = clause.split(' ')
  const at = words.findIndex((word) => /^ich$/i.test(word))
  if (at < 0) return clause
  const isLast = at > 0 && early.test(words[at - 1]!)
  // The verb is last after a word such as "weil", directly after "ich" at the start or after
  // "und", and otherwise before it, as in "heute singe ich".
  const verb = isLast
    ? words.length - 1
    : at > 0 && !/^und$/i.test(words[at - 1]!)
      ? at - 1
      : at + 1
  const [, stem = '', end = ''] = /^(\p{L}*)(.*)$/u.exec(words[verb] ?? '') ?? []
  // A lone "ich" has no word at the verb's place, so nothing may be written there.
  if (stem) {
    const isCapital = /^\p{Lu}/u.test(stem)
    const said = plural(stem.toLowerCase())
    words[verb] = (isCapital ? said[0]!.toUpperCase() + said.slice(1) : said) + end
  }
  // Written after the verb, because in "weil ich" both have the same place and the pronoun must
  // win.
  words[at] = words[at]!.startsWith('I') ? 'Wir' : 'wir'
  return words.join(' ')
}

const rewritten: Record<Language, (text: string) => string> = {
  en: (text) =>
    text
      .replace(/\bI(?:’|')m\b|\bI am\b/g, 'we’re')
      .replace(/\bI was\b/g, 'we were')
      .replace(/\bI\b/g, 'we')
      .replace(/\bmy\b/gi, (word) => (word === 'My' ? 'Our' : 'our'))
      .replace(/\bme\b/g, 'us')
      .replace(/\bmine\b/g, 'ours')
      .replace(/^we/, 'We'),
  // The lookahead keeps an existing 我们 from getting a second 们.
  zh: (text) => text.replace(/我(?!们)/g, '我们'),
  // Splitting after commas keeps each comma with its clause, where `germanClause` puts it back
  // behind the verb.
  de: (text) =>
    text
      .split(/(?<=,) /)
      .map(germanClause)
      .join(' ')
      .replace(/(?<!\p{L})(?:mich|mir)(?!\p{L})/gu, 'uns')
      .replace(/(?<!\p{L})([Mm])ein(?=(?:e[mnrs]?)?(?!\p{L}))/gu, (_, letter: string) =>
        letter === 'M' ? 'Unser' : 'unser',
      ),
  ar: (text) => text,
}

/** "I miss her" becomes "We miss her". */
export const saidTogether = (text: string, language: Language): string => rewritten[language](text)
