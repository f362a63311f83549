/** From the first words to their conversation. False: it did not open, and the words are still needed. */
import { announceFirstTurn } from '@/composables/firstTurns'
import { useLogserv } from '@/composables/useLogserv'
import { useMinorMode } from '@/composables/useMinorMode'
import { buildUrl, navigateTo } from '@/runtime/navigation'
import type { ChatAttachment } from '@/utils/chatAttachment'
import { uuidV4 } from '@/utils/uuid'

export async function startCreation(
  prompt: string,
  attachments: ChatAttachment[] = [],
): Promise<boolean> {
  if (useMinorMode().guard()) return false
  useLogserv().track('index_create_start', {
    action: 'generate_click',
    page: 'index_page',
    tab: 'chat',
    prompt_length: prompt.length,
    has_attachments: attachments.length > 0,
    attachments_count: attachments.length,
  })
  const initialRequestId = uuidV4()
  announceFirstTurn(initialRequestId)
  const url = buildUrl('/pages/chat/chatdetail', {
    source: 'index',
    sessionId: uuidV4(),
    initialRequestId,
    prompt,
    attachments: attachments.length > 0 ? JSON.stringify(attachments) : undefined,
  })
  try {
    await navigateTo(url)
    return true
  } catch (error) {
    console.warn('[Index] the conversation did not open', error)
    return false
  }
}
