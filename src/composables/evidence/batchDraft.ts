/**
 * The works for which the user buys proofs of creation together, and their price. The pages of the purchase
 * pass this draft on. It expires after two hours.
 */
import { storage } from '@/runtime/storage'
import type { EvidenceBatchCandidate, EvidenceBatchPreview } from '@/services/evidenceRecords'
import type { PaymentOptions } from '@/services/payments/types'
import { randomText } from '@/utils/randomText'
import { recordOf } from '@/utils/serverFields'
import type { EvidenceEntryContext } from './evidenceEntry'
import { onLogout } from '../useAuth'

/** Contains no identity data, which stays in `useIdentity`. */
export interface EvidenceBatchDraft {
  key: string
  /** The songs in the order of their selection. */
  songIds: number[]
  selectedItems: EvidenceBatchCandidate[]
  selectionMode: string
  selectionActions: { action: string; touch_time: number }[]
  entryContext: EvidenceEntryContext
  /** The payment method for which `preview` was made. */
  paymentMethod: string
  paymentOptions?: PaymentOptions
  preview: EvidenceBatchPreview
  createdAt: number
  /** Set once the batch exists. */
  batchId?: number
  tradeNo?: string
  /** Number of payments that were given up. */
  paymentAttempt?: number
}

const PREFIX = 'QOVA_EVIDENCE_BATCH_DRAFT_'
const LIFE = 2 * 3_600_000

/** Drafts that the phone had no room to store. */
const unstored = new Map<string, EvidenceBatchDraft>()

const isOver = (draft: unknown): boolean =>
  Date.now() - (Number(recordOf(draft)?.createdAt) || 0) > LIFE

const storedKeys = () => storage.keys().filter((key) => key.startsWith(PREFIX))

onLogout(() => {
  unstored.clear()
  for (const key of storedKeys()) storage.remove(key)
})

export const createEvidenceBatchDraftKey = (): string => `${Date.now()}_${randomText()}`

export function saveEvidenceBatchDraft(draft: EvidenceBatchDraft): void {
  for (const key of storedKeys()) if (isOver(storage.get(key))) storage.remove(key)
  unstored.delete(draft.key)
  try {
    storage.set(PREFIX + draft.key, draft)
  } catch {
    storage.remove(PREFIX + draft.key) // an older state of it
    unstored.set(draft.key, structuredClone(draft))
  }
}

/** Returns nothing for a draft that is unknown, broken, expired or another user's. */
export function loadEvidenceBatchDraft(key: string): EvidenceBatchDraft | undefined {
  if (!key) return undefined
  const draft = recordOf(unstored.get(key) ?? storage.get(PREFIX + key))
  if (!draft) return undefined
  if (!isOver(draft)) return draft as EvidenceBatchDraft
  removeEvidenceBatchDraft(key)
  return undefined
}

export function removeEvidenceBatchDraft(key: string): void {
  unstored.delete(key)
  storage.remove(PREFIX + key)
}
