/** Answers the agent's question for a source: saves the choice on the server, then sends the waiting turn. */
import { computed, onScopeDispose, ref } from 'vue'
import { failureText } from '@/services/base/refusal'
import { buildChatExtension } from '@/utils/chat/extension'
import { type ReceiptState, selectionReceiptState } from '@/utils/chat/selectionReceipt'
import { selectionMessageText } from '@/utils/chat/sourceTexts'
import type {
  ChatExtension,
  ContinuationIntent,
  SelectionReceipt,
  SourceSelectorCard,
} from '@/utils/chat/types'
import type { TurnOutcome } from '../chat/turnOutcome'
import { contexts, failure, refresh, select, type SourceSelection } from './continuationStore'

/** Sends the choice to the agent as an ordinary turn. */
export type SubmitChoice = (
  text: string,
  extension: ChatExtension | undefined,
  requestId: string,
) => Promise<TurnOutcome>

export interface SourceChoiceCard {
  /** Data of the message, in which the card keeps its receipt. */
  data(): SourceSelectorCard
  /**
   * Read again after each wait, since the card may have come to belong to another conversation by
   * then.
   */
  sessionId(): string
  /** False if the card can only be read. */
  isActive(): boolean
  /** A turn of the conversation is running. */
  isRequesting(): boolean
  /**
   * Gets the request id of the saved receipt, so that the turn and the selection can be matched.
   * Any outcome but "answered", or a rejection, marks the receipt as failed.
   */
  submit: SubmitChoice
}

/** The action of the status line's button. */
type Continuation = 'resume' | 'retry' | 'recover'

/**
 * Call it inside an effect scope, such as a component's setup. Once that scope ends, a selection
 * still being saved no longer leads to a turn.
 */
export function useSourceChoice(card: SourceChoiceCard) {
  const isSelecting = ref(false)
  /** True while the turn with the choice is running. The server's state shows that a little later. */
  const isSending = ref(false)
  const error = ref('')
  let isGone = false
  onScopeDispose(() => (isGone = true))

  // Undefined until the context of the conversation has been loaded.
  const stateNow = () => contexts.value[card.sessionId()]?.state
  const receiptState = computed(() => selectionReceiptState(card.data(), stateNow()))
  const isBusy = computed(() => isSelecting.value || card.isRequesting())

  // The running turn takes precedence over the receipt, which may still show an earlier status.
  const status = computed(() => (isSending.value ? 'running' : receiptState.value.status))

  const continuation = computed((): Continuation | undefined => {
    const { receipt } = receiptState.value
    // The choice is saved but its turn hasn't begun, so only the turn remains to be sent.
    if (receipt && status.value === 'selected') return 'resume'
    // A retry must name the failed attempt by its receipt. Without a receipt only "recover" is
    // left.
    if (status.value === 'failed') return receipt ? 'retry' : 'recover'
    return status.value === 'expired' ? 'recover' : undefined
  })

  // "recover" is missing on purpose: `choose` does nothing on an expired card, or on a failed one
  // without a receipt.
  const mayChoose = () =>
    status.value === 'open' || ['resume', 'retry'].includes(continuation.value ?? '')

  /** Expects the key of an option. Without one it continues with the last choice. */
  async function choose(key = receiptState.value.key): Promise<void> {
    // Nothing is awaited between this check and setting `isSelecting`, so a second tap in the same
    // moment is turned away here.
    if (isBusy.value || !card.isActive() || !mayChoose()) return
    const sessionId = card.sessionId()
    // Compares with the session in which the choice began, so that an answer arriving late can't
    // send a turn into another conversation.
    const isCurrent = () => !isGone && card.isActive() && card.sessionId() === sessionId
    isSelecting.value = true
    error.value = ''
    try {
      // The selection must be saved first, because `sendTurn` reads the revision and the receipt
      // that it leaves in the store.
      await select(sessionId, selectionOf(card.data(), key, receiptState.value))
      if (isCurrent()) await sendTurn()
    } catch (reason) {
      if (!isCurrent()) return
      console.warn('[Continuation] a choice failed', reason)
      error.value = failureText(reason, 'chat.creation_source_selector.selection_incomplete')
    } finally {
      // Runs after a failure too, since the server may have saved the choice before the error. A
      // failed refresh is ignored and leaves the first error on display. The card stays busy until
      // this ends.
      if (isCurrent()) await refresh(sessionId, true).catch(() => {})
      // Reset even if the card is no longer current, or it would stay busy when it becomes active
      // again.
      isSelecting.value = false
    }
  }

  async function sendTurn(): Promise<void> {
    const data = card.data()
    const state = stateNow()
    const { receipt } = receiptState.value
    // Only a receipt that is still "selected" may start a turn. One that is already running or
    // completed would otherwise be sent twice.
    if (!state || receipt?.status !== 'selected') return
    const text = selectionMessageText(state)
    // Thrown before the receipt changes, so the choice stays "selected" and can be resumed.
    if (!text) throw failure('chat.continuation.selection_incomplete')
    const { intent, source_song_id, reference_song_id, source, source_audio } = state
    // Taken before the turn starts, so that the receipt written at the end names the same source
    // as the one written at the start.
    const chosen = { intent, source_song_id, reference_song_id, source, source_audio }
    const keepReceipt = (now: SelectionReceipt['status']) => {
      const { melody_reference_id } = state
      card.data().selection_receipt = { ...receipt, ...chosen, melody_reference_id, status: now }
    }

    // Written before the turn is submitted, so the message already holds the choice while the
    // answer is awaited.
    keepReceipt('running')
    const extension = buildChatExtension({
      source: 'tpl_button',
      intent: 'continuation_select',
      fields: [],
      payload: {
        continuation_selection: {
          original_message: data.pending_message,
          card_revision: data.state_revision,
          intent,
          state_revision: state.revision,
          source_song_id: source_song_id ?? null,
          source_audio_id: source_audio?.media_id ?? null,
          melody_reference_id: state.melody_reference_id ?? null,
          choice_id: data.choice_id,
        },
      },
    })
    // Stands if `submit` throws, so that the receipt ends as "failed" rather than staying
    // "running".
    let outcome: TurnOutcome = 'refused'
    isSending.value = true
    try {
      outcome = await card.submit(text, extension, receipt.request_id)
    } finally {
      isSending.value = false
      keepReceipt(outcome === 'answered' ? 'completed' : 'failed') // also when the page was covered meanwhile
    }
  }

  return {
    state: status,
    /** Key of the marked option. */
    selectedKey: computed(() => receiptState.value.key),
    /** The choice, for `continuationSourceSummary`. */
    chosen: computed(() => receiptState.value.snapshot),
    continuation,
    isBusy,
    error,
    choose,
  }
}

/**
 * Translates an option's key into a selection. On a reference card "song:4" gives the intent
 * "reference" and song 4, while "audio:3" gives "revise" and the candidate whose media id is 3.
 * The request id is new each time, and a retry points to the failed one through `retry_of`.
 */
function selectionOf(
  data: SourceSelectorCard,
  key: string,
  { receipt }: ReceiptState,
): SourceSelection {
  // The key "new" has no colon, so its `id` is undefined.
  const [kind, id] = key.split(':', 2)
  const isReference = kind === 'song' && data.target_intent === 'reference'
  // Kinds that aren't listed here fall back to "revise".
  const intents: Record<string, ContinuationIntent> = { new: 'new' }
  return {
    intent: isReference ? 'reference' : (intents[kind!] ?? 'revise'),
    sourceSongId: kind === 'song' ? Number(id) : undefined,
    referenceKind: data.reference_kind,
    expectedRevision: data.state_revision,
    sourceAudio: data.audio_candidates?.find(
      ({ media_id }) => kind === 'audio' && Number(media_id) === Number(id),
    ),
    melodyReferenceId: kind === 'score' ? id : undefined,
    choice: {
      card_revision: data.state_revision,
      original_message: data.pending_message,
      request_id: crypto.randomUUID(),
      choice_id: data.choice_id,
      retry_of: receipt?.status === 'failed' ? receipt.request_id : undefined,
    },
  }
}
