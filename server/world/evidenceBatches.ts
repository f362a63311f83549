/** Certifies several songs at once: reserves the user's credits for them, and sells as many more as are needed. */
import type { PaymentMethod } from '@/services/payments/methods'
import type { OwnRefusal } from '../answers'
import { areaState } from '../areaState'
import type { Local } from '../local'
import { createOrder, type Order } from './orders'
import {
  endReservation,
  type EvidenceReservation,
  grantEvidenceCredits,
  reserveEvidenceCredits,
} from './evidenceCredits'
import { evidenceProduct, type PriceGroup } from './evidenceProducts'
import { notify } from './notifications'
import { proofs } from './proofs'
import { beginProof, isInTheMaking, onProofEnded } from './provingSongs'
import { newId } from './world'
import { texts } from '../texts'

const BATCH_OPEN_MS = 30 * 60_000
/** Delay between the songs of a batch, which are certified one after another. */
const NEXT_AFTER_MS = 3000

/**
 * No status says that a batch is finished: it stays "processing", and whether work remains is read
 * from its proofs.
 */
export interface EvidenceBatch {
  id: number
  userId: number
  key: string
  songIds: number[]
  status: 'pending_payment' | 'processing' | 'revalidation_required' | 'expired' | 'cancelled'
  reservation: EvidenceReservation
  reservedCount: number
  purchaseQuantity: number
  order?: Order
  selectionMode: string
  method: PaymentMethod
  entryContext: unknown
  createdAt: number
  submittedAt?: number
  failure?: { reason: OwnRefusal; code: string }
}

export const batches = areaState((): EvidenceBatch[] => [])

/**
 * The first element is the code that `pay` also copies into the batch's `failure`.
 */
const tooFew: OwnRefusal = [
  'GOOGLE_PLAY_QUANTITY_SHORTFALL',
  texts(
    'You bought fewer credits than needed. They are yours; please confirm again',
    '实购次数不足，已购次数已到账，请重新确认',
    'Du hast weniger Nachweise gekauft als nötig. Sie gehören dir; bitte bestätige noch einmal',
    'اشتريت أقل مما يلزم. ما اشتريته لك؛ أكّد مجددًا من فضلك',
  ),
]
const worksChanged: OwnRefusal = [
  'EVIDENCE_BATCH_SONGS_CHANGED',
  texts(
    'The tracks have changed meanwhile. Your credits are yours; please select again',
    '作品状态已变化，已购次数已到账，请重新选择',
    'Die Werke haben sich inzwischen geändert. Was du gekauft hast, gehört dir; bitte wähle noch einmal aus',
    'تغيّرت الأعمال في هذه الأثناء. ما اشتريته لك؛ اختر مجددًا من فضلك',
  ),
]

/**
 * `existing` is how many credits the user already has for this batch. Five songs with 2 existing
 * credits leave 3 to buy. The 2 are reserved right away, so no other batch can take them while the
 * payment is pending.
 */
export function openBatch(
  local: Local,
  facts: Pick<
    EvidenceBatch,
    'userId' | 'key' | 'songIds' | 'selectionMode' | 'method' | 'entryContext'
  > & { existing: number; group: PriceGroup; createdAt?: number },
): EvidenceBatch {
  const { existing, group, createdAt = local.now(), ...known } = facts
  const purchaseQuantity = known.songIds.length - existing
  const batch: EvidenceBatch = {
    ...known,
    id: newId(local.world),
    status: 'pending_payment',
    reservation: reserveEvidenceCredits(local, known.userId, existing) ?? { parts: [] },
    reservedCount: existing,
    purchaseQuantity,
    createdAt,
  }
  batches(local).push(batch)
  // With nothing to buy, the batch starts at once and has no order.
  if (purchaseQuantity === 0) {
    begin(local, batch)
    return batch
  }
  const { price, google_play_product_id: storeProductId } = evidenceProduct(group)
  // Three songs in the "full" group cost 3 * 30 = 90.
  batch.order = createOrder(local, {
    userId: batch.userId,
    productId: 0,
    amount: price * purchaseQuantity,
    method: batch.method,
    quantity: purchaseQuantity,
    storeProductId,
    // The quantity actually paid for is passed on, since it may differ from the one ordered.
    onPaid: (quantity) => pay(local, batch, quantity),
  })
  // Gives the order the batch's time, which matters when the caller passes an earlier `createdAt`.
  batch.order.createdAt = createdAt
  return batch
}

/** Turns the payment into credits. If the batch can't use them any more, the user keeps them. */
function pay(local: Local, batch: EvidenceBatch, quantity: number): void {
  const { userId, purchaseQuantity } = batch
  // Comes before the status check, so that a payment arriving after the batch has expired or been
  // cancelled still gives the user the credits.
  grantEvidenceCredits(local, userId, { source: 'purchase', amount: quantity })
  if (batch.status !== 'pending_payment') return
  const known = proofs(local)
  // While the payment was pending, a song may have been certified some other way or removed;
  // either makes the batch unusable.
  const isWhole = batch.songIds.every((id) => !known.has(id) && local.world.songs.has(id))
  if (quantity >= purchaseQuantity && isWhole) {
    // Can't come back undefined: the grant above has just added at least this many credits.
    const bought = reserveEvidenceCredits(local, userId, purchaseQuantity)!
    // Joins the earlier parts, so that `begin` uses up the existing and the bought credits in one
    // step.
    batch.reservation.parts.push(...bought.parts)
    return begin(local, batch)
  }
  // Changed songs take precedence over a shortfall when both apply.
  const reason = isWhole ? tooFew : worksChanged
  // Also frees the credits reserved at the opening, so the user can spend them on a new selection.
  endBatch(batch, 'revalidation_required')
  batch.failure = { reason, code: reason[0] }
}

/**
 * Reached from `openBatch` without a payment or from `pay` after one. Ending the reservation
 * empties its parts, so a later `endBatch` could no longer give these credits back.
 */
function begin(local: Local, batch: EvidenceBatch): void {
  endReservation(batch.reservation, 'used')
  batch.status = 'processing'
  batch.submittedAt = local.now()
  // The first song starts without delay, the third after 2 * 3000 = 6000 ms.
  for (const [place, songId] of batch.songIds.entries()) {
    const song = local.world.songs.get(songId)
    if (song) beginProof(local, song, { batchId: batch.id, afterMs: place * NEXT_AFTER_MS })
  }
}

/** Ends a batch without certificates, and releases its credits. */
export function endBatch(
  batch: EvidenceBatch,
  status: 'revalidation_required' | 'expired' | 'cancelled',
): void {
  endReservation(batch.reservation, 'released')
  batch.status = status
}

export const batchEndsAt = ({ createdAt }: EvidenceBatch) => createdAt + BATCH_OPEN_MS

/**
 * No timer runs here, so a batch expires when this is next called. The end itself counts as
 * expired: a batch is open for less than 30 minutes. Batches that were paid or ended are left
 * alone.
 */
export function expireBatches(local: Local): void {
  for (const batch of batches(local)) {
    const isOpen = batch.status === 'pending_payment'
    if (isOpen && batchEndsAt(batch) <= local.now()) endBatch(batch, 'expired')
  }
}

export const proofsOf = (local: Local, { id }: EvidenceBatch) =>
  [...proofs(local).values()].filter(({ batchId }) => batchId === id)

const batchFinished = texts(
  'Your batch of certificates is finished.',
  '你的批量存证已处理完成。',
  'Deine Nachweise sind fertig.',
  'اكتملت دفعة شهاداتك.',
)

// Registered once when the module loads, and called for single proofs as well, for which no batch
// is found. In a batch, the proofs that end while others are still in the making return early, so
// the notice goes out with the last one.
onProofEnded((local, { batchId }) => {
  const batch = batches(local).find(({ id }) => id === batchId)
  const to = local.world.users.get(batch?.userId ?? 0)
  if (!batch || !to || proofsOf(local, batch).some(isInTheMaking)) return
  const url = `/pages/song-extra/evidence-batch-result?batch_id=${batch.id}`
  notify(local, { to, kind: 'notice', notice: { text: batchFinished, url } })
})
