/** Turns a confirmed draft into songs: checks it, orders the songs once, and follows the result. */
import { nextTick } from 'vue'
import { translate } from '@/locales/translate'
import { appEvents } from '@/runtime/events'
import { showToast } from '@/runtime/feedback'
import { wasTurnCancelled } from '@/services/agent/agentTurn'
import { apiService } from '@/services/agent/apiService'
import type { MusicGenerateResult } from '@/services/agent/generationRequest'
import { askPatiently } from '@/services/agent/patience'
import { failureText, isUnanswered } from '@/services/base/refusal'
import { extensionPresentationId } from '@/utils/chat/extension'
import { checkLyricsEditMode, isLyricsChanged } from '@/utils/chat/lyricsEditMode'
import type { ChatMessage, LyricsDraft } from '@/utils/chat/types'
import { asRecord } from '@/utils/serverFields'
import { useMusicContinuation } from '../creationSource/useMusicContinuation'
import { mayAct, renewSession } from '../renewSession'
import { onLogout, useAuth } from '../useAuth'
import { askFunds, showPaywall } from './generationRefusals'
import { buildConfirmLyricsExtension, buildMusicGenerateRequest } from './generationRequest'
import { getRemixReferenceSnapshot, setReferencedSong } from './quotedSong'
import { agentText } from './replyMessage'
import { finishSessionRequest, keepSessionRequest, startSessionRequest } from './sessionRequests'
import { getThinkingKey } from './thinkingPhrases'
import { isRejectedMode, resolveTurnLyricsEditMode, tellMembershipAction } from './turnRefusals'
import type { TurnOutcome } from './turnOutcome'
import { currentOwner, isRequesting, type TurnScope, turnScope } from './turnScope'
import { useChat } from './useChat'
import { isActiveSession, useChatSession } from './useChatSession'

/**
 * Ids of confirmations, by the text of the draft. If an answer was lost, the songs may have been paid for.
 * Confirming the same draft again sends the same id, for which the server returns the same task.
 */
const orderNames = new Map<string, string>()
// The ids belong to the user who confirmed the drafts, so they mustn't outlive the login.
onLogout(() => orderNames.clear())
/**
 * Passed to `askPatiently` for the source check, for saving the document and for the order itself.
 */
const MOST_ATTEMPTS = 3
/** Ids of the messages of the last confirmation that brought no songs. The next confirmation removes them. */
let refused: string[] = []

/**
 * Resolves with "answered" if songs are being made or exist already. Calls `onOrder` after all checks, just
 * before the order.
 */
export async function handleConfirmDraft(
  draft: LyricsDraft,
  draftBeforeEdit?: LyricsDraft,
  onOrder?: () => void,
): Promise<TurnOutcome> {
  if (draft.inherited) {
    showToast(translate('ui.notifications.this_is_a_previous_draft_continue_editing'))
    return 'refused'
  }
  // Only one request may run at a time, so a second press ends here without a message.
  if (isRequesting.value) return 'refused'
  const active = useChatSession().ensureSession()
  // The draft's own conversation has priority over the open one: " s1 " becomes "s1", and a blank
  // id falls back to the active session.
  const sessionId = draft.origin_session_id?.trim() || active
  // Not a pure check: each failure also shows the notice about the switched chat. It is asked
  // again after waits, because the user can leave the conversation during any of them.
  const isHere = () => {
    const isSame = isActiveSession(sessionId)
    const text = 'ui.notifications.you_switched_chats_return_to_the_chat'
    if (!isSame) showToast(translate(text), { duration: 2600 })
    return isSame
  }
  if (!isHere()) return 'refused'

  const scope = turnScope(sessionId, crypto.randomUUID(), currentOwner())
  startSessionRequest(sessionId, scope.requestId)
  // Tells the `finally` block whether the order was reached. A confirmation that stopped at a
  // check has changed no songs or credits, so nothing needs reloading.
  let ordered = false
  try {
    // Copied, as proxies can't be sent and later changes belong to the next confirmation.
    const sent = JSON.parse(JSON.stringify(draft)) as LyricsDraft
    // Both run at once to save time, but `askFunds` only loads here. Its verdict waits in
    // `isAffordable`, so a draft that fails its check or has songs already brings up no membership
    // prompt.
    const [checked, isAffordable] = await Promise.all([
      checkDraft(sent, scope, isHere),
      askFunds(sent),
    ])
    if (!checked) return 'refused'
    if (checked === 'made') return 'answered'

    const snapshot = getRemixReferenceSnapshot(sessionId)
    const { cover_type: coverType, lyrics_edit_mode: mode } = checked
    // A continued draft is judged by its own cover type and mode. The remix snapshot isn't applied
    // to it.
    if (checked.continuation) {
      if (isRejectedMode(checkLyricsEditMode(coverType, mode))) return 'refused'
    } else {
      // Without an earlier version of the draft this stays undefined, which says "unknown" rather
      // than "unchanged".
      const lyricsChanged = draftBeforeEdit && isLyricsChanged(draftBeforeEdit, checked)
      const check = resolveTurnLyricsEditMode(sessionId, { coverType, mode, lyricsChanged })
      if (isRejectedMode(check)) return 'refused'
      // `checked` is a copy, so settling the mode and the song here doesn't alter the draft on the
      // card. `order` reads these values for both the request and the visible confirmation, which
      // therefore agree.
      checked.lyrics_edit_mode = check.status === 'valid' ? check.mode : undefined
      if (snapshot) {
        checked.cover_type = snapshot.cover_type
        checked.qova_song_id = snapshot.qova_song_id
      }
    }
    // The last look at the conversation and the request before anything can be charged. The funds
    // check follows it without a further wait, so no switch can slip in between.
    if (!isHere() || !scope.isCurrent()) return 'dropped'
    if (!isAffordable()) return 'refused'
    // Set before the order is sent, so that the refresh below also happens when the order fails or
    // throws. A lost answer may still have cost credits.
    ordered = true
    onOrder?.()
    return await order(scope, checked)
  } finally {
    // Runs for every outcome after the request was started. Without it the session would still
    // count as busy after a refusal.
    finishSessionRequest(sessionId, scope.requestId)
    if (ordered) {
      appEvents.emit('music:continuation-refresh', { sessionId })
      // Reloads the credits in the background. The outcome doesn't wait for it.
      void useAuth().loadUser(true)
    }
  }
}

const cardData = ({ data }: ChatMessage) => asRecord(data)

/**
 * Returns the checked draft, undefined if it can't be used now, or "made" if it has songs already, which
 * are then shown.
 */
async function checkDraft(
  draft: LyricsDraft,
  { sessionId }: TurnScope,
  isHere: () => boolean,
): Promise<LyricsDraft | 'made' | undefined> {
  // Drafts of a continued plan are saved on the server first, and the saved document takes the
  // place of the local fields. For other drafts only the source is checked, and the draft comes
  // back unchanged.
  const continuation = useMusicContinuation()
  const isContinued = draft.continuation?.flow_version === 1
  try {
    if (!isContinued) {
      await askPatiently(() => continuation.checkDraftSource(sessionId, draft), MOST_ATTEMPTS)
      return isHere() ? draft : undefined
    }
    const confirm = () => continuation.confirmDocument(sessionId, draft)
    const document = await askPatiently(confirm, MOST_ATTEMPTS)
    if (!isHere()) return undefined
    // The saved document is merged into each card of this draft, so that the cards show what will
    // be ordered.
    for (const message of messagesOfDraft(draft)) {
      message.data = { ...message.data, ...document } as ChatMessage['data']
    }
    // An accepted task means that this draft was ordered before. Its progress card is shown and
    // revealed, and the caller places no second order.
    const taskId = document.continuation?.accepted_task_id
    if (!taskId) return { ...draft, ...document }
    showTask(translate('chat.creation.draft_result'), taskId, document, 'queue')
    appEvents.emit('music:continuation-reveal', { sessionId, taskId: String(taskId) })
    return 'made'
  } catch (error) {
    // Another request may have noticed the end of the session first.
    if (!isHere() || renewSession(error) || !mayAct()) return undefined
    const standard = isContinued
      ? 'ui.notifications.unable_to_save_the_revised_draft_please'
      : 'ui.notifications.unable_to_check_the_creation_status_please'
    showToast((error as Error).message || translate(standard))
    return undefined
  }
}

function messagesOfDraft({ continuation }: LyricsDraft): ChatMessage[] {
  const id = continuation?.draft_id
  // The test for `id` is essential. Without it, a draft with no `draft_id` would match every
  // message that has none either, since undefined equals undefined.
  return useChat().messages.value.filter(
    (message) => id && asRecord(cardData(message).continuation).draft_id === id,
  )
}

async function order(scope: TurnScope, draft: LyricsDraft): Promise<TurnOutcome> {
  const { sessionId, requestId, isCurrent } = scope
  const chat = useChat()
  // The key covers the session and all fields of the checked draft. Any edit gives a new text and
  // so a new id, and the same draft in another conversation counts as another order.
  const text = JSON.stringify({ sessionId, ...draft })
  const presentationId = orderNames.get(text) ?? crypto.randomUUID()
  const extension = buildConfirmLyricsExtension(draft, presentationId)
  const confirmation: ChatMessage = {
    id: presentationId,
    role: 'user',
    type: 'text',
    content: translate('ui.chat_extensions.i_have_confirmed_the_lyrics_of'),
    extensions: extension,
  }
  const placeholder = agentText('', { isThinking: true, thinkingKey: getThinkingKey('producing') })
  const showConfirmation = () => {
    // The message is also recognised by its presentation id, because a copy of it in the list may
    // have a different message id.
    const isShown = chat.messages.value.some(
      ({ id, extensions }) =>
        id === presentationId ||
        extensionPresentationId(extensions) === extensionPresentationId(extension),
    )
    if (!isShown) chat.addMessage(confirmation)
  }
  // Earlier failures go first. A repeated draft reuses its presentation id, so its old
  // confirmation must be gone before `showConfirmation`, which would otherwise find it and add
  // nothing at the end.
  for (const id of refused) chat.removeMessage(id)
  // Noted before the answer is known and emptied only on success. Every way of failing thus leaves
  // the right ids for the next attempt.
  refused = [presentationId, placeholder.id]
  showConfirmation()
  chat.addMessage(placeholder)
  await nextTick()
  setReferencedSong(null)

  keepSessionRequest(sessionId, requestId)
  // Stored before sending. If the answer is lost, the id is already there for the next try.
  orderNames.set(text, presentationId)
  try {
    const request = { ...buildMusicGenerateRequest(draft, sessionId), ext: extension }
    const ask = () => apiService.directGenerateMusic(request)
    const answer = await askPatiently(ask, MOST_ATTEMPTS)
    const isOrdered = Boolean(answer.task_id || answer.preparation_id)
    // The id is forgotten once songs are ordered or the server has clearly answered, so a later
    // confirmation counts as a new order. It is kept only while the outcome is unknown.
    if (isOrdered || !isUnanswered({ data: answer })) orderNames.delete(text)
    // Removed before the check below, or the thinking message would stay behind when the request
    // is no longer current.
    chat.removeMessage(placeholder.id)
    if (!isCurrent()) return 'dropped'
    // The list may have changed during the wait, so the confirmation is added again if it is
    // missing.
    showConfirmation()
    // Comes before `follow`, so that a refusal with an offer opens the membership prompt instead
    // of a general failure message.
    if (showPaywall(answer)) return 'refused'
    if (follow(answer, draft, confirmation)) {
      refused = []
      return 'answered'
    }
    tellFailure(placeholder.id, draft, answer.error)
  } catch (error) {
    if (!isUnanswered(error)) orderNames.delete(text)
    chat.removeMessage(placeholder.id)
    if (!isCurrent() || wasTurnCancelled(error)) return 'dropped'
    if (renewSession(error) || tellMembershipAction(error, { id: placeholder.id })) return 'refused'
    if (showPaywall(error)) return 'refused'
    console.warn('[Chat] no songs were ordered', error)
    tellFailure(placeholder.id, draft, failureText(error, 'chat.creation.music_generation_failed'))
  }
  return 'refused'
}

/**
 * Takes the id of the removed placeholder. That id is in `refused`, so the next confirmation
 * clears this message too. The draft stays attached to it as `refusedDraft`.
 */
function tellFailure(id: string, refusedDraft: LyricsDraft, reason?: string): void {
  const text = `😅 ${reason || translate('chat.creation.music_generation_failed')}`
  useChat().addMessage(agentText(text, { id, data: { refusedDraft } }))
}

/** Shows the progress of the order. Returns false if the server isn't making any songs. */
function follow(
  answer: MusicGenerateResult,
  draft: LyricsDraft,
  confirmation: ChatMessage,
): boolean {
  const { success, task_id: taskId, preparation_id: preparationId, message } = answer
  // An id alone isn't enough: the answer must also report success. With a preparation id but no
  // task yet, a preparation card is shown instead of a queue card.
  if (!success || !(taskId || preparationId)) return false
  if (preparationId) nameAfterPreparation(confirmation, preparationId)
  if (!taskId) {
    showPreparation(preparationId!, draft, message)
    return true
  }

  for (const { data } of messagesOfDraft(draft)) {
    const { continuation } = data as LyricsDraft
    if (continuation) continuation.accepted_task_id = taskId
  }
  const title = draft.title ?? ''
  const text = message || translate('chat.creation.song_in_progress', { title })
  showTask(text, taskId, draft, 'pending')
  return true
}

/** Gives the confirmation the id that it will have in the history, and removes its duplicates. */
function nameAfterPreparation({ extensions }: ChatMessage, preparationId: string): void {
  const { messages, removeMessage } = useChat()
  const name = `melody-confirm-${preparationId}`
  // The preparation id 42 gives "melody-confirm-42". The name is set before the search below, so
  // this message is among the matches if it is in the list.
  if (extensions?.payload) extensions.payload.message_presentation_id = name
  const same = messages.value.filter((known) => extensionPresentationId(known.extensions) === name)
  // The first match in the list stays and later ones go.
  for (const { id } of same.slice(1)) removeMessage(id)
}

function showPreparation(id: string, draft: LyricsDraft, content = ''): void {
  const { messages, addMessage } = useChat()
  if (messages.value.some((message) => cardData(message).preparation_id === id)) return
  const { title, tags, melody_reference_id } = draft
  addMessage({
    id: `melody-preparation-${id}`,
    role: 'qova',
    type: 'melody_preparation',
    content,
    data: {
      tpl: 'melody_preparation',
      preparation_id: id,
      melody_reference_id,
      params: { title, tags },
    },
  })
}

function showTask(
  content: string,
  taskId: string | number,
  { title, tags, styles }: LyricsDraft,
  status: string,
): void {
  const { messages, addMessage } = useChat()
  // Ids are compared as text, as a task may be numbered 7 in one place and "7" in another. The
  // message id is random and can't reveal a duplicate.
  const isShown = messages.value.some(
    (message) =>
      message.type === 'music_queue' && String(cardData(message).task_id) === String(taskId),
  )
  if (isShown) return
  addMessage({
    id: crypto.randomUUID(),
    role: 'qova',
    type: 'music_queue',
    content,
    data: { tpl: 'music_queue', task_id: taskId, status, params: { title, tags, styles } },
  })
}
