/** Words and files that stand in the composer before the user sends them. */
import type { ChatAttachment } from '@/utils/chatAttachment'
import { asRecord, parseJson } from '@/utils/serverFields'

export interface WaitingWords {
  /** The request id with which the user's own words went out. */
  id?: string
  text: string
  attachments: ChatAttachment[]
}

const isAttachment = (item: unknown): item is ChatAttachment =>
  /^https?:\/\//.test(String(asRecord(item).url))

/** From a link, which anybody may have written. */
export function readAttachments(json: string | undefined): ChatAttachment[] {
  const items = json ? parseJson(json) : []
  if (Array.isArray(items)) return items.filter(isAttachment)
  console.warn('[ChatDetail] the attachments of the link can not be read')
  return []
}
