/** Turns the server's records of a conversation into messages for the chat. */
import { stampDraftOriginSession } from '@/composables/chat/replyMessage'
import { isSuccess } from '@/services/base/unwrap'
import { songService } from '@/services/songService'
import { isMessageVisible, readMessageExtensions } from '@/utils/chat/extension'
import { parseAssistantReply, templateToMessage } from '@/utils/chat/replyParser'
import type { ChatMessage } from '@/utils/chat/types'
import {
  asRecord,
  firstFilled,
  numberOf,
  positiveWhole,
  recordOf,
  type ServerRecord,
} from '@/utils/serverFields'
import { historyMessageId } from './chatHistoryWindow'

/** Reads addresses that come alone or in lists. */
function attachmentsOf(message: ServerRecord, isAudioNamed: boolean): string[] {
  // With isAudioNamed set, audio_url is left out. The flattening goes one level deep, and blank or
  // non-string entries are dropped: an image_url of 'a' with a video_url of ['b', ''] gives ['a',
  // 'b'].
  const { image_url, audio_url, video_url, doc_url, link_url } = message
  return [image_url, isAudioNamed ? undefined : audio_url, video_url, doc_url, link_url]
    .flat()
    .filter((url) => typeof url === 'string' && url.trim() !== '')
}

/**
 * Keeps the record's own fields and settles its alternative spellings on songId and coverUrl,
 * which markDeletedSongs and the chat read. The order of the arguments decides which spelling
 * wins.
 */
function quotedSong(song: unknown): ChatMessage['referenced_song'] {
  const record = recordOf(song)
  if (!record) return undefined
  const { songId, id, song_id, coverUrl, cover_url } = record
  return {
    ...record,
    songId: positiveWhole(firstFilled(songId, id, song_id)),
    coverUrl: firstFilled(coverUrl, cover_url),
  }
}

function userMessage(message: ServerRecord): Partial<ChatMessage> {
  const extensions = readMessageExtensions(message)
  // When the message reports a choice of a recording, `audio_url` is that recording and no attachment.
  const isAudioNamed = extensions?.fields.some((field) => field.value_type === 'audio_url')
  const attachments = attachmentsOf(message, Boolean(isAudioNamed))
  return {
    role: 'user',
    type: 'text',
    content: message.content ?? '',
    ...(attachments.length > 0 && { attachments }),
    attachment_items: message.attachment_items,
    extensions,
  }
}

/**
 * Adds to a card what only the stored message around it knows. A reply without data stays without,
 * even if the message is marked as inherited.
 */
function cardData(message: ServerRecord, { type, data }: ReturnType<typeof templateToMessage>) {
  const { draft_reference, continuation_choice, inherited, id } = message
  if (!data) return undefined
  return {
    ...data,
    ...(type === 'draft_editor' && {
      draft_reference: draft_reference ?? { message_id: numberOf(id), revision: 0 },
    }),
    ...(asRecord(data).tpl === 'creation_source_selector' &&
      continuation_choice && { selection_receipt: continuation_choice }),
    ...(inherited && { inherited: true }),
  }
}

function agentMessage(message: ServerRecord, sessionId: string): Partial<ChatMessage> {
  // These facts are spread after the reply, so they replace fields of the same name in it; a
  // stored reply is never still streaming.
  const facts = { extensions: readMessageExtensions(message), isStreaming: false }
  try {
    const reply = templateToMessage(parseAssistantReply(message.content))
    const data = stampDraftOriginSession(reply.type, cardData(message, reply), sessionId)
    return { ...reply, ...facts, data } as Partial<ChatMessage>
  } catch (error) {
    // The error is caught for each message, so one unreadable reply doesn't keep the rest of the
    // conversation from loading.
    console.warn('[ChatDetail] a stored reply is shown as text', error)
    return { ...facts, role: 'qova', type: 'text', content: String(message.content ?? '') }
  }
}

/** Marks quoted songs that have been deleted since. */
async function markDeletedSongs(messages: ChatMessage[]): Promise<void> {
  // Collects the song objects themselves, not copies, so that setting isDeleted below reaches the
  // messages. Songs without an id are skipped, as they can't be looked up.
  const quoted = messages.flatMap(({ referenced_song: song }) => (song?.songId ? [song] : []))
  if (!quoted.length) return
  try {
    const ids = [...new Set(quoted.map(({ songId }) => songId!))]
    const answer = await songService.getBasicInfoBatch(ids)
    // Without a usable list nothing is marked; otherwise a failed lookup would make every quoted
    // song look deleted.
    if (!isSuccess(answer) || !Array.isArray(answer.data)) return
    const found = new Set(answer.data.map(({ id }: ServerRecord) => String(id)))
    for (const song of quoted) if (!found.has(String(song.songId))) song.isDeleted = true
  } catch (error) {
    console.warn('[ChatDetail] quoted songs were not looked up', error)
  }
}

export async function mapHistoryMessages(
  sessionId: string,
  stored: ServerRecord[],
): Promise<ChatMessage[]> {
  const messages = stored.flatMap((message, index) => {
    // A skipped record still counts in index: if the first of two records is hidden and the second
    // has no id, the second becomes history-legacy-<sessionId>-1.
    if (!message?.role || !isMessageVisible(message)) return []
    const read = { user: userMessage, assistant: agentMessage }[message.role as 'user']
    // Roles other than user and assistant have no reader, and their records are left out.
    if (!read) return []
    return {
      ...(read as typeof agentMessage)(message, sessionId),
      id: historyMessageId(sessionId, message.id, index),
      requestId: message.request_id || undefined,
      referenced_song: quotedSong(message.referenced_song),
    } as ChatMessage
  })
  // Awaited so that the marks are set before anyone gets the messages. It handles its own errors,
  // so a failed lookup doesn't fail the history.
  await markDeletedSongs(messages)
  return messages
}
