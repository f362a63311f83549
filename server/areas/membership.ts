/** Requests for the plans on offer, and for the user's own. */
import { Hono } from 'hono'
import { answer, Refusal, SUCCESS } from '../answers'
import { API, area } from '../area'
import { bodyOf } from '../fields'
import { requireUser } from '../local'
import { texts } from '../texts'
import { creditPacks, membershipRecord, memberships, products, tiers } from '../world/membership'
import { paymentOptions } from '../world/paymentMethods'
import { serverTime } from '../world/views'
import { DAY } from '../world/world'

/** Time since yearly plans began to grant all their proofs at once, instead of some every month. */
const PROOFS_AT_ONCE_SINCE = 7 * DAY

/**
 * Each row is a label followed by the values for free, hunter, artist and legend. The products
 * route takes them apart by position, so a new column has to be added in the same place in every
 * row and there as well. Words are given in four languages, while numbers and signs are plain
 * strings.
 */
const comparison = [
  [
    texts('Songs a month', '每月歌曲数', 'Lieder im Monat', 'أغانٍ في الشهر'),
    '3',
    '30',
    '75',
    '200',
  ],
  [texts('MP3 and WAV', 'MP3 和 WAV', 'MP3 und WAV', 'MP3 وWAV'), '–', '✓', '✓', '✓'],
  [
    texts('Stems', '分轨', 'Einzelspuren', 'المسارات'),
    '–',
    texts('Two', '两轨', 'Zwei', 'اثنان'),
    texts('Two', '两轨', 'Zwei', 'اثنان'),
    texts('All', '全部', 'Alle', 'الكل'),
  ],
  [texts('Your own voice', '你自己的声音', 'Deine eigene Stimme', 'صوتك أنت'), '–', '✓', '✓', '✓'],
] as const

export default area(API, (local) => {
  const routes = new Hono()

  // Needs no sign-in, so visitors can see the plans too. The column keys come from the tier codes,
  // and the row values are stored under hunter, artist and legend, so the codes must match these
  // names for a column to find its values. The cutover time lies seven days before the world's
  // start.
  routes.get('/products', (context) =>
    answer(context, {
      subscriptions: products,
      credit_packs: creditPacks,
      payment_options: paymentOptions(context),
      comparison_columns: [
        { key: 'free', label: texts('Free', '免费', 'Kostenlos', 'مجاني') },
        ...tiers.map((tier) => ({ key: tier.code, label: tier.name })),
      ],
      comparison_data: comparison.map(([label, free, hunter, artist, legend]) => ({
        label,
        free,
        values: { hunter, artist, legend },
      })),
      annual_evidence_policy_notice: {
        cutover_at: serverTime(local.world.startedAt - PROOFS_AT_ONCE_SINCE),
      },
    }),
  )

  // The list holds the memberships of all users, so it is narrowed to the user's own before
  // records are made.
  routes.get('/user/memberships', (context) => {
    const user = requireUser(local, context)
    return answer(
      context,
      memberships(local)
        .filter((membership) => membership.userId === user.id)
        .map((membership) => membershipRecord(local, membership)),
    )
  })

  routes.post('/user/memberships/cancel-auto-renew', async (context) => {
    const user = requireUser(local, context)
    const id = (await bodyOf(context)).number('membership_id')
    // Matches the owner as well as the id, so a user cannot stop the renewal of somebody else's
    // plan, and gets the same refusal as for an unknown id.
    const membership = memberships(local).find(
      (candidate) => candidate.id === id && candidate.userId === user.id,
    )
    if (!membership) throw new Refusal('NOT_FOUND')
    // Changes the stored membership and leaves it in the list, so it still appears among the
    // user's plans. Cancelling twice has the same result as cancelling once.
    membership.autoRenew = false
    return context.json({ status: SUCCESS, msg: '', data: null }) // the app shows its own text
  })
  return routes
})
