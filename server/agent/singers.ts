/** Wishes to hear the user's own voice: "with my voice", or "with my voice “Kitchen, late”" if there are several. */
import type { AgentTurn, OwnVoice } from './types'

const wantsOwn =
  /\b(?:(?:sing|make|do) (?:it|this|that|the song) )?(?:in|with|using|use|by) my (?:own )?voice\b|\bmy (?:own )?voice (?:should|can|could|must|sings?)\b|(?:用|拿)我(?:自己)?的?(?:声音|音色|嗓子)|\b(?:sing\p{L}* (?:es|das) )?(?:mit|in) meiner (?:eigenen )?stimme\b|بصوتي/iu

export interface SingerWish {
  voice?: OwnVoice
  /** The message without this wish. Empty if it says nothing else. */
  rest: string
}

/** Returns undefined if no voice of the user's is asked for, and no `voice` if it isn't clear which one is meant. */
export function singerIn({ text, voices = [] }: AgentTurn): SingerWish | undefined {
  const named = voices.find(({ name }) => text.toLowerCase().includes(name.toLowerCase()))
  if (!wantsOwn.test(text)) return undefined
  const voice = named ?? (voices.length === 1 ? voices[0] : undefined)
  const rest = text
    .replace(named?.name ?? '', '')
    .replace(/["“„«「]\s*["”“»」]/gu, '')
    .replace(wantsOwn, '')
  return { voice, rest: /[\p{L}\p{N}]{2}/u.test(rest.replace(justSing, '')) ? rest : '' }
}

/** Words that carry no further wish, as in "Sing it with my voice, please". */
const justSing =
  /\b(?:please|can you|could you|sing|make|do|use|it|this|that|the|song|now|let|bitte|sing\p{L}*|es|das)\b|[唱它请这首歌来吧]|غنّ\p{L}*|غني\p{L}*/giu
