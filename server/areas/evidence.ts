/** Proofs of creation: the user's identity papers, certificates for single songs, and credits for them. */
import { type Context, Hono } from 'hono'
import { answer, type OwnRefusal, Refusal } from '../answers'
import { API, area } from '../area'
import { areaState } from '../areaState'
import { bodyOf, pageOf, queryOf } from '../fields'
import { type Local, requireUser } from '../local'
import { createOrder, type Order, orderStatus } from '../world/orders'
import { batches, batchEndsAt, proofsOf } from '../world/evidenceBatches'
import {
  endReservation,
  evidenceBalance,
  type EvidenceGrant,
  evidenceGrantsOf,
  grantEvidenceCredits,
  isOver,
  reserveEvidenceCredits,
} from '../world/evidenceCredits'
import { evidenceProduct } from '../world/evidenceProducts'
import {
  groupOf,
  hasProofInTheMaking,
  imagesOf,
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
import { checkPapers, onlySamples, papers } from '../world/papers'
import { type Proof, proofs } from '../world/proofs'
import { beginProof, isInTheMaking, isTitleTooLong, LONGEST_TITLE } from '../world/provingSongs'
import type { Song, User } from '../world/types'
import { serverTime } from '../world/views'
import { paymentOptions } from '../world/paymentMethods'
import { texts } from '../texts'

const papersWrong: OwnRefusal = [
  'EVIDENCE_VERIFICATION_FAILED',
  texts(
    'Name and number don’t match. Check them, please',
    '姓名与证件号码不一致，请核对后重试',
    'Name und Nummer passen nicht zusammen. Bitte prüfe beides',
    'الاسم والرقم غير متطابقين. تحقق منهما من فضلك',
  ),
]
const papersInUse: OwnRefusal = [
  'EVIDENCE_VERIFICATION_LOCKED',
  texts(
    'Your identity can’t be changed while a certificate is being made',
    '存证生成中，暂不能修改实名信息',
    'Solange ein Nachweis entsteht, lässt sich deine Identität nicht ändern',
    'لا يمكن تغيير هويتك أثناء إعداد شهادة',
  ),
]
/** Open orders by song. Asking again to certify a song returns its open order. */
const openOrders = areaState(() => new Map<number, Order>())

/**
 * Finds a song that the user owns and hasn't deleted. Unknown ids, other people's songs and
 * deleted songs all give the same NOT_FOUND, so the answer doesn't tell them apart.
 */
function ownSong(local: Local, user: User, id: number): Song {
  const song = local.world.songs.get(id)
  if (!song || song.userId !== user.id || song.deletedAt) {
    throw new Refusal('NOT_FOUND', { status: 404 })
  }
  return song
}

function paperRoutes(local: Local): Hono {
  const routes = new Hono()
  routes.get('/verification', (context) =>
    answer(context, verificationOf(local, requireUser(local, context))),
  )
  routes.post('/verification', async (context) => {
    const user = requireUser(local, context)
    const fields = await bodyOf(context)
    // Comes before the check of the new papers, so while a proof is in the making even correct
    // papers are refused and the stored ones stay as they are.
    if (hasProofInTheMaking(local, user)) throw new Refusal(papersInUse)
    // The result is either the word "real", the word "wrong", or the accepted papers themselves.
    // Both words end in a refusal, so nothing but accepted papers reaches the map below.
    const found = checkPapers({
      realName: fields.text('real_name'),
      number: fields.text('id_card'),
      type: fields.text('document_type'),
      documentName: fields.text('document_name'),
    })
    if (found === 'real') throw new Refusal(onlySamples)
    if (found === 'wrong') throw new Refusal(papersWrong)
    // Replaces earlier papers of this user. The create route asks only whether an entry exists
    // here, so this step is what opens it.
    papers(local).set(user.id, found)
    return answer(context, verificationOf(local, user))
  })
  return routes
}

function singleRoutes(local: Local): Hono {
  const routes = new Hono()

  routes.get('/quota', (context) => {
    const user = requireUser(local, context)
    const song = ownSong(local, user, queryOf(context).number('song_id'))
    // The price depends on the song's group. What remains of the product after taking out the
    // price goes into the answer unchanged.
    const { price, ...ids } = evidenceProduct(groupOf(song))
    const { available } = evidenceBalance(local, user.id)
    const verification = verificationOf(local, user)
    return answer(context, {
      payment_options: paymentOptions(context),
      is_verified: verification.is_verified,
      verification,
      title_too_long: isTitleTooLong(song),
      title_max_length: LONGEST_TITLE,
      quota_balance: available,
      song_title: song.title,
      has_quota: available > 0,
      price: { amount: price, is_member: song.madeAsMember, ...ids },
    })
  })

  routes.post('/create', async (context) => {
    const user = requireUser(local, context)
    const fields = await bodyOf(context)
    const song = ownSong(local, user, fields.number('song_id'))
    const method = methodIn(fields)
    // Papers are required even if the song is certified already. The title is checked only after
    // the search for a known proof, so a certified song with a title that is too long still
    // returns its record.
    if (!papers(local).has(user.id)) throw new Refusal(needsPapers)
    const known = proofs(local).get(song.id)
    if (known) return answer(context, { need_pay: false, record_id: known.id })
    if (isTitleTooLong(song)) throw new Refusal(titleTooLong)

    // A credit is tried before any payment. It is marked as used at once, because the proof begins
    // in this same request and there is no payment to wait for.
    const credit = reserveEvidenceCredits(local, user.id, 1)
    if (credit) {
      endReservation(credit, 'used')
      return answer(context, { need_pay: false, record_id: beginProof(local, song).id })
    }
    const open = openOrders(local).get(song.id)
    // The open order is returned only if it has the same payment method and can still be paid. If
    // the user switches the method, a new order is made and takes its place in the map.
    if (open && open.method === method && orderStatus(local, open) === 'open') {
      return answer(context, orderAnswer(open))
    }
    const { price, google_play_product_id: storeProductId } = evidenceProduct(groupOf(song))
    const order = createOrder(local, {
      userId: user.id,
      productId: 0,
      amount: price,
      method,
      storeProductId,
      // Runs when the order is paid, which can be long after this request. An earlier order for
      // the same song isn't closed when a new one replaces it, so the proof has to be looked up
      // again at this point.
      onPaid() {
        // If the song has been certified in another way meanwhile, the payment becomes a credit for another song.
        if (proofs(local).has(song.id)) {
          grantEvidenceCredits(local, user.id, { source: 'purchase', amount: 1 })
        } else beginProof(local, song)
      },
    })
    openOrders(local).set(song.id, order)
    return answer(context, orderAnswer(order))
  })

  // Lets a proof through only if it belongs to the user of the request. The user is required even
  // when no proof was found, so requests without one are refused instead of getting an empty
  // answer.
  const ownProof = (context: Context, found?: Proof) =>
    found?.userId === requireUser(local, context).id ? found : undefined

  // A song without a proof is a normal case here and gives a null record, whereas the route by
  // record id below answers NOT_FOUND.
  routes.get('/record', (context) => {
    const proof = ownProof(context, proofs(local).get(queryOf(context).number('song_id')))
    return answer(context, { record: proof ? proofRecord(proof) : null })
  })
  routes.get('/record/:id{\\d+}', (context) => {
    const id = Number(context.req.param('id'))
    // Proofs are stored by song id, so finding one by its own id means going through all of them.
    const proof = ownProof(
      context,
      [...proofs(local).values()].find((one) => one.id === id),
    )
    if (!proof) throw new Refusal('NOT_FOUND', { status: 404 })
    return answer(context, { record: proofRecord(proof) })
  })
  routes.get('/batch-records', (context) => {
    // "12,15" becomes 12 and 15. Text that isn't a number becomes NaN and finds no proof.
    // Splitting gives at least one entry even for empty text, so ownProof always runs and asks for
    // the user.
    const ids = queryOf(context).text('song_ids').split(',').map(Number)
    const found = ids.flatMap((id) => {
      const proof = ownProof(context, proofs(local).get(id))
      return proof ? [[id, proofRecord(proof)]] : []
    })
    // The records are keyed by song id. Songs without a proof, or with somebody else's, are simply
    // missing.
    return answer(context, { records: Object.fromEntries(found) })
  })
  return routes
}

function rightsRoutes(local: Local): Hono {
  const routes = new Hono()

  // Expiry counts before the balance, so a grant that is over is "expired" even with credits left.
  // Reserved credits keep a grant active: 0 available and 2 reserved give "active", 0 and 0 give
  // "used_up".
  const stateOf = (grant: EvidenceGrant) => {
    if (isOver(local, grant)) return 'expired'
    return grant.available + grant.reserved > 0 ? 'active' : 'used_up'
  }
  routes.get('/quota-batches', (context) => {
    const user = requireUser(local, context)
    const query = queryOf(context)
    const all = evidenceGrantsOf(local, user.id)
    // The page starts after the grant with this id. An id that isn't found gives -1, and adding 1
    // turns that into 0, the first page.
    const start = all.findIndex(({ id }) => id === query.number('before_id')) + 1
    // Sizes are held between 1 and 100, so a limit of 0 gives 1 and 500 gives 100. A size of at
    // least 1 also matters below, where the last grant of the page is read without a check.
    const size = Math.min(100, Math.max(1, query.number('limit', 20)))
    const page = all.slice(start, start + size)
    // A grant that is over shows no available credits, whatever is left in it. The next id is set
    // only if grants remain: with 45 grants and a size of 20, the pages start at 0, 20 and 40, and
    // the third one gives null.
    return answer(context, {
      items: page.map((grant) => ({
        id: grant.id,
        source_type: grant.source,
        source_name: grant.name ?? '',
        amount: grant.amount,
        available_balance: isOver(local, grant) ? 0 : grant.available,
        reserved_balance: grant.reserved,
        created_at: serverTime(grant.grantedAt),
        expire_time: serverTime(grant.expiresAt),
        status: stateOf(grant),
      })),
      next_before_id: start + size < all.length ? page.at(-1)!.id : null,
    })
  })

  routes.get('/quota-purchase', (context) => {
    const user = requireUser(local, context)
    const { available, reserved, nextEnd } = evidenceBalance(local, user.id)
    const own = batches(local).filter(({ userId }) => userId === user.id)
    const pending = own.filter(({ status }) => status === 'pending_payment')
    // The first running grant of this source becomes the notice in the answer; without one, the
    // notice is null.
    const ahead = evidenceGrantsOf(local, user.id).find(
      (grant) => grant.source === 'subscription_backfill' && !isOver(local, grant),
    )
    // Without pending batches this is Infinity, so the answer uses it only after checking that
    // there are some.
    const firstEnd = Math.min(...pending.map(batchEndsAt))
    // The price quoted here is the one for the "member" group, whoever asks. The quota route takes
    // the group from the song instead.
    const { price, ...ids } = evidenceProduct('member')
    const verification = verificationOf(local, user)
    // Pending batches are those waiting for payment, while processing ones are found by counting
    // proofs in the making, whatever the batch's own status. The largest quantity is 10 if the
    // query says "ios" and 99 otherwise.
    return answer(context, {
      quota_balance: available,
      reserved_quota_balance: reserved,
      nearest_expire_time: nextEnd ? serverTime(nextEnd) : null,
      nearest_reservation_expire_time: pending.length > 0 ? serverTime(firstEnd) : null,
      pending_evidence_batches: pending.map((batch) => ({
        batch_id: batch.id,
        batch_no: `B${batch.id}`,
        trade_no: batch.order?.tradeNo ?? '',
        song_count: batch.songIds.length,
        reserved_quota_count: batch.reservedCount,
        purchase_quantity: batch.purchaseQuantity,
        expire_time: serverTime(batchEndsAt(batch)),
        selected_song_ids: batch.songIds,
        selection_mode: batch.selectionMode,
        payment_method: batch.method,
      })),
      processing_evidence_batches: own.flatMap((batch) => {
        // Batches with no proof left in the making drop out, because flatMap adds nothing for an
        // empty list.
        const left = proofsOf(local, batch).filter(isInTheMaking).length
        return left > 0 ? [{ batch_id: batch.id, processing_count: left }] : []
      }),
      annual_evidence_backfill_notice: ahead
        ? { amount: ahead.amount, grant_id: ahead.id, expire_time: serverTime(ahead.expiresAt) }
        : null,
      product: {
        unit_amount: price,
        apple_unit_amount: price,
        product_name: texts('Proof', '存证', 'Nachweis', 'إثبات'),
        ...ids,
      },
      quantity_limits: { min: 1, max: queryOf(context).text('os') === 'ios' ? 10 : 99 },
      payment_options: paymentOptions(context),
      is_verified: verification.is_verified,
      verification,
    })
  })

  routes.get('/certified-works', (context) => {
    const user = requireUser(local, context)
    // Only completed proofs count, the latest certificate first. Sorting comes before paging, so
    // the order holds across pages.
    const certified = [...proofs(local).values()]
      .filter(({ userId, status }) => userId === user.id && status === 'completed')
      .toSorted((a, b) => b.certifiedAt - a.certifiedAt)
      .map((proof) => {
        // Deleted songs aren't filtered out, so their certificates stay in the list. A song must
        // therefore remain in the map as long as its proof does.
        const song = local.world.songs.get(proof.songId)!
        // Fields given here replace those of the same name in the work record, so the title is the
        // proof's even if the song has another one now.
        return Object.assign(workRecord(song), {
          title: proof.title,
          record_id: proof.id,
          preservation_id: `P${proof.id}`,
          created_at: serverTime(song.createdAt),
          certificate_time: serverTime(proof.certifiedAt),
          certificate_image_urls: imagesOf(proof),
        })
      })
    return answer(context, withMore(pageOf(certified, queryOf(context))))
  })
  return routes
}

export default area(`${API}/evidence`, (local) => {
  const routes = new Hono()
  // Hono runs handlers in the order they are registered, so this has to stand before the routes to
  // run ahead of each of them.
  routes.use('*', upToDate(local))
  // Each part is mounted at the root, so its paths follow directly after /evidence. A path used in
  // two parts would be answered by the part listed first.
  for (const part of [paperRoutes, singleRoutes, rightsRoutes]) {
    routes.route('/', part(local))
  }
  return routes
})
