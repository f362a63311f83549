/** JSON as a language model writes it: inside prose, cut off, with raw line breaks and loose quotes. */
import { jsonrepair } from 'jsonrepair'
import { parseJson } from '../serverFields'

const CLOSER: Record<string, string> = {
  '{': '}',
  '[': ']',
  '“': '”',
  '‘': '’',
  '"': '"',
  "'": "'",
}

const isQuote = (char: string) => `"'“‘`.includes(char)

/** A text begins after one of these or after another text. Elsewhere a "'" is an apostrophe. */
const BEFORE_TEXT = '[{,:"\'”’'

/** Returns the position after the bracket that closes the one at `start`. */
export function matchingBracketEnd(text: string, start: number): number | undefined {
  const closers: string[] = []
  let quoteEnd = ''
  let before = ''
  for (let at = start; at < text.length; at++) {
    const char = text[at]!
    if (quoteEnd) {
      if (char === '\\') at++
      else if (char === quoteEnd) quoteEnd = ''
    } else if (isQuote(char) && BEFORE_TEXT.includes(before)) quoteEnd = CLOSER[char]!
    else if (char === '{' || char === '[') closers.push(CLOSER[char]!)
    else if (char === '}' || char === ']') {
      if (closers.pop() !== char) return undefined
      if (!closers.length) return at + 1
    }
    if (char.trim()) before = char
  }
  return undefined
}

/** Returns the first complete pair of these brackets with its content. Ignores the other kind of brackets. */
export function findBalancedJson(text: string, opener: '{' | '[' = '{'): string | undefined {
  const start = text.indexOf(opener)
  if (start < 0) return undefined
  let depth = 0
  let isInString = false
  for (let at = start; at < text.length; at++) {
    const char = text[at]
    if (char === '"') isInString = !isInString
    else if (isInString) at += char === '\\' ? 1 : 0
    else if (char === opener) depth++
    else if (char === CLOSER[opener] && --depth === 0) return text.slice(start, at + 1)
  }
  return undefined
}

/**
 * Closes the open parts of a text that is still arriving, drops its last unreadable piece, and escapes raw
 * line breaks. A growing card is parsed at every step, so a general repair would guess differently each
 * time.
 */
function completeJson(text: string): string {
  const closers: string[] = []
  let escaped = ''
  let copied = 0
  let isInString = false
  let isValueNext = false
  /** The position from which a key has no value yet, or a number or word may be incomplete. */
  let unreadable: number | undefined
  for (let at = 0; at < text.length; at++) {
    const char = text[at]!
    if (isInString) {
      if (char === '\\') {
        const next = at + (text[at + 1] === 'u' ? 6 : 2)
        if (next > text.length) unreadable ??= at
        at = next - 1
      } else if (char === '"') isInString = false
      else if (char < ' ') {
        escaped += text.slice(copied, at) + JSON.stringify(char).slice(1, -1)
        copied = at + 1
      }
    } else if (char === '"') {
      isInString = true
      if (isValueNext) unreadable = undefined
    } else if (char === '{' || char === '[') {
      closers.push(CLOSER[char]!)
      isValueNext = char === '['
      unreadable = at + 1
    } else if (char === closers.at(-1)) {
      closers.pop()
      unreadable = undefined
    } else if (char === ',') {
      isValueNext = closers.at(-1) === ']'
      unreadable = at
    } else if (char === ':') isValueNext = true
  }
  const isCutInValue = isInString && isValueNext
  const end = text.slice(copied, unreadable) + (isCutInValue ? '"' : '')
  return escaped + end + closers.toReversed().join('')
}

/** Returns undefined if the text can't be repaired. */
export function parseBrokenJson(text: string): unknown {
  const value = parseJson(text) ?? parseJson(completeJson(text))
  if (value !== undefined) return value
  try {
    return JSON.parse(jsonrepair(text))
  } catch {
    return undefined
  }
}
