/** Builds the data that a button sends to the agent together with a text, and reads it from stored messages. */
import { asRecord, firstFilled, firstPresent, recordOf, type ServerRecord } from '../serverFields'
import type { ChatExtension, ChatExtensionField } from './types'

const SCHEMA = 'qova.chat.extensions.v1'

/** Marks the message by which a user confirmed lyrics. */
export const lyricsPresentation = 'lyrics_reference_card_v1'

export type ChatExtensionFieldInput = Omit<ChatExtensionField, 'display'> & {
  display?: Partial<ChatExtensionField['display']>
}

export interface ChatExtensionInput {
  source: string
  intent: string
  fields: (ChatExtensionFieldInput | undefined)[]
  payload?: ChatExtension['payload']
}

/** True for 0 and false, but not for blank texts and empty lists. */
export function hasExtensionValue(value: unknown): boolean {
  if (typeof value === 'string') return value.trim() !== ''
  return Array.isArray(value) ? value.length > 0 : value !== undefined && value !== null
}

function withDisplay(field: ChatExtensionFieldInput, position: number): ChatExtensionField {
  const { visible = true, order = position } = asRecord(field.display)
  return { ...field, display: { visible, order } }
}

/** Removes empty fields, and numbers the others without gaps. */
export function normalizeExtensionFields(
  fields: ChatExtensionInput['fields'],
): ChatExtensionField[] {
  const isKept = (field?: ChatExtensionFieldInput): field is ChatExtensionFieldInput =>
    Boolean(field?.key) && hasExtensionValue(field!.value)
  return fields.filter(isKept).map(withDisplay)
}

/** Returns undefined if there is nothing to send. */
export function buildChatExtension(input: ChatExtensionInput): ChatExtension | undefined {
  const { source, intent, payload } = input
  const fields = normalizeExtensionFields(input.fields)
  if (!fields.length && !payload) return undefined
  return { schema: SCHEMA, source, intent, fields, ...(payload && { payload }) }
}

/** Reads the extension of a message from the history. Earlier versions stored it in other forms. */
export function readMessageExtensions(message: ServerRecord): ChatExtension | undefined {
  const extras = asRecord(message.extras)
  const stored: unknown = firstPresent(
    extras.ext,
    extras.message_ext,
    message.ext,
    message.message_ext,
    message.message_extensions,
    message.extensions,
    message.extra_fields,
    message.extra,
  )
  if (Array.isArray(stored)) {
    return buildChatExtension({ source: 'system', intent: 'legacy_extra_fields', fields: stored })
  }
  const record = asRecord(stored)
  if (!Array.isArray(record.fields)) return undefined
  if (record.schema === SCHEMA) {
    return { ...(record as ChatExtension), fields: normalizeExtensionFields(record.fields) }
  }
  return buildChatExtension({
    source: firstFilled(record.source, 'system'),
    intent: firstFilled(record.intent, 'message_extra'),
    fields: record.fields,
    payload: recordOf(record.payload),
  })
}

/** Returns the id by which the confirmation of a draft is recognised; "" for every other message. */
export function extensionPresentationId(extension: ChatExtension | undefined): string {
  const { message_presentation, message_presentation_id: id } = asRecord(extension?.payload)
  return message_presentation === lyricsPresentation && typeof id === 'string' ? id : ''
}

const isFilledText = (value: unknown) => typeof value === 'string' && value.trim() !== ''

/** True when a message from the history has anything to show. */
export function isMessageVisible(message: ServerRecord): boolean {
  if (isFilledText(message.content)) return true
  if (message.role !== 'user') return false
  const { image_url, audio_url, video_url, doc_url, link_url } = message
  return (
    [image_url, audio_url, video_url, doc_url, link_url].flat().some(isFilledText) ||
    Boolean(message.referenced_song) ||
    Boolean(readMessageExtensions(message)?.fields.some((field) => field.display.visible))
  )
}
