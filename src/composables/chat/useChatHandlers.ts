/** The user's actions in a creation conversation, each sent as one turn to the agent. */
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
 * The conversation, the user and the quoted song are those of this moment, also when the words go out
 * later. With `recoverOnReentry` the turn begins its conversation.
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
      // The page of a first turn has shown these words already.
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
