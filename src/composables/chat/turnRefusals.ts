/**
 * Reasons why a turn gets no reply: the server offers a membership instead, or the lyrics mode is invalid for
 * the remix.
 */
import { translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import { type LyricsEditModeCheck, resolveDraftLyricsEditMode } from '@/utils/chat/lyricsEditMode'
import type { ChatMessage } from '@/utils/chat/types'
import { asRecord } from '@/utils/serverFields'
import { isMembershipAction } from '@/utils/upgradeAction'
import { showMembershipGate } from '../membership/membershipGate'
import { getRemixReferenceSnapshot, setRemixLyricsEditMode } from './quotedSong'
import { agentText } from './replyMessage'
import { useChat } from './useChat'

/** Shows the server's offer in place of a reply. Returns false if there is none. */
export function tellMembershipAction(error: unknown, facts?: Partial<ChatMessage>): boolean {
  const { upgradeAction: action, businessMessage, message } = asRecord(error)
  if (!isMembershipAction(action)) return false
  const text = String(
    action.toast_text ||
      businessMessage ||
      message ||
      translate('ui.membership_gate_copy.the_surplus_grain_has_bottomed_out'),
  )
  useChat().addMessage(agentText(text, facts))
  const { url } = action
  showMembershipGate({ text, url, entry: 'chat', trigger: 'server_membership_action' })
  return true
}

/** Decides how a turn or draft treats the lyrics of the song that the conversation remakes. */
export function resolveTurnLyricsEditMode(
  sessionId: string,
  draft: { coverType?: unknown; mode?: unknown; lyricsChanged?: boolean },
): LyricsEditModeCheck {
  const snapshot = getRemixReferenceSnapshot(sessionId)
  const check = resolveDraftLyricsEditMode({
    coverType: snapshot?.cover_type ?? draft.coverType,
    draftLyricsEditMode: draft.mode,
    snapshotLyricsEditMode: snapshot?.lyrics_edit_mode,
    snapshotLyricsEditModeInvalid: snapshot?.lyrics_edit_mode_invalid,
    lyricsChanged: draft.lyricsChanged,
  })
  if (check.status === 'valid' && snapshot) setRemixLyricsEditMode(sessionId, check.mode)
  return check
}

export function isRejectedMode(check: LyricsEditModeCheck): boolean {
  if (check.status !== 'invalid') return false
  const text = check.message || translate('chat.container.lyrics_processing_invalid')
  showToast(text, { duration: 2600 })
  return true
}
