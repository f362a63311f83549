/** Does what somebody says about a film, wish by wish, and knows what can't be done. */
import { clausesOf, isOrder } from '../agent/clauses'
import type { Language } from '../agent/types'
import type { Local } from '../local'
import { nameInText, redressed } from './designs'
import { bare } from './directions'
import { type Wish, wishesIn } from './hear'
import type { Project } from './records'
import { capital } from './talk/capital'
import { directorTalk, joined } from './talk/talk'
import { fulfil } from './wishes'

const joints = /[,;，；、،؛]\s*|\s(?:but|aber)\s|但是?|不过|لكن/iu

/** What is liked stands in one half of a sentence, what is wished in the other. */
export const remarksIn = (words: string, language: Language): string[] =>
  clausesOf(words, language)
    .flatMap((clause) => clause.split(joints))
    .map((remark) => remark.trim())
    .filter(Boolean)

export interface Heeded {
  done: Wish[]
  /** Each change, as the director tells it. */
  changes: string[]
  /** The remarks that have changed something. */
  heeded: string[]
  /** Orders in which nothing was heard that a film can have. */
  missed: string[]
}

export function heed(local: Local, project: Project, remarks: readonly string[]): Heeded {
  const { language } = project
  const talk = directorTalk(language)
  const all: Heeded = { done: [], changes: [], heeded: [], missed: [] }
  for (const remark of remarks) {
    const wishes = wishesIn(remark, language)
    const done = fulfil(local, project, wishes)
    const look = wishes.length > 0 ? undefined : redressed(project, remark)
    const changes = done.map((wish) => talk.change(wish))
    if (look?.isNew) changes.push(talk.looks(nameInText(project, look.design)))
    all.done.push(...done)
    all.changes.push(...changes)
    if (changes.length > 0) all.heeded.push(remark)
    else if (wishes.length === 0 && !look && isOrder(remark, language)) all.missed.push(remark)
  }
  return all
}

/** Says so of each, and what can be asked for instead. */
export function sorryFor(missed: readonly string[], language: Language): string {
  const talk = directorTalk(language)
  if (missed.length === 0) return ''
  const orders = missed.map((words) => talk.beyondMe(talk.quote(capital(bare(words)))))
  return joined(language, ...orders, talk.unclear)
}
