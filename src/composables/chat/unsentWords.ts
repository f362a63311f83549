/**
 * Keeps texts that have left their field until the server has them. They stay on the phone for their author,
 * as the connection, the page or the app may end before that.
 */
import { shallowReactive } from 'vue'
import { storage } from '@/runtime/storage'
import type { ChatAttachment } from '@/utils/chatAttachment'
import { isSameId } from '@/utils/serverFields'
import { isSessionRequesting } from './sessionRequests'

export interface UnsentWords {
  /** Request id of the turn that sent the text. */
  id: string
  owner: string | number
  sessionId: string
  text: string
  attachments: ChatAttachment[]
  /**
   * True if the text came back to its field, so that it counts as unsent even if the history contains its
   * turn.
   */
  isReturned?: boolean
}

/** Replaces the owner's id for guests. */
export const GUEST = 'guest'

const KEY = 'unsent_words'
/** The open fields that show or send a text, by the text's id. */
const fields = shallowReactive(new Map<string, object>())

const readAll = (): UnsentWords[] => storage.get<UnsentWords[]>(KEY) ?? []

function change(id: string, renewed?: UnsentWords): void {
  const all = readAll()
  const others = all.filter((words) => words.id !== id)
  if (renewed) storage.keep(KEY, [...others, renewed])
  else if (others.length < all.length) storage.keep(KEY, others)
}

export const keepUnsent = (words: UnsentWords): void => change(words.id, words)

export function forgetUnsent(id: string): void {
  fields.delete(id)
  change(id)
}

/** Call this after an account was deleted. */
export const forgetUnsentOf = (owner: string | number): void =>
  storage.keep(
    KEY,
    readAll().filter((words) => !isSameId(words.owner, owner)),
  )

function patch(id: string, facts: Partial<UnsentWords>): void {
  const known = readAll().find((words) => words.id === id)
  if (known) change(id, { ...known, ...facts })
}

/** Adds the conversation to a text from the home page: it begins only when the text is sent. */
export const moveUnsent = (id: string, sessionId: string): void => patch(id, { sessionId })

export const returnUnsent = (id: string): void => patch(id, { isReturned: true })

/** Reserves a text for the field that sends or shows it, so that no other field shows it. */
export const claimUnsent = (id: string, field: object): void => void fields.set(id, field)

export function releaseUnsent(from: object, only?: string): void {
  for (const [id, field] of fields) {
    if (field === from && (only === undefined || id === only)) fields.delete(id)
  }
}

/** Finds the texts that no field shows or sends now. Computed values may call it. */
export const lostWords = (owner: string | number | undefined): UnsentWords[] =>
  readAll().filter(
    (words) =>
      isSameId(words.owner, owner) &&
      !fields.has(words.id) &&
      !isSessionRequesting(words.sessionId),
  )

/** Joins several texts into one, which replaces them in the storage. */
export function joinUnsent(lost: UnsentWords[]): UnsentWords | undefined {
  const [first, ...others] = lost
  if (!first || others.length === 0) return first
  const text = lost.map((words) => words.text).join('\n')
  const attachments = lost.flatMap((words) => words.attachments)
  const joined = { ...first, text, attachments, isReturned: true }
  keepUnsent(joined)
  for (const { id } of others) forgetUnsent(id)
  return joined
}
