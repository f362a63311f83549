/** Makes the changes that a message asks for, and collects those that aren't possible. */
import { clausesOf, isOrder } from './clauses'
import type { Language } from '../agent/types'
import type { Local } from '../local'
import { nameInText, redressed } from './designs'
import { bare } from './directions'
import { type Wish, wishesIn } from './hear'
import type { Project } from './records'
import { capital } from '../agent/capital'
import { directorTalk, joined } from './talk/talk'
import { fulfil } from './wishes'

const joints = /[,;，；、،؛]\s*|\s(?:but|aber)\s|但是?|不过|لكن/iu

/** Splits a sentence, since one half may hold praise and the other a wish. */
export const remarksIn = (words: string, language: Language): string[] =>
  clausesOf(words, language)
    .flatMap((clause) => clause.split(joints))
    .map((remark) => remark.trim())
    .filter(Boolean)

export interface Heeded {
  done: Wish[]
  /** Each change in the director's words. */
  changes: string[]
  /** Remarks that have changed something. */
  heeded: string[]
  /** Orders that the director can't carry out. */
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

/** Says which orders aren't possible, and which ones are. */
export function sorryFor(missed: readonly string[], language: Language): string {
  const talk = directorTalk(language)
  if (missed.length === 0) return ''
  const orders = missed.map((words) => talk.beyondMe(talk.quote(capital(bare(words)))))
  return joined(language, ...orders, talk.unclear)
}
