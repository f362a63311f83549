/** Makes the changes that a message asks for, and collects those that aren't possible. */
import type { Language } from '../agent/types'
import type { Local } from '../local'
import { bare } from './directions'
import { type Wish, wishesIn, wishesOf } from './hear'
import { remarksIn } from './hearing/remarks'
import type { Project } from './records'
import { capital } from '../agent/capital'
import { directorTalk, joined } from './talk/talk'
import { fulfil } from './wishes'

export interface Heeded {
  done: Wish[]
  /** Each change in the director's words. */
  changes: string[]
  /** Orders that the director can't carry out. */
  missed: string[]
}

/** Remarks that ask for something, but for nothing that the director knows. */
export const missedIn = (words: string, language: Language): string[] =>
  remarksIn(words, language)
    .filter((remark) => remark.asks && !remark.isEcho && wishesOf(remark).length === 0)
    .map(({ text }) => text)

export function heed(local: Local, project: Project, words: string): Heeded {
  const { language } = project
  const done = fulfil(local, project, wishesIn(words, language))
  const changes = new Set(done.map((wish) => directorTalk(language).change(wish)))
  return { done, changes: [...changes], missed: missedIn(words, language) }
}

/** Says which orders aren't possible, and which ones are. */
export function sorryFor(missed: readonly string[], language: Language): string {
  const talk = directorTalk(language)
  if (missed.length === 0) return ''
  const orders = missed.map((words) => talk.beyondMe(talk.quote(capital(bare(words)))))
  return joined(language, ...orders, talk.unclear)
}
