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
  /** The request id of the turn with which they went out. */
  id: string
  owner: string | number
  sessionId: string
  text: string
  attachments: ChatAttachment[]
  /** The turn was refused: the server has no use for them under this id. */
  isReturned?: boolean
}

/** Replaces the owner's id for guests. */
export const GUEST = 'guest'

const KEY = 'unsent_words'
/** The open fields that answer for words, by the id of these. */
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

/** Names the conversation of words from the home page, which begins only when they leave it. */
export const moveUnsent = (id: string, sessionId: string): void => patch(id, { sessionId })

export const returnUnsent = (id: string): void => patch(id, { isReturned: true })

/** Reserves a text for the field that it was sent from or that shows it, so that no other field does. */
export const claimUnsent = (id: string, field: object): void => void fields.set(id, field)

export function releaseUnsent(from: object, only?: string): void {
  for (const [id, field] of fields) {
    if (field === from && (only === undefined || id === only)) fields.delete(id)
  }
}

/** Finds the texts that no field shows or sends now, oldest first. Computed values follow it. */
export const lostWords = (owner: string | number | undefined): UnsentWords[] =>
  readAll().filter(
    (words) =>
      isSameId(words.owner, owner) &&
      !fields.has(words.id) &&
      !isSessionRequesting(words.sessionId),
  )

/** Makes one entry of several, and keeps it in their place. */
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
