/** Turns a reply into one text, and into pieces with pauses, like somebody who thinks while writing. */
import { between, randomFrom } from '../random'
import type { AgentReply, SpokenPiece } from './types'

const FIRST_WORD_MS = [600, 1200] as const
const PIECE_MS = 30
/** The shortest and longest time in which a card is sent, whatever its length. */
const CARD_MS = [2800, 3900] as const

/** Writes the prose, a fenced JSON object, and the questions as a list on the last line. */
export function replyText({
  prose,
  card,
  questions,
}: Pick<AgentReply, 'prose' | 'card' | 'questions'>): string {
  const parts = [prose]
  if (card) parts.push(`\`\`\`json\n${JSON.stringify(card, null, 2)}\n\`\`\``)
  if (questions.length > 0) parts.push(JSON.stringify(questions))
  return parts.join('\n\n')
}

/** Splits a text into pieces of a few characters, with pauses. A card has larger ones, to be sent within `CARD_MS`. */
export function speak(text: string): SpokenPiece[] {
  const random = randomFrom(text)
  const cardStart = text.indexOf('```')
  const prose = cardStart < 0 ? text : text.slice(0, cardStart)
  const pieces = piecesOf(prose, () => Math.round(between(random, 4, 14)))
  if (cardStart >= 0) {
    const card = text.slice(cardStart)
    const steps = Math.round(between(random, ...CARD_MS) / PIECE_MS)
    const size = Math.max(6, Math.ceil(card.length / steps))
    pieces.push(...piecesOf(card, () => size))
  }
  return pieces.map((piece, index) => ({
    text: piece,
    pauseMs: index === 0 ? Math.round(between(random, ...FIRST_WORD_MS)) : PIECE_MS,
  }))
}

/** Splits a text, but never a character such as an emoji. */
function piecesOf(text: string, nextSize: () => number): string[] {
  const characters = Array.from(text)
  const pieces: string[] = []
  for (let at = 0; at < characters.length;) {
    const size = nextSize()
    pieces.push(characters.slice(at, at + size).join(''))
    at += size
  }
  return pieces
}
