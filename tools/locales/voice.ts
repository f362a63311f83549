/** The voice of a language: decisions by its first translator that later messages follow. */
import type { Locale } from '../../src/locales/languages'
import type { MessageKey } from '../../src/locales/messages'

/** Meanings of the product's own terms, with the English words for them. */
export const termSenses = {
  proof: [
    /creation record|certificat|proof of creation|evidence/i,
    'that a song is the user’s own',
  ],
  credits: [/\bcredits?\b/i, 'what making songs costs'],
  waves: [/\bWaves\b/, 'a song’s points in the weekly chart'],
  badge: [/\b(badge|medal)s?\b/i, 'an award; "medal" is the same thing'],
  teenMode: [/\b(teen|minor) mode\b/i, 'one thing under both names'],
  coverPicture: [/\bcover\b(?! song)/i, 'a picture'],
  coverSong: [/\bcover song\b/i, 'a song sung anew'],
  work: [/\bworks?\b/i, 'a song that a user has made'],
  album: [/\balbums?\b/i, 'never the same word as playlist; also the phone’s photo album'],
  playlist: [/\bplaylists?\b/i, 'never the same word as album'],
  library: [/\b(library|materials?)\b/i, 'what a user has uploaded'],
  voice: [/\bvoices?\b/i, 'a singing voice'],
  stem: [/\bstems?\b/i, 'one separated track of a song'],
} satisfies Record<string, [english: RegExp, sense: string]>

export type Term = keyof typeof termSenses

export interface Voice {
  /** Form of address, tone, punctuation and capitals, in ten lines at most. */
  manner: string[]
  /** The product's word, followed by the stems of its other forms. */
  terms: Partial<Record<Term, string[]>>
  /** Messages with a fixed text, which may break the other rules. */
  settled: Partial<Record<MessageKey, string>>
  /** Expressions that no message in this language may contain. */
  never?: RegExp
  /** Compares the last punctuation mark with the English one. "dots" also requires "..." instead of "…". */
  end?: 'english' | 'dots'
}

export async function readVoice(locale: Locale): Promise<Voice> {
  const { voice } = (await import(`./voices/${locale}.ts`)) as { voice: Voice }
  return voice
}

const closings: Record<string, RegExp> = {
  '...': /(…|\.\.\.)$/,
  '.': /[.。।။។]$/,
  '?': /[?？؟]$/,
  '!': /[!！]$/,
  ':': /[:：៖]$/,
}

function closingOf(message: string): string {
  const text = message.trim().replace(/["'”’)）]+$/, '')
  return Object.keys(closings).find((mark) => closings[mark]!.test(text)) ?? ''
}

/** Placeholders, addresses and Latin names, which keep their own punctuation in every language. */
const foreign = /\{[^}]*\}|\[\[\w+\]\]|https?:\S+|[\w.-]+@[\w.-]+|[A-Z][\w./]*[/-][\w ./-]*\d+/g

/** Describes how a translation breaks the language's voice; undefined if it fits. */
export function findVoiceFault(
  voice: Voice,
  key: string,
  message: string,
  english: string,
): string | undefined {
  const settled = (voice.settled as Record<string, string>)[key]
  if (settled !== undefined) return settled === message ? undefined : `must read "${settled}"`
  const found = voice.never?.exec(message.replace(foreign, ''))
  if (found) return `holds "${found[0]}"`
  if (!voice.end) return undefined
  const wanted = closingOf(english)
  if (closingOf(message) !== wanted)
    return `should close with ${wanted ? `"${wanted}"` : 'no mark'}`
  return voice.end === 'dots' && message.includes('…') ? 'has "…" for "..."' : undefined
}

/** Terms in the English message whose translation is missing. Only a hint, since a sentence may do without. */
export function findStrayTerms(voice: Voice, message: string, english: string): Term[] {
  const text = message.toLocaleLowerCase()
  return (Object.keys(termSenses) as Term[]).filter((term) => {
    const stems = voice.terms[term]
    if (!stems || !termSenses[term][0].test(english)) return false
    return !stems.some((stem) => text.includes(stem.toLocaleLowerCase()))
  })
}
