/** Certifying several songs at once: choosing, quoting, paying and following them. */
import { randomUUID } from 'node:crypto'
import { type Context, Hono } from 'hono'
import { answer, type OwnRefusal, Refusal } from '../answers'
import { API, area } from '../area'
import { areaState } from '../areaState'
import { bodyOf, pageOf, queryOf } from '../fields'
import { type Local, requireUser } from '../local'
import { orderStatus } from '../world/orders'
import {
  batches,
  endBatch,
  type EvidenceBatch,
  openBatch,
  proofsOf,
} from '../world/evidenceBatches'
import { evidenceBalance } from '../world/evidenceCredits'
import { evidenceProduct, type PriceGroup } from '../world/evidenceProducts'
import {
  groupOf,
  methodIn,
  needsPapers,
  orderAnswer,
  proofRecord,
  titleTooLong,
  upToDate,
  verificationOf,
  withMore,
  workRecord,
} from '../world/evidenceViews'
import { papers } from '../world/papers'
import { type Proof, proofs } from '../world/proofs'
import { isInTheMaking, isTitleTooLong } from '../world/provingSongs'
import type { Song, User } from '../world/types'
import { serverTime } from '../world/views'
import { paymentOptions } from '../world/paymentMethods'
import { texts } from '../texts'

/**
 * Upper bound for one batch, enforced in choose and sent to the app as max_select_count, so the
 * selection screen and the server's check share one value. It must stay below 100, because the
 * item ids of a batch are built from its id times 100 plus the song's position.
 */
const MOST_IN_A_BATCH = 10

/**
 * A refusal is a pair of code and text. The preview also takes the text alone, at index 1, as the
 * reason shown beside a blocked song, so the order within the pair matters.
 */
const songsChanged: OwnRefusal = [
  'EVIDENCE_BATCH_SONGS_CHANGED',
  texts(
    'The status of some tracks has changed. Select them again',
    '部分作品状态已变化，请重新选择',
    'Bei einigen Werken hat sich etwas geändert. Wähle sie noch einmal aus',
    'تغيّرت حالة بعض الأعمال. اخترها مجددًا',
  ),
]
/**
 * Thrown when the preview token is unknown, belongs to someone else, or was issued for other songs
 * or another split of credits, and also when the idempotency key is empty.
 */
const quoteChanged: OwnRefusal = [
  'EVIDENCE_BATCH_PREVIEW_CHANGED',
  texts(
    'Your credits or the price have changed. Please confirm again',
    '次数或价格已变化，请重新确认',
    'Dein Guthaben oder der Preis hat sich geändert. Bitte bestätige noch einmal',
    'تغيّر رصيدك أو السعر. أكّد مجددًا من فضلك',
  ),
]
const batchPaid: OwnRefusal = [
  'EVIDENCE_BATCH_ALREADY_PAID',
  texts(
    'This batch has been paid',
    '该批次已支付',
    'Dieser Auftrag ist bezahlt',
    'دُفع ثمن هذه الدفعة',
  ),
]
/**
 * Used in two places: when a cancelled or expired batch is submitted again under its old key, and
 * when a batch in a state that allows no cancelling is to be cancelled.
 */
const batchClosed: OwnRefusal = [
  'EVIDENCE_BATCH_NOT_CANCELLABLE',
  texts(
    'This batch can’t be cancelled any more',
    '该批次已无法取消',
    'Dieser Auftrag lässt sich nicht mehr abbrechen',
    'لم يعد ممكنًا إلغاء هذه الدفعة',
  ),
]
/**
 * Quotes by preview token. Each keeps what the user was shown, so that opening a batch can compare
 * it with the present state. The song ids are one joined string, which makes the comparison a
 * plain string equality and sensitive to order: "7,12" is not "12,7".
 */
const quotes = areaState(
  () => new Map<string, { userId: number; songIds: string; existing: number; group: PriceGroup }>(),
)

/** The user's songs that have no proof yet, newest first. */
const candidatesOf = (local: Local, user: User): Song[] =>
  [...local.world.songs.values()]
    .filter(({ id, userId, deletedAt }) => {
      // Only the presence of a proof counts, not its status, so a song whose proof has failed is
      // no candidate either.
      return userId === user.id && !deletedAt && !proofs(local).has(id)
    })
    .toSorted((a, b) => b.createdAt - a.createdAt)

/**
 * Too long a title is the one obstacle reported here. Such songs stay in the list with eligible
 * set to false, so the app can show why they can't be picked.
 */
const candidateRecord = (song: Song) => {
  const isTooLong = isTitleTooLong(song)
  return {
    ...workRecord(song),
    duration: song.arrangement.duration,
    is_public: song.isPublic,
    created_at: serverTime(song.createdAt),
    eligible: !isTooLong,
    ineligible_reason: isTooLong ? titleTooLong[1] : '',
    reason_code: isTooLong ? 'title_too_long' : '',
    evidence_record_id: null,
    evidence_status: null,
  }
}

/**
 * A batch passes through these routes in order: the candidates are listed, a preview stores a
 * quote and hands out its token, a post to /batches redeems the token and opens the batch, and the
 * routes with an id follow or cancel it. The eligibility of the songs and the split of credits are
 * worked out again when the batch is opened, as both may have changed since the preview.
 */
export default area(`${API}/evidence`, (local) => {
  const routes = new Hono()
  // Hono runs handlers in the order of registration, so this has to stay above the routes. A route
  // placed before it would answer without it.
  routes.use('*', upToDate(local))

  routes.get('/batch-candidates', (context) => {
    const user = requireUser(local, context)
    const query = queryOf(context)
    const all = candidatesOf(local, user)
    const of = (group: PriceGroup) => all.filter((song) => groupOf(song) === group)
    const wanted = query.text('price_group')
    // Without a valid price_group in the query, the member group is shown if it has at least one
    // song, even one with too long a title. With 0 member songs and 4 others, the answer is for
    // 'full'.
    const usual = of('member').length > 0 ? 'member' : 'full'
    const group = wanted === 'member' || wanted === 'full' ? wanted : usual
    const productOf = (one: PriceGroup) => {
      // Renames price to unit_amount and passes on the product's other fields unchanged.
      const { price: unit_amount, ...ids } = evidenceProduct(one)
      return { unit_amount, ...ids }
    }
    // The counts per group include songs with too long a title, while eligible_count leaves them
    // out and covers only the group shown. With 12 member songs, 2 of them too long, the member
    // count is 12 and eligible_count is 10.
    return answer(context, {
      ...withMore(pageOf(of(group).map(candidateRecord), query, 50)),
      price_group_counts: { member: of('member').length, full: of('full').length },
      resolved_price_group: group,
      price_group_products: { member: productOf('member'), full: productOf('full') },
      payment_options: paymentOptions(context),
      verification: verificationOf(local, user),
      quota_balance: evidenceBalance(local, user.id).available,
      max_select_count: MOST_IN_A_BATCH,
      eligible_count: of(group).filter((song) => !isTitleTooLong(song)).length,
    })
  })

  /** Looks up the requested songs, and those of them that can't be certified. */
  function choose(user: User, ids: number[]) {
    // The set holds song objects and compares them by identity. That works because candidatesOf
    // and the lookup below both take them from the same map.
    const free = new Set(candidatesOf(local, user))
    // Unknown ids vanish here and repeated ones collapse, so songs can be shorter than ids.
    const songs = [...new Set(ids)].flatMap((id) => local.world.songs.get(id) ?? [])
    const blocked = songs.filter((song) => !free.has(song) || isTitleTooLong(song))
    // The equal lengths prove that each id was known and given once: ids 5, 5 give one song for
    // two ids and can't be submitted. An empty selection and one of more than ten fail too.
    const isWhole = songs.length === ids.length && ids.length > 0 && ids.length <= MOST_IN_A_BATCH
    return { songs, blocked, canSubmit: isWhole && blocked.length === 0 }
  }

  // How many of the songs can be covered by credits the user already has. For 3 songs and 1 credit
  // it is 1, for 3 songs and 8 credits it is 3. Both the preview and the opening of a batch use
  // it, so that their results can be compared.
  const splitOf = (user: User, count: number) =>
    Math.min(count, evidenceBalance(local, user.id).available)

  routes.post('/batch-preview', async (context) => {
    const user = requireUser(local, context)
    const fields = await bodyOf(context)
    const songIds = fields.ids('song_ids')
    const method = methodIn(fields)
    const { songs, blocked, canSubmit } = choose(user, songIds)
    // One song not made as a member moves the whole batch to the 'full' price. For an empty list,
    // every yields true and the group is 'member', but no quote is stored in that case.
    const group = songs.every((song) => song.madeAsMember) ? 'member' : 'full'
    const existing = splitOf(user, songs.length)
    const { price, ...ids } = evidenceProduct(group)
    const token = randomUUID()
    // Only a selection that can be submitted leaves a quote behind. Otherwise the token is dropped
    // and the app receives null, while the rest of the answer still explains what is blocked.
    if (canSubmit) {
      const quote = { userId: user.id, songIds: songIds.join(), existing, group } as const
      quotes(local).set(token, quote)
    }
    // Songs left to pay for. With 3 songs and 1 credit, 2 are bought and total_amount is twice the
    // unit price.
    const missing = songs.length - existing
    return answer(context, {
      can_submit: canSubmit,
      preview_token: canSubmit ? token : null,
      blocked_items: blocked.map((song) => ({
        song_id: song.id,
        ineligible_reason: isTitleTooLong(song) ? titleTooLong[1] : songsChanged[1],
      })),
      selected_items: songs.filter(({ userId }) => userId === user.id).map(candidateRecord),
      song_count: songs.length,
      existing_quota_count: existing,
      purchase_quantity: missing,
      unit_amount: price,
      total_amount: price * missing,
      price_group: group,
      payment_method: method,
      product: ids,
      client_type: 'app',
    })
  })

  // Spreading false adds nothing, so need_pay stays false unless the batch awaits payment and has
  // an order. The order's fields come later and win where names coincide.
  const batchAnswer = (batch: EvidenceBatch) => ({
    need_pay: false,
    ...(batch.status === 'pending_payment' && batch.order && orderAnswer(batch.order)),
    batch_id: batch.id,
    batch_no: `B${batch.id}`,
    song_count: batch.songIds.length,
    purchase_quantity: batch.purchaseQuantity,
  })

  routes.post('/batches', async (context) => {
    const user = requireUser(local, context)
    const fields = await bodyOf(context)
    const key = fields.text('idempotency_key')
    const method = methodIn(fields)
    if (!papers(local).has(user.id)) throw new Refusal(needsPapers)
    // The key makes a repeated request harmless: it finds the batch opened the first time and
    // answers with it. This comes before the checks of songs and quote, since those may no longer
    // hold once the batch exists.
    const known = batches(local).find((batch) => batch.userId === user.id && batch.key === key)
    // A key whose batch has ended can't be used to start again. The refusal carries the old
    // batch's id, trade number and status, so the app can tell what became of it.
    if (known && ['cancelled', 'expired'].includes(known.status)) {
      const data = { batch_id: known.id, trade_no: known.order?.tradeNo, status: known.status }
      throw new Refusal(batchClosed, { data })
    }
    if (known) return answer(context, batchAnswer(known))

    const songIds = fields.ids('song_ids')
    if (!choose(user, songIds).canSubmit) throw new Refusal(songsChanged)
    // A song can't wait for payment in two batches, so unpaid ones that share even one song with
    // the new selection give way to it. Batches in other states are left alone.
    for (const other of batches(local)) {
      const overlaps = other.songIds.some((id) => songIds.includes(id))
      if (overlaps && other.status === 'pending_payment') endBatch(other, 'cancelled')
    }
    const quote = quotes(local).get(fields.text('preview_token'))
    // For an unknown token quote is undefined, the first comparison fails and the others aren't
    // reached. The split is computed after the loop above, so it sees the balance as it is once
    // overlapping batches have ended.
    const holds =
      quote?.userId === user.id &&
      quote.songIds === songIds.join() &&
      quote.existing === splitOf(user, songIds.length)
    if (!key || !holds) throw new Refusal(quoteChanged)
    // The batch is opened with the split and price group from the quote, which are those the user
    // confirmed.
    const { existing, group } = quote
    const batch = openBatch(local, {
      userId: user.id,
      key,
      songIds,
      selectionMode: fields.text('selection_mode', 'manual'),
      method,
      entryContext: fields.raw('entry_context') ?? null,
      existing,
      group,
    })
    return answer(context, batchAnswer(batch))
  })

  // Finds a batch by the id in the path, among the user's own only. Someone else's batch, an
  // unknown id and one that isn't a number (NaN equals nothing) all end in the same 404.
  const ownBatch = (context: Context): EvidenceBatch => {
    const { id: userId } = requireUser(local, context)
    const id = Number(context.req.param('id'))
    const batch = batches(local).find((one) => one.id === id && one.userId === userId)
    if (!batch) throw new Refusal('NOT_FOUND', { status: 404 })
    // The result isn't used; the call is made for its effect on the order, before either caller
    // looks at the batch's status.
    if (batch.order) orderStatus(local, batch.order)
    return batch
  }

  routes.get('/batches/:id', (context) => {
    const batch = ownBatch(context)
    // Proofs by song id. A song without a proof yet is missing here and enters none of the three
    // counts.
    const made = new Map(proofsOf(local, batch).map((proof) => [proof.songId, proof]))
    const count = (...wanted: Proof['status'][]) =>
      [...made.values()].filter(({ status }) => wanted.includes(status)).length
    const [completed, failed] = [count('completed'), count('failed')]
    const processing = count('pending', 'cert_pending')
    // A single failure is enough for 'partial_failed', and so is the failure of all songs. With 2
    // completed and 1 still pending, the batch remains 'processing'.
    const finished = failed > 0 ? 'partial_failed' : 'completed'
    // The end of the work is derived here for the answer and not written to the batch, whose own
    // status stays 'processing'.
    const isFinished = batch.status === 'processing' && processing === 0
    return answer(context, {
      batch_id: batch.id,
      batch_no: `B${batch.id}`,
      status: isFinished ? finished : batch.status,
      song_count: batch.songIds.length,
      completed_count: completed,
      processing_count: processing,
      failed_count: failed,
      submitted_at: batch.submittedAt ? serverTime(batch.submittedAt) : null,
      failure_reason: batch.failure?.reason[1] ?? '',
      failure_reason_code: batch.failure?.code ?? '',
      entry_context: batch.entryContext,
      items: batch.songIds.map((songId) => {
        const proof = made.get(songId)
        // An item shows its proof's own status only once that is settled. Until then it is
        // 'processing', or 'reserved' if there is no proof, while evidence_status always carries
        // the unsimplified value.
        const isOver = proof && !isInTheMaking(proof)
        // Relies on songs staying in the map for as long as a batch names them. The item id is
        // made from batch and position: the third song of batch 7 gets 702.
        return Object.assign(workRecord(local.world.songs.get(songId)!), {
          item_id: batch.id * 100 + batch.songIds.indexOf(songId),
          status: isOver ? proof.status : proof ? 'processing' : 'reserved',
          evidence_status: proof?.status ?? '',
          error_message: proof ? proofRecord(proof).error_message : '',
          record_id: proof?.id ?? null,
        })
      }),
    })
  })

  routes.post('/batches/:id/cancel', (context) => {
    const batch = ownBatch(context)
    // ownBatch has already looked at the order, so the status tested here is the one after that.
    // Cancelling twice succeeds without doing anything the second time; an expired batch, by
    // contrast, is refused.
    if (batch.status === 'processing') throw new Refusal(batchPaid)
    if (batch.status === 'pending_payment') endBatch(batch, 'cancelled')
    else if (batch.status !== 'cancelled') throw new Refusal(batchClosed)
    return answer(context)
  })
  return routes
})
