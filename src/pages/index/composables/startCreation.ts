/** Opens a new conversation, and moves the text from the home page there. */
import type { TurnOutcome } from '@/composables/chat/turnOutcome'
import { moveUnsent } from '@/composables/chat/unsentWords'
import { announceFirstTurn } from '@/composables/chat/firstTurns'
import { useMinorMode } from '@/composables/useMinorMode'
import { buildUrl, navigateTo } from '@/runtime/navigation'
import { logservClient } from '@/services/logserv'
import type { ChatAttachment } from '@/utils/chatAttachment'

/**
 * A caller that already uses an id for this text has to pass it, since the first turn, the unsent
 * words and the address all carry the same one.
 */
export async function startCreation(
  prompt: string,
  attachments: ChatAttachment[] = [],
  initialRequestId: string = crypto.randomUUID(),
): Promise<TurnOutcome> {
  // Comes first, so that a refusal leaves the text where it is and isn't counted as a start.
  if (useMinorMode().guard()) return 'refused'
  logservClient.track('index_create_start', {
    action: 'generate_click',
    page: 'index_page',
    tab: 'chat',
    prompt_length: prompt.length,
    has_attachments: attachments.length > 0,
    attachments_count: attachments.length,
  })
  // Made here and not by the server, so the words can be filed under the conversation before its
  // page opens.
  const sessionId = crypto.randomUUID()
  announceFirstTurn(initialRequestId)
  moveUnsent(initialRequestId, sessionId)
  const url = buildUrl('/pages/chat/chatdetail', {
    source: 'index',
    sessionId,
    initialRequestId,
    prompt,
    attachments: attachments.length > 0 ? JSON.stringify(attachments) : undefined,
  })
  try {
    await navigateTo(url)
    // Means only that the page opened; no reply is awaited here.
    return 'answered'
  } catch (error) {
    console.warn('[Index] the conversation did not open', error)
    // The words stay under the new session id, as the move above isn't undone.
    return 'refused'
  }
}
