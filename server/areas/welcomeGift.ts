/** A free certificate for everybody who has joined since the server was started. */
import { Hono } from 'hono'
import { answer } from '../answers'
import { API, area } from '../area'
import { areaState } from '../areaState'
import { bodyOf } from '../fields'
import { requireUser } from '../local'
import { type EvidenceGrant, grantEvidenceCredits } from '../world/evidenceCredits'
import { serverTime } from '../world/views'
import { DAY } from '../world/world'

/**
 * Used for the expiry of the grant and for validity_days in the answer, so that the two agree.
 */
const VALID_DAYS = 7

interface Gift {
  grant: EvidenceGrant
  isReceived: boolean
}
/**
 * Keyed by user id. An entry here is what prevents a second grant.
 */
const gifts = areaState(() => new Map<number, Gift>())

export default area(`${API}/app-welcome-gift`, (local) => {
  const routes = new Hono()

  routes.post('/app-session', (context) => {
    const user = requireUser(local, context)
    // Accounts as old as the server's start, or older, get nothing, and no entry is stored for
    // them.
    if (user.createdAt <= local.world.startedAt) {
      return answer(context, { granted: false, show_receipt: false })
    }
    // Nothing is awaited between this lookup and the set below, so two simultaneous calls can't
    // both grant a credit. Later calls return the first grant with its original expiry.
    let gift = gifts(local).get(user.id)
    if (!gift) {
      const grant = grantEvidenceCredits(local, user.id, {
        amount: 1,
        source: 'app_welcome_gift',
        expiresAt: local.now() + VALID_DAYS * DAY,
      })
      gifts(local).set(user.id, (gift = { grant, isReceived: false }))
    }
    return answer(context, {
      granted: true,
      show_receipt: !gift.isReceived,
      quota_batch_id: gift.grant.id,
      reward_count: gift.grant.amount,
      song_id: 0,
      expires_at: serverTime(gift.grant.expiresAt),
      validity_days: VALID_DAYS,
      app_image: 'https://media.qova.example/banners/invite.svg',
    })
  })

  routes.post('/touch', async (context) => {
    const gift = gifts(local).get(requireUser(local, context).id)
    const isEnd = ['receipt_dismiss', 'receipt_use'].includes((await bodyOf(context)).text('event'))
    // Until one of the two closing events arrives, app-session keeps asking for the receipt. Other
    // events, and users without a gift, are answered without any change.
    if (gift && isEnd) gift.isReceived = true
    return answer(context)
  })
  return routes
})
