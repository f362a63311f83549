/** Cleans the fields of cards, as a model may write a number for a title, or a list instead of a text. */
import { recordOf, type ServerRecord } from '../serverFields'

const TEXTS = new Set([
  'title',
  'name',
  'planName',
  'description',
  'styles',
  'content',
  'thoughtProcess',
  'reply_text',
  'visualColor',
  'label',
  'message',
  'error_message',
])
/** Fields that hold a text or a list of texts. */
const LINES = new Set(['lyrics', 'tags', 'change_summary'])
const RECORD_LISTS = new Set([
  'plans',
  'titles',
  'songs',
  'candidates',
  'audio_candidates',
  'melody_candidates',
])

function textOf(value: unknown): string | undefined {
  if (Array.isArray(value)) return value.map(textOf).filter(Boolean).join(', ')
  return typeof value === 'string' || typeof value === 'number' ? String(value) : undefined
}

function readItem(item: unknown): ServerRecord[] {
  const title = textOf(item)
  const record = title ? { title } : recordOf(item)
  if (!record || !Object.keys(record).length) return []
  const fields = readCardFields(record)
  if (typeof fields.tags === 'string') fields.tags = fields.tags.split(/\s*[,，、]\s*/)
  return [fields]
}

function readField(key: string, value: unknown): unknown {
  if (TEXTS.has(key)) return textOf(value)
  const isList = Array.isArray(value)
  if (RECORD_LISTS.has(key)) return isList ? value.flatMap(readItem) : undefined
  if (LINES.has(key)) return isList ? value.map((line) => textOf(line) ?? '') : textOf(value)
  return value
}

/** Converts the fields named above. All others stay as they are, because the app sends them back to the agent. */
export function readCardFields(card: ServerRecord): ServerRecord {
  const fields = Object.entries(card).map(([key, value]) => [key, readField(key, value)] as const)
  return Object.fromEntries(fields.filter(([, value]) => value !== undefined))
}
