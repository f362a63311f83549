/** The user's actions in a conversation about songs: sending turns to the agent, ordering songs, and leaving. */
import { navigateBackOrHome, switchTab } from '@/runtime/navigation'
import type { ChatExtension } from '@/utils/chat/types'
import type { ChatAttachment } from '@/utils/chatAttachment'
import { handleRefinePlan, handleSelectPlan, handleSelectTitle } from './cardTurns'
import { handleConfirmDraft } from './confirmDraft'
import { currentQuote, referencedCoverType } from './quotedSong'
import { resumePendingTurn, runTurn } from './runTurn'
import { firstThinkingCategory, getThinkingKey, thinkingPhraseKeys } from './thinkingPhrases'
import { resolveTurnLyricsEditMode } from './turnRefusals'
import { currentOwner } from './turnScope'
import type { TurnOutcome } from './turnOutcome'
import { forgetUnsent, returnUnsent } from './unsentWords'
import { isActiveSession, useChatSession } from './useChatSession'

export type SendUserReply = (
  content: string,
  attachments?: ChatAttachment[],
  extension?: ChatExtension,
  requestId?: string,
) => Promise<TurnOutcome>

/**
 * Returns a function that sends a text with the conversation, user and quoted song of this moment, even if
 * it is called later. `recoverOnReentry` marks the first turn of a conversation.
 */
function captureUserReply(
  sessionId = useChatSession().ensureSession(),
  { recoverOnReentry: isFirst = false } = {},
): SendUserReply {
  const owner = currentOwner()
  const isActive = isActiveSession(sessionId)
  const coverType = isActive ? (referencedCoverType.value ?? undefined) : undefined
  const lyricsMode = resolveTurnLyricsEditMode(sessionId, { coverType })
  const quote = isActive
    ? currentQuote(lyricsMode.status === 'valid' ? lyricsMode.mode : undefined)
    : undefined
  return async (text, attachments = [], extension, requestId = crypto.randomUUID()) => {
    const urls = attachments.map(({ url }) => url)
    const outcome = await runTurn({
      sessionId,
      owner,
      requestId,
      text,
      attachments,
      extension,
      quote,
      coverType,
      lyricsMode,
      isFirst,
      // The same phrase that the page has shown before the first turn began.
      thinkingKey: isFirst
        ? thinkingPhraseKeys[firstThinkingCategory(text, urls)][0]
        : getThinkingKey('analyzing'),
    })
    if (outcome === 'refused') returnUnsent(requestId)
    else forgetUnsent(requestId)
    return outcome
  }
}

const handleUserReply: SendUserReply = (...reply) => captureUserReply()(...reply)

const handleBack = (): Promise<void> =>
  navigateBackOrHome().catch(() => switchTab('/pages/index/index'))

const handlers = {
  handleUserReply,
  captureUserReply,
  resumePendingTurn,
  handleSelectPlan,
  handleSelectTitle,
  handleRefinePlan,
  handleConfirmDraft,
  handleBack,
}

export const useChatHandlers = () => handlers
