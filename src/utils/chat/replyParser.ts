/** Turns the agent's replies into messages. A reply is prose, often with a JSON object that is shown as a card. */
import { parseJson, recordOf, type ServerRecord } from '../serverFields'
import { findBalancedJson, parseBrokenJson } from './brokenJson'
import { readCardFields } from './cardFields'
import { extractSuggestedQuestions } from './suggestedQuestions'
import type { ChatMessage, ChatMessageType } from './types'

export interface ParsedReply {
  /** A JSON object was found and used. */
  isJSON: boolean
  /** The kind of card. The object names it, or it is clear from the object's fields. */
  tpl?: string
  data?: ServerRecord
  /** The text to show with the card or, if there is no card, on its own. */
  content: string
  originalData?: ServerRecord
  suggestedQuestions?: string[]
}

const MESSAGE_TYPES = new Map<string | undefined, ChatMessageType>([
  ['plan_selector', 'analysis_result'],
  ['lyrics_viewer', 'draft_editor'],
  ['songs_list', 'generation_result'],
  ['music_queue', 'music_queue'],
  ['melody_preparation', 'melody_preparation'],
  ['title_selector', 'title_selector'],
  ['creation_source_selector', 'creation_source_selector'],
])

/** The templates that are shown as cards. A reply with any other one is shown as text. */
export const structuredCardTemplates = [...MESSAGE_TYPES.keys()] as readonly string[]

export const isCardReply = (reply: ParsedReply): boolean =>
  reply.isJSON && MESSAGE_TYPES.has(reply.tpl)

const INHERITED_BY_PLANS = [
  'cover_type',
  'qova_song_id',
  'lyrics_edit_mode',
  'audio_url',
  'melody_reference_id',
  'generation_reference_id',
]

const JSON_FENCE = '```json'
/** Matches the start of an object, even if only its "{" has arrived. Doesn't match "Dear {name}". */
const OBJECT_START = /\{\s*(?:["'“]|$)/
const SHORTEST_CONTENT = 10
const SHORTEST_LYRICS = 50

export function replyContentOf(value: unknown): string {
  if (typeof value === 'string') return value
  const { content, thoughtProcess, message, text } = recordOf(value) ?? {}
  const isText = (field: unknown) => typeof field === 'string' || typeof field === 'number'
  return String([content, thoughtProcess, message, text].find(isText) ?? '')
}

/** Returns the text before the JSON object. If there is no object, or no text before it, returns everything. */
export function leadingReplyText(text: string): string {
  const trimmed = text.trim()
  const start = trimmed.search(OBJECT_START)
  if (start <= 0) return trimmed
  return trimmed
    .slice(0, start)
    .replaceAll(JSON_FENCE, '')
    .replace(/tpl":\s*"[^"]+",?/g, '')
    .trim()
}

/** The readable part of a reply that is still being written, without half objects or half questions. */
export function growingReplyText(text: string): string {
  const card = text.search(/```(?:json|\s*\[|\w*\s*$)|\{\s*(?:["'“]|$)/)
  const prose = card < 0 ? text : text.slice(0, card)
  return prose.replace(/\n[ \t]*(?:\[\s*(?:["“][^]*)?|`{1,2})$/, '').trim()
}

function withInheritedFields(plan: unknown, reply: ServerRecord): unknown {
  const own = recordOf(plan)
  if (!own) return plan
  const missing = INHERITED_BY_PLANS.filter((key) => (own[key] ?? '') === '' && key in reply)
  return { ...own, ...Object.fromEntries(missing.map((key) => [key, reply[key]])) }
}

export function detectReplyTemplate(reply: ServerRecord): ParsedReply {
  const { plans } = reply
  const data = readCardFields(
    Array.isArray(plans)
      ? { ...reply, plans: plans.map((plan) => withInheritedFields(plan, reply)) }
      : reply,
  )
  const content = replyContentOf(data)
  const parsed = { isJSON: true, data, content, originalData: data }

  if (reply.tpl) return { ...parsed, tpl: String(reply.tpl) }
  if (Array.isArray(plans)) {
    return { ...parsed, tpl: 'plan_selector', content: String(reply.thoughtProcess || content) }
  }
  if (Array.isArray(reply.songs)) {
    const message = `✅ 音乐生成成功！共生成 ${reply.songs.length} 首歌曲`
    return { ...parsed, tpl: 'songs_list', content: message }
  }
  const { lyrics, type } = reply
  if (typeof lyrics === 'string' && lyrics.length > SHORTEST_LYRICS && !type) {
    return { ...parsed, tpl: 'lyrics_viewer', content: lyrics }
  }
  return parsed
}

/** Finds the JSON object in a text, even if its end is missing. */
function findObject(text: string): ServerRecord | undefined {
  const fence = text.indexOf(JSON_FENCE)
  const fenced =
    fence < 0
      ? ''
      : text
          .slice(fence + JSON_FENCE.length)
          .split('```', 1)[0]!
          .trim()
  const start = Math.max(text.search(OBJECT_START), text.indexOf('{'))
  const source = fenced || text.slice(start)
  if (!source.includes('{')) return undefined
  return recordOf(parseBrokenJson(findBalancedJson(source) ?? source))
}

function parseText(text: string): ParsedReply {
  const found = extractSuggestedQuestions(text)
  const rest = found ? (text.slice(0, found.start) + text.slice(found.end)).trim() : text
  const questions = found && { suggestedQuestions: found.questions }

  // a plain number or list is the agent's text, not a record
  const whole = parseJson(text)
  if (recordOf(whole) || typeof whole === 'string') {
    return { ...parseAssistantReply(whole), ...questions }
  }
  const object = findObject(rest)
  if (!object) return { isJSON: false, content: leadingReplyText(rest) || rest, ...questions }

  const parsed = detectReplyTemplate(object)
  if (parsed.content.length < SHORTEST_CONTENT) {
    const hasProse = !rest.trimStart().startsWith('{')
    parsed.content = (hasProse && leadingReplyText(rest)) || parsed.content
  }
  return { ...parsed, ...questions }
}

export function parseAssistantReply(reply: unknown): ParsedReply {
  if (typeof reply === 'string') return parseText(reply)
  const record = recordOf(reply)
  if (!record) return { isJSON: false, content: String(reply ?? '') }
  if (record.type === 'text' && record.content) {
    return { isJSON: false, content: String(record.content) }
  }
  return detectReplyTemplate(record)
}

export function templateToMessage(
  reply: ParsedReply,
  role: ChatMessage['role'] = 'qova',
): ChatMessage {
  const { tpl, data, content, suggestedQuestions } = reply
  return {
    type: MESSAGE_TYPES.get(tpl) ?? 'text',
    id: `${Date.now()}${role === 'qova' ? '_ai' : ''}`,
    role,
    content: content || '...',
    data,
    ...(suggestedQuestions && { suggestedQuestions }),
  } as ChatMessage
}
