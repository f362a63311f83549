/** The creation agent: one turn of a conversation is one call, and the conversation is in its memory. */
import { replyText } from './speak'
import type { AgentMemory, AgentReply, AgentTurn } from './types'

export function startMemory(seed: string): AgentMemory {
  return { seed, songsMade: 0 }
}

export function answerTurn(memory: AgentMemory, turn: AgentTurn): AgentReply {
  const title = turn.text.split(/\s+/).slice(0, 4).join(' ') || 'A song'
  const prose = 'That is a song already. Here are three ways to sing it.'
  const plans = ['Close and quiet', 'On the road', 'Everybody sings'].map((name) => ({
    name,
    title,
    tags: ['folk', 'guitar'],
    content: turn.text,
  }))
  const card = { tpl: 'plan_selector' as const, plans }
  const questions = ['Make it a little warmer', 'Who is singing to whom?']
  return { memory, prose, card, questions, text: replyText({ prose, card, questions }) }
}
