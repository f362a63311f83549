/** Text and files in the composer that the user has yet to send. */
import type { ChatAttachment } from '@/utils/chatAttachment'
import { asRecord, parseJson } from '@/utils/serverFields'

export interface WaitingWords {
  /** The request id, if the user has sent this text before. */
  id?: string
  text: string
  attachments: ChatAttachment[]
}

const isAttachment = (item: unknown): item is ChatAttachment =>
  /^https?:\/\//.test(String(asRecord(item).url))

/** Reads attachments from a link, which anybody may have written. */
export function readAttachments(json: string | undefined): ChatAttachment[] {
  const items = json ? parseJson(json) : []
  if (Array.isArray(items)) return items.filter(isAttachment)
  console.warn('[ChatDetail] the attachments of the link can not be read')
  return []
}
