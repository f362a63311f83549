/** Redeemable codes and their rewards. Each code works once for each account. */
import { Hono } from 'hono'
import { answer, type OwnRefusal, Refusal } from '../answers'
import { API, area } from '../area'
import { areaState } from '../areaState'
import { bodyOf } from '../fields'
import { type Local, requireUser } from '../local'
import { grantCredits, membershipText } from '../world/credits'
import { grantEvidenceCredits } from '../world/evidenceCredits'
import type { User } from '../world/types'
import { serverTime } from '../world/views'
import { DAY } from '../world/world'
import { grantMembership, products } from '../world/membership'
import { type Text, texts } from '../texts'

const unknownCode: OwnRefusal = [
  'REDEMPTION_CODE_INVALID',
  texts(
    'We don’t know this code',
    '兑换码无效',
    'Diesen Code kennen wir nicht',
    'لا نعرف هذا الرمز',
  ),
]

/**
 * The three amounts below feed both the grant and the answer, so the two can’t disagree. The
 * numbers in the code names are plain text and don’t follow a change here.
 */
const ARTIST_DAYS = 30
const CREDITS = 500
const CERTIFICATES = 3

interface Reward {
  type: string
  title: Text
  value: number
  /**
   * Stays '' for rewards that are plain counts, here credits and certificates.
   */
  unit: Text | ''
  valid_until: string
}

/**
 * Each entry grants its reward at once and returns the record that describes it, so calling it
 * twice grants twice. Keys must consist of capital letters and digits, because the redeem route
 * reduces the typed code to those before the lookup.
 */
const codes: Record<string, (local: Local, user: User) => Reward> = {
  QOVAARTIST30DAYS(local, user) {
    // Needs a product with the code "artist"; without one, the destructuring throws before
    // anything is granted.
    const { id, name } = products.find(({ code }) => code === 'artist')!
    const endsAt = grantMembership(local, user.id, id, { source: 'redemption', days: ARTIST_DAYS })
    return {
      type: 'membership',
      title: membershipText.with(name),
      value: ARTIST_DAYS,
      unit: texts(' days', ' 天', ' Tage', ' يومًا'),
      valid_until: serverTime(endsAt),
    }
  },
  QOVA500CREDITS25(local, user) {
    const at = local.now()
    // One clock reading serves both dates, so the credits expire exactly 365 days after the grant.
    const expiresAt = at + 365 * DAY
    const text = texts('Redemption code', '兑换码', 'Gutscheincode', 'رمز استبدال')
    grantCredits(user, { amount: CREDITS, source: 'redemption', text, at, expiresAt })
    return {
      type: 'credit',
      title: texts('Credits', '积分', 'Credits', 'أرصدة'),
      value: CREDITS,
      unit: '',
      valid_until: serverTime(expiresAt),
    }
  },
  QOVA3CERTIFICATE(local, user) {
    const facts = { amount: CERTIFICATES, source: 'redemption' } as const
    // The expiry date comes from the grant itself, so the answer shows the date that was really
    // set.
    const { expiresAt } = grantEvidenceCredits(local, user.id, facts)
    return {
      type: 'evidence',
      title: texts(
        'Certificates for your songs',
        '作品存证',
        'Nachweise für deine Lieder',
        'شهادات لأغانيك',
      ),
      value: CERTIFICATES,
      unit: '',
      valid_until: serverTime(expiresAt),
    }
  },
}

/** Rewards that were already claimed, by account and code. */
const redeemed = areaState(() => new Map<string, Reward>())

export default area(API, (local) => {
  const routes = new Hono()

  routes.get('/redemption/config', (context) =>
    answer(context, { route_available: true, entry_visible: true }),
  )
  routes.post('/redemption/redeem', async (context) => {
    const user = requireUser(local, context)
    // Typing habits don’t matter: "qova-500 credits 25" becomes "QOVA500CREDITS25".
    const code = (await bodyOf(context))
      .text('code')
      .toUpperCase()
      .replaceAll(/[^A-Z\d]/g, '')
    const grant = codes[code]
    if (!grant) throw new Refusal(unknownCode)
    const known = redeemed(local).get(`${user.id} ${code}`)
    // A repeated request gets the stored reward with its first expiry date, and grants nothing. No
    // await stands between the lookup and the storing, so two simultaneous requests can’t both
    // grant.
    const reward = known ?? grant(local, user)
    redeemed(local).set(`${user.id} ${code}`, reward)
    const idempotent = known !== undefined
    return answer(context, { idempotent, batch_no: 'LOCAL-1', rewards: [reward] })
  })
  return routes
})
