/** Parses the director's answers: text with a card as JSON in between. Malformed parts are ignored. */
import type { VideoHistoryMessage } from '@/services/videoAgentRecords'
import { asRecord, parseRecord, recordOf, recordsOf, type ServerRecord } from '@/utils/serverFields'
import type { VideoAction, VideoDirectorMessage, VideoMedia } from '../records'
import { localizeModeWords } from './modeWords'

/**
 * Without the g flag, exec starts at the beginning on every call. The lazy group ends at the first
 * closing fence, so two cards aren't read as one.
 */
const CARD = /```json([\s\S]*?)```/
/**
 * The global copy removes every card from the shown text, although only the first one is read.
 */
const CARDS = new RegExp(CARD, 'g')
const MEDIA = new Set(['image', 'video', 'audio'])

/**
 * Addresses of other schemes, such as javascript: or file:, are refused before they can become
 * media.
 */
export const isWebAddress = (url: unknown): url is string =>
  typeof url === 'string' && /^https?:\/\//i.test(url)

/**
 * The given fields are spread first, so the normalised ones replace them. An action without an id
 * gets its position among the labelled actions, for example '0' for the first.
 */
function readAction(given: ServerRecord, at: number): VideoAction {
  const payload = recordOf(given.payload)
  return {
    ...given,
    action_id: String(given.action_id ?? at),
    label: localizeModeWords(given.label),
    description: given.description && localizeModeWords(given.description),
    intent: String(given.intent ?? ''),
    payload: payload && {
      ...payload,
      user_message: payload.user_message && localizeModeWords(payload.user_message),
    },
    video_action: recordOf(given.video_action) as VideoAction['video_action'],
  }
}

/** Returns the pictures, films and sounds of a card's assets. */
const readMedia = (assets: unknown): VideoMedia[] =>
  recordsOf(assets).flatMap(({ name, file_manifest }) =>
    recordsOf(asRecord(file_manifest).files)
      .filter(({ url, media_type }) => isWebAddress(url) && MEDIA.has(media_type))
      .map(({ url, media_type }) => ({ url, type: media_type, name })),
  )

function readCard({ tpl, data: given }: ServerRecord) {
  const template = String(tpl ?? '')
  const templateData = asRecord(given)
  // Only null or undefined falls back to the decision's actions. A wrong value such as 'none'
  // counts as given and yields an empty list.
  const actions = recordsOf(templateData.actions ?? asRecord(templateData.decision).actions)
  const isReview = template === 'video_asset_review'
  // The kind depends on the actions before those without a label are dropped. The review comes
  // last, so a review with buttons is an 'asset' and not a 'decision'.
  return {
    template,
    templateData,
    actions: actions.filter(({ label }) => label).map(readAction),
    media: isReview ? [] : readMedia(templateData.assets),
    ...(actions.length > 0 && { message_type: 'decision' }),
    ...(isReview && { message_type: 'asset' }),
  }
}

/**
 * The message is spread last, so its fields win over the defaults, even a field that is explicitly
 * undefined.
 */
export const createMessage = (
  message: Pick<VideoDirectorMessage, 'id' | 'role' | 'text'> & Partial<VideoDirectorMessage>,
): VideoDirectorMessage => ({
  message_type: 'text',
  actions: [],
  media: [],
  template: '',
  templateData: {},
  progressSteps: [],
  ...message,
})

/**
 * The card's fields follow the given type, so a card with actions turns a 'result' into a
 * 'decision'.
 */
function buildReply(id: string, text: string, type: string, card?: ServerRecord) {
  return createMessage({
    id,
    role: 'assistant',
    message_type: type,
    text: localizeModeWords(text.replace(CARDS, '').trim()),
    ...(card && readCard(card)),
  })
}

export const parseDirectorReply = (id: string, text: string, type = 'result') =>
  buildReply(id, text, type, parseRecord(CARD.exec(text)?.[1]))

export function mapHistoryMessage(message: VideoHistoryMessage): VideoDirectorMessage {
  const { turn_id, role, message_type = 'result' } = message
  const id = String(message.id)
  const content = String(message.content ?? '')
  const payload = asRecord(message.payload)
  if (role !== 'user') {
    // A payload with a tpl is the card itself; otherwise the card is looked for in the text, as in
    // a live answer.
    const reply = payload.tpl
      ? buildReply(id, content, message_type, payload)
      : parseDirectorReply(id, content, message_type)
    // The turn id lets the archive match this answer to the turn that is waiting for it.
    return { ...reply, turn_id }
  }
  // A value that isn't an array, even a single address, gives no media.
  const mediaOf = (urls: unknown, type: VideoMedia['type']) =>
    Array.isArray(urls) ? urls.filter(isWebAddress).map((url) => ({ url, type })) : []
  return createMessage({
    id,
    turn_id,
    role,
    text: content,
    media: [
      ...mediaOf(payload.image_url, 'image'),
      ...mediaOf(payload.video_url, 'video'),
      ...mediaOf(payload.audio_url, 'audio'),
    ],
    ...(payload.artifact_edit && {
      template: 'video_artifact_edit',
      templateData: { edit: payload.artifact_edit },
    }),
  })
}
