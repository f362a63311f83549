/** The voice of a language: what its first writer settled, for whoever writes its next message. */
import type { Locale } from '../../src/locales/languages'
import type { MessageKey } from '../../src/locales/messages'

/** What a word of the product means, by the English that names it. */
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
  /** Who speaks to whom and how; marks, capitals. Ten lines at most. */
  manner: string[]
  /** The product's word, then the stems by which its forms are found. */
  terms: Partial<Record<Term, string[]>>
  /** Word for word, with their own exceptions to all rules. */
  settled: Partial<Record<MessageKey, string>>
  /** What no other message of this language holds. */
  never?: RegExp
  /** Closes like the English message; with "dots" it has "..." for "…" as well. */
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

/** Latin names and addresses keep their own marks in every language. */
const foreign = /\{[^}]*\}|\[\[\w+\]\]|https?:\S+|[\w.-]+@[\w.-]+|[A-Z][\w./]*[/-][\w ./-]*\d+/g

/** Says what in a translation is out of tune, or nothing. */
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

/** Messages that speak of a term without its word. A hint: a sentence may do without. */
export function findStrayTerms(voice: Voice, message: string, english: string): Term[] {
  const text = message.toLocaleLowerCase()
  return (Object.keys(termSenses) as Term[]).filter((term) => {
    const stems = voice.terms[term]
    if (!stems || !termSenses[term][0].test(english)) return false
    return !stems.some((stem) => text.includes(stem.toLocaleLowerCase()))
  })
}
