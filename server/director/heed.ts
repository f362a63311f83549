/** Makes the changes that a message asks for, and collects those that aren't possible. */
import type { Language } from '../agent/types'
import type { Local } from '../local'
import { bare } from './directions'
import { distinct, type Wish, wishesOf } from './hear'
import { remarksIn } from './hearing/remarks'
import type { Project } from './records'
import { capital } from '../agent/capital'
import { directorTalk, joined } from './talk/talk'
import { fulfil } from './wishes'

export interface Heeded {
  done: Wish[]
  /** Each change in the director's words. */
  changes: string[]
  /** Remarks that have changed something. */
  heeded: string[]
  /** Orders that the director can't carry out. */
  missed: string[]
}

const drops = (wishes: readonly Wish[]) => wishes.some(({ kind }) => kind === 'drop')

export function heed(local: Local, project: Project, words: readonly string[]): Heeded {
  const { language } = project
  const talk = directorTalk(language)
  const all: Heeded = { done: [], changes: [], heeded: [], missed: [] }
  const remarks = words
    .flatMap((message) => remarksIn(message, language))
    .map((remark) => ({ remark, wishes: wishesOf(remark) }))
    // a new pace plans all shots again, so shots are removed last
    .toSorted((one, other) => Number(drops(one.wishes)) - Number(drops(other.wishes)))
  const clear = distinct(remarks.flatMap(({ wishes }) => wishes))
  for (const { remark, wishes } of remarks) {
    const done = fulfil(
      local,
      project,
      wishes.filter((wish) => clear.includes(wish)),
    )
    all.done.push(...done)
    all.changes.push(...done.map((wish) => talk.change(wish)))
    if (done.length > 0) all.heeded.push(remark.text)
    else if (wishes.length === 0 && remark.asks) all.missed.push(remark.text)
  }
  return all
}

/** Says which orders aren't possible, and which ones are. */
export function sorryFor(missed: readonly string[], language: Language): string {
  const talk = directorTalk(language)
  if (missed.length === 0) return ''
  const orders = missed.map((words) => talk.beyondMe(talk.quote(capital(bare(words)))))
  return joined(language, ...orders, talk.unclear)
}
