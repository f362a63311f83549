import { type PlainMessageKey, translate } from '@/locales/translate'
import { confirmedLyricsOf } from './confirmedLyrics'
import type { ChatMessage } from './types'

/** Earlier versions began the message for a chosen plan with this text, whatever the user's language. */
export const legacyPlanSelectionPrefix = '我看中这个了！👉 '

/** The markdown text of a message's bubble. */
export function messageText(message: ChatMessage): string {
  const { role, content, extensions } = message
  if (confirmedLyricsOf(message)) {
    return translate('ui.chat_extensions.i_have_confirmed_the_lyrics_of')
  }
  const isPlanChoice =
    role === 'user' &&
    extensions?.source === 'tpl_button' &&
    extensions.intent === 'select_plan' &&
    content.startsWith(`${legacyPlanSelectionPrefix}【`)
  return isPlanChoice
    ? `${translate('chat.message.plan_selection_prefix')} ${content.slice(legacyPlanSelectionPrefix.length)}`
    : (content ?? '')
}

const STATUSES = new Map<unknown, PlainMessageKey>([
  ['queue', 'chat.message.queuing'],
  ['pending', 'chat.message.waiting'],
  ['completed', 'chat.message.completed'],
  ['failed', 'chat.attachment_preview.failed'],
])

/** The progress of a song that is being made, such as "Queuing #345678". Undefined for other messages. */
export function messageStatusText(message: ChatMessage<'text'>): string | undefined {
  const { status, task_id } = message.data ?? {}
  if (!status && !task_id) return undefined
  const text = translate(STATUSES.get(status) ?? 'chat.attachment_preview.processing')
  return task_id ? `${text} #${String(task_id).slice(-6)}` : text
}
