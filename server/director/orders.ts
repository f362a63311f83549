/** Distinguishes orders to the director from ideas for a film. */
import { withoutFrame, wordsOf } from '../agent/hearing/clauses'
import { capital } from '../agent/capital'
import { tellsSomething } from '../agent/listen'
import type { Language } from '../agent/types'
import { isOrder } from './hearing/remarks'
import { type FilmSign, filmSignsIn, lexiconOf } from './hearing/signs'

const requests: ReadonlySet<FilmSign> = new Set([
  'want',
  'film',
  'about',
  'goOn',
  'add',
  'to',
] as const)
/** Letters between two words of a request: "make me a video". */
const GAP = 10

/** Takes "please make me a film about" off an idea. */
export function withoutRequest(text: string, language: Language): string {
  const bare = withoutFrame(text, lexiconOf(language))
  const signs = filmSignsIn(bare, language)
  let start = 0
  for (const { sign, at, end } of signs) {
    if (!requests.has(sign) || at - start > GAP) break
    start = end
  }
  const last = signs.at(-1)
  const isFilmLast = start > 0 && last?.sign === 'film' && last.end === bare.length
  const idea = bare.slice(start, isFilmLast ? Math.max(last.at, start) : undefined).trim()
  const { genitive } = wordsOf[language]
  return genitive && isFilmLast && idea.endsWith(genitive.word) ? idea.slice(0, -1) : idea
}

/** The idea as a title; empty if the text is only an order. */
export function subjectOf(text: string, language: Language): string {
  const subject = withoutRequest(text, language)
  return isOrder(text, language) && !tellsSomething(subject) ? '' : capital(subject)
}
