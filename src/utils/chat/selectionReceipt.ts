/** Tells whether a card that asks for a song's source is still open, and what the user chose on it. */
import { selectionSourceKey } from './sourceKeys'
import type { ContinuationState, SelectionReceipt, SourceSelectorCard } from './types'

export interface ReceiptState {
  status: 'loading' | 'open' | 'expired' | SelectionReceipt['status']
  /** Key of the chosen source; empty without one. */
  key: string
  /** The server's record of the choice, as long as its turn can still be sent or repeated. */
  receipt?: SelectionReceipt
  /** The chosen source. */
  snapshot?: ContinuationState | SelectionReceipt
}

function isFor(card: SourceSelectorCard, receipt: SelectionReceipt | undefined): boolean {
  return (
    receipt !== undefined &&
    receipt.card_revision === card.state_revision &&
    receipt.original_message === card.pending_message &&
    (receipt.choice_id ?? '') === (card.choice_id ?? '')
  )
}

export function selectionReceiptState(
  card: SourceSelectorCard,
  state: ContinuationState | undefined,
): ReceiptState {
  const own = card.selection_receipt ?? undefined
  const server = state?.selection_receipt ?? undefined
  const isOwnDone = own?.status === 'completed' && own.request_id === server?.request_id
  const isServerValid =
    !card.inherited && isFor(card, server) && server?.revision === state?.revision
  if (state && server && isServerValid && !isOwnDone) {
    return {
      status: server.status,
      key: selectionSourceKey(state),
      receipt: server,
      snapshot: state,
    }
  }
  if (own && (isFor(card, own) || (isServerValid && isOwnDone))) {
    return { status: own.status, key: selectionSourceKey(own), snapshot: own }
  }
  if (!state) return { status: 'loading', key: '' }
  const isExpired = card.inherited || state.revision !== card.state_revision
  return { status: isExpired ? 'expired' : 'open', key: '' }
}
