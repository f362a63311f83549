/** Types and words that all rules for wishes share. */
import type { Change, Place } from '../changes'
import { Said } from '../hearing/said'
import type { Sign } from '../hearing/signs'

/** Subjects of earlier clauses, for "change it" and "the rest". */
export interface Thread {
  focus?: Place
  /** All places of the clause before. */
  both?: Place[]
  /** Places that stay as they are. */
  kept: Place[]
  /** Everything else is dropped already: "only the first verse, nothing else". */
  isAlone?: boolean
  /** The title was named, and its new words may follow: "… the title. Make it Hafen." */
  isOnTitle?: boolean
  /** The clause before, which "put that in" and "lose it" may refer to. */
  last?: Said
  /** Everything that the message has said so far. */
  before: string
}

export type Rule = (said: Said, thread: Thread, next?: Said) => Change[] | undefined

export const isSentence = (text: string) =>
  text.split(' ').length > 2 || /\p{Script=Han}{4}/u.test(text)

/** Signs that order something. */
export const orders: readonly Sign[] = [
  'add',
  'drop',
  'change',
  'swap',
  'move',
  'other',
  'translate',
]
