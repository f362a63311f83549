/** Corrects typing errors before a message is read. */
import { capital } from './capital'

const known = [
  ...['change', 'replace', 'remove', 'delete', 'another', 'rewrite', 'version', 'previous'],
  ...['first', 'second', 'third', 'chorus', 'verse', 'title', 'lyrics'],
  ...['faster', 'slower', 'shorter', 'longer', 'happier', 'sadder'],
]

/** Words that only look like errors in the known ones. */
const others = new Set([
  ...['loner', 'lounger', 'veers', 'sower', 'sorter', 'saddler', 'anther', 'pervious'],
  ...['changer', 'remover', 'replacer', 'rewriter'],
])

const apostrophes =
  /\b(don|doesn|didn|can|won|isn|aren|wasn)t\b|\b(that|it|what|she|he)s\b(?= )|\b(i)(ve|m)\b/gi

const days = /\b(?:mon|tues|wednes|thurs|fri|satur|sun)days?\b/g

const sorted = (word: string) => [...word].toSorted().join('')

/** Accepts two swapped letters, a missing or an extra one. A different letter often makes another word. */
function isSlip(typed: string, word: string): boolean {
  if (typed[0] !== word[0] || typed === word) return false
  if (typed.length === word.length) return sorted(typed) === sorted(word)
  const [short, long] = typed.length < word.length ? [typed, word] : [word, typed]
  if (long.length - short.length > 1 || long === `${short}s` || long === `${short}d`) return false
  return [...long].some((_, at) => long.slice(0, at) + long.slice(at + 1) === short)
}

export const spelled = (text: string): string =>
  text
    .replace(apostrophes, (whole, not?: string, is?: string) =>
      not ? `${not}’t` : is ? `${is}’s` : `${whole[0]}’${whole.slice(1)}`,
    )
    .replace(days, capital)
    .replace(/\b[a-z]{5,}\b/g, (typed) =>
      others.has(typed) ? typed : (known.find((word) => isSlip(typed, word)) ?? typed),
    )
