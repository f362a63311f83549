/** Membership: the plans on offer and what each user has. Credits are on the user. */
import { Hono, type Context } from 'hono'
import { answer, Refusal, SUCCESS } from '../answers'
import { API, area } from '../area'
import { areaState } from '../areaState'
import { bodyOf, queryOf } from '../fields'
import { requireUser, type Local } from '../local'
import { demoAccount } from '../seed/people'
import { serverTime } from '../world/views'
import { DAY, newId, personNamed } from '../world/world'

const MONTH_DAYS = 31
/** Before that, the proofs of a yearly plan came month by month. */
const PROOFS_AT_ONCE_SINCE = 7 * DAY

interface Tier {
  code: string
  name: string
  level: number
  description: string
  /** Without one it is sold by the year only. */
  monthly?: number
  yearly: number
  credits: number
  benefits: string[]
}

export const tiers: Tier[] = [
  {
    code: 'hunter',
    name: 'Hunter',
    level: 1,
    description: 'For the ones who always have a line in their pocket',
    monthly: 28,
    yearly: 238,
    credits: 600,
    benefits: ['30 songs a month', 'MP3 and WAV downloads', 'Your own voice'],
  },
  {
    code: 'artist',
    name: 'Artist',
    level: 2,
    description: 'For a record that is slowly becoming one',
    monthly: 58,
    yearly: 498,
    credits: 1500,
    benefits: ['75 songs a month', 'Everything in Hunter', 'MIDI files', 'Faster queue'],
  },
  {
    code: 'legend',
    name: 'Legend',
    level: 3,
    description: 'For songs that have to sound like you',
    yearly: 998,
    credits: 4000,
    benefits: ['200 songs a month', 'Everything in Artist', 'All stems', 'Sheet music'],
  },
]

export const products = tiers.flatMap((tier, index) =>
  (tier.monthly ? [tier.monthly, tier.yearly] : [tier.yearly]).map((price) => {
    const yearly = price === tier.yearly
    const unit = yearly ? 'year' : 'month'
    const place = index * 2 + (yearly ? 2 : 1)
    const code = yearly ? `${tier.code}_single` : tier.code
    return {
      id: place,
      code,
      type: 'subscription',
      name: tier.name,
      description: tier.description,
      price,
      price_original: yearly && tier.monthly ? tier.monthly * 12 : null,
      apple_price: price,
      duration_value: 1,
      duration_unit: unit,
      duration_name: yearly ? '12 months' : '1 month',
      unit_name: unit,
      tier_level: tier.level,
      sort_order: place,
      has_continuous: !yearly,
      is_default_selected: tier.code === 'artist' && !yearly,
      benefits: tier.benefits,
      badge_text: tier.code === 'artist' && !yearly ? 'Most loved' : null,
      bg_image: `https://media.qova.example/plans/${tier.code}.png`,
      credit_planning: {
        initial_grant: tier.credits * (yearly ? 12 : 1),
        initial_validity_days: yearly ? 365 : MONTH_DAYS,
        evidence_initial_grant: yearly ? tier.level * 4 : 0,
      },
      comparison_values: null,
      apple_product_id: `com.qova.${code}`,
      google_play_product_id: `com.qova.${code}`,
      wechat_plan_id: yearly ? null : `plan_${code}`,
      mp_virtual_item_id: null,
    }
  }),
)

/** Two of them cheaper than before, and one that the App Store doesn't sell. */
export const creditPacks = [
  { credits: 100, price: 12, before: null },
  { credits: 500, price: 50, before: 60 },
  { credits: 1200, price: 108, before: 144 },
  { credits: 5000, price: 398, before: null },
].map(({ credits, price, before }, index) => ({
  id: 101 + index,
  code: `CREDIT_${credits}`,
  type: 'credit_pack',
  name: `${credits} credits`,
  price,
  price_original: before,
  apple_product_id: credits === 5000 ? '' : `CREDIT_${credits}`,
  google_play_product_id: `CREDIT_${credits}`,
  credit_planning: { initial_grant: credits, initial_validity_days: 365 },
}))

interface Membership {
  id: number
  userId: number
  productId: number
  startsAt: number
  endsAt: number
  autoRenew: boolean
  /** Through which wallet or store it was bought. */
  source: string
}

const memberships = areaState((world): Membership[] => {
  const running = {
    startsAt: world.startedAt - 20 * DAY,
    endsAt: world.startedAt + 71 * DAY,
    autoRenew: true,
    source: 'wechat',
  }
  const legend = products.find(({ code }) => code === 'legend_single')!
  return [
    { id: 1, userId: personNamed(world, demoAccount.person).id, productId: 1, ...running },
    {
      id: 2,
      userId: personNamed(world, 'teo').id,
      productId: legend.id,
      ...running,
      autoRenew: false,
    },
  ]
})

function membershipRecord(local: Local, membership: Membership) {
  const product = products.find(({ id }) => id === membership.productId)!
  const isYearly = product.duration_unit === 'year'
  return {
    id: membership.id,
    status: membership.endsAt > local.now() ? 'active' : 'expired',
    start_time: serverTime(membership.startsAt),
    end_time: serverTime(membership.endsAt),
    auto_renew: membership.autoRenew,
    source: membership.source,
    is_continuous_monthly: membership.autoRenew && !isYearly,
    is_continuous_yearly: membership.autoRenew && isYearly,
    duration_name: product.duration_name,
    tier_id: product.id,
    tier_code: product.code,
    tier_name: product.name,
    tier_level: product.tier_level,
  }
}

const comparison = [
  ['Songs a month', '3', '30', '75', '200'],
  ['MP3 and WAV', '–', '✓', '✓', '✓'],
  ['Stems', '–', 'Two', 'Two', 'All'],
  ['Your own voice', '–', '✓', '✓', '✓'],
] as const

/** With what the phone that asks can pay. */
export function paymentOptions(context: Context) {
  const only = { apple: 'App Store', google_play: 'Google Play', alipay: 'Alipay' }
  const query = queryOf(context)
  const method = query.text('payment_method') as keyof typeof only
  if (Object.hasOwn(only, method)) {
    return { default: method, methods: [{ method, label: only[method] }], hide_selector: true }
  }
  return {
    default: 'wechat',
    methods: [
      { method: 'wechat', label: 'WeChat Pay' },
      { method: 'alipay', label: 'Alipay' },
      ...(context.req.header('X-Qova-Douyin-App-Pay')
        ? [{ method: 'douyin_app', label: 'Douyin Pay' }]
        : []),
    ],
    hide_selector: false,
  }
}

export default area(API, (local) => {
  const routes = new Hono()

  routes.get('/products', (context) =>
    answer(context, {
      subscriptions: products,
      credit_packs: creditPacks,
      payment_options: paymentOptions(context),
      comparison_columns: [
        { key: 'free', label: 'Free' },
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
    const membership = memberships(local).find(
      (candidate) => candidate.id === id && candidate.userId === user.id,
    )
    if (!membership) throw new Refusal('NOT_FOUND')
    membership.autoRenew = false
    return context.json({ status: SUCCESS, msg: '', data: null }) // the app has its own words
  })
  return routes
})

/** Prolongs a running one of the same tier. Answers when it ends. */
export function grantMembership(
  local: Local,
  userId: number,
  productId: number,
  /** `days`: as many, in place of the product's own period; then it doesn't renew. */
  { source = 'wechat', days = 0 } = {},
): number {
  const product = products.find(({ id }) => id === productId)!
  const sameTier = memberships(local).filter(
    (known) =>
      known.userId === userId &&
      products.find(({ id }) => id === known.productId)?.tier_level === product.tier_level,
  )
  const startsAt = local.now()
  const runsUntil = Math.max(startsAt, ...sameTier.map(({ endsAt }) => endsAt))
  const period = days || (product.duration_unit === 'year' ? 365 : MONTH_DAYS)
  const endsAt = runsUntil + period * DAY
  const autoRenew = product.has_continuous && !days
  const id = newId(local.world)
  memberships(local).push({ id, userId, productId, startsAt, endsAt, autoRenew, source })
  return endsAt
}

const runningOf = (local: Local, userId: number) =>
  memberships(local)
    .filter((membership) => membership.userId === userId && membership.endsAt > local.now())
    .map((membership) => membershipRecord(local, membership))

/** A user's best running membership. */
export const membershipOf = (local: Local, userId: number) =>
  runningOf(local, userId).toSorted((a, b) => b.tier_level - a.tier_level)[0]

/** Such a plan isn't sold again, by no way. */
export const renewsAlready = (local: Local, userId: number, productId: number): boolean =>
  runningOf(local, userId).some(({ auto_renew, tier_id }) => auto_renew && tier_id === productId)

/** Its level, 0 without one. */
export const tierLevelOf = (local: Local, userId: number): number =>
  membershipOf(local, userId)?.tier_level ?? 0
