/** Membership: the plans on offer and each user's own. Credits are kept on the user. */
import { areaState } from '../areaState'
import type { Local } from '../local'
import { demoAccount } from '../seed/people'
import { type Text, texts } from '../texts'
import { serverTime } from './views'
import { DAY, newId, personNamed } from './world'

/**
 * Defines the plans and credit packs on sale, and keeps the periods of membership that users were
 * granted. The tiers are expanded once into products, with an entry for each period on sale, and
 * memberships refer to a plan by its product's id. grantMembership adds a period to the area's
 * list, and runningOf turns those that aren't over into records, from which the current plan, its
 * level and the renewal check are read. Nothing here removes a period; it ends when the clock
 * reaches endsAt.
 */
const MONTH_DAYS = 31

interface Tier {
  code: string
  name: Text
  /**
   * Identifies the tier across its monthly and yearly products, and ranks it: grantMembership
   * extends periods of equal level, and membershipOf prefers the highest.
   */
  level: number
  description: Text
  /** Missing if the plan is sold by the year only. */
  monthly?: number
  yearly: number
  /**
   * For one month. A yearly plan grants twelve times as many at once, so Hunter gives 600 or
   * 7,200.
   */
  credits: number
  benefits: Text[]
}

export const tiers: Tier[] = [
  {
    code: 'hunter',
    name: texts('Hunter', '猎音者', 'Sucher', 'صيّاد'),
    level: 1,
    description: texts(
      'For the ones who always have a line in their pocket',
      '给口袋里总揣着一句歌词的人',
      'Für alle, die immer eine Zeile in der Tasche haben',
      'لمن يحمل في جيبه سطرًا دائمًا',
    ),
    monthly: 28,
    yearly: 238,
    credits: 600,
    benefits: [
      texts('30 songs a month', '每月 30 首歌', '30 Lieder im Monat', '30 أغنية في الشهر'),
      texts('MP3 and WAV downloads', 'MP3 和 WAV 下载', 'MP3- und WAV-Downloads', 'تنزيل MP3 وWAV'),
      texts('Your own voice', '你自己的声音', 'Deine eigene Stimme', 'صوتك أنت'),
    ],
  },
  {
    code: 'artist',
    name: texts('Artist', '音乐人', 'Künstler', 'فنان'),
    level: 2,
    description: texts(
      'For a record that is slowly becoming one',
      '给一张渐渐成形的专辑',
      'Für ein Album, das langsam eines wird',
      'لألبوم يكتمل شيئًا فشيئًا',
    ),
    monthly: 58,
    yearly: 498,
    credits: 1500,
    benefits: [
      texts('75 songs a month', '每月 75 首歌', '75 Lieder im Monat', '75 أغنية في الشهر'),
      texts('Everything in Hunter', '猎音者的全部权益', 'Alles aus Sucher', 'كل ما في «صيّاد»'),
      texts('MIDI files', 'MIDI 文件', 'MIDI-Dateien', 'ملفات MIDI'),
      texts('Faster queue', '更快排队', 'Schneller an der Reihe', 'دور أسرع'),
    ],
  },
  {
    code: 'legend',
    name: texts('Legend', '传奇', 'Legende', 'أسطورة'),
    level: 3,
    description: texts(
      'For songs that have to sound like you',
      '给必须像你的歌',
      'Für Lieder, die nach dir klingen müssen',
      'لأغانٍ يجب أن تشبهك',
    ),
    yearly: 998,
    credits: 4000,
    benefits: [
      texts('200 songs a month', '每月 200 首歌', '200 Lieder im Monat', '200 أغنية في الشهر'),
      texts('Everything in Artist', '音乐人的全部权益', 'Alles aus Künstler', 'كل ما في «فنان»'),
      texts('All stems', '全部分轨', 'Alle Einzelspuren', 'كل المسارات'),
      texts('Sheet music', '乐谱', 'Noten', 'نوتة موسيقية'),
    ],
  },
]

export const products = tiers.flatMap((tier, index) =>
  (tier.monthly ? [tier.monthly, tier.yearly] : [tier.yearly]).map((price) => {
    // The period is recognised by the price alone, so a tier's monthly and yearly prices must
    // differ.
    const yearly = price === tier.yearly
    const unit = yearly ? 'year' : 'month'
    // Each tier has two ids reserved, the odd one for the month and the even one for the year.
    // Hunter gets 1 and 2, Artist 3 and 4, and Legend, which has no monthly plan, just 6.
    // Memberships and orders store these ids, and the seeded ones name them as plain numbers, so a
    // new tier belongs at the end of the list.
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
      duration_name: yearly
        ? texts('12 months', '12 个月', '12 Monate', '12 شهرًا')
        : texts('1 month', '1 个月', '1 Monat', 'شهر واحد'),
      unit_name: unit,
      tier_level: tier.level,
      sort_order: place,
      has_continuous: !yearly,
      is_default_selected: tier.code === 'artist' && !yearly,
      benefits: tier.benefits,
      badge_text:
        tier.code === 'artist' && !yearly
          ? texts('Most loved', '最受欢迎', 'Am beliebtesten', 'الأكثر حبًا')
          : null,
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

const creditsText = texts('{0} credits', '{0} 积分', '{0} Credits', '{0} من الأرصدة')

/** Two packs are discounted, and one isn't sold in the App Store. */
export const creditPacks = [
  { credits: 100, price: 12, before: null },
  { credits: 500, price: 50, before: 60 },
  { credits: 1200, price: 108, before: 144 },
  { credits: 5000, price: 398, before: null },
].map(({ credits, price, before }, index) => ({
  id: 101 + index,
  code: `CREDIT_${credits}`,
  type: 'credit_pack',
  name: creditsText.with(credits),
  price,
  price_original: before,
  apple_product_id: credits === 5000 ? '' : `CREDIT_${credits}`,
  google_play_product_id: `CREDIT_${credits}`,
  credit_planning: { initial_grant: credits, initial_validity_days: 365 },
}))

/**
 * One granted period. A user can have several that overlap, as an extension is added as a period
 * of its own.
 */
interface Membership {
  id: number
  userId: number
  /**
   * The id of an entry in products, never of a credit pack; membershipRecord would fail on an id
   * that isn't there.
   */
  productId: number
  startsAt: number
  endsAt: number
  autoRenew: boolean
  /** The wallet or store through which the plan was bought. */
  source: string
}

export const memberships = areaState((world): Membership[] => {
  // Both seeded memberships share these dates, counted from the start of the world: 20 days are
  // over and 71 remain.
  const running = {
    startsAt: world.startedAt - 20 * DAY,
    endsAt: world.startedAt + 71 * DAY,
    autoRenew: true,
    source: 'wechat',
  }
  // Looked up by code, which ends in _single because Legend is sold by the year.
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

/**
 * The form in which a membership is reported. Its tier_id is the product's id, not the tier's
 * level, so a month and a year of the same tier differ in it, and renewsAlready compares exactly
 * this id.
 */
export function membershipRecord(local: Local, membership: Membership) {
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

/** Grants a membership, which extends a running one of the same tier. Returns when it ends. */
export function grantMembership(
  local: Local,
  userId: number,
  productId: number,
  /** `days` replaces the product's own period, and the membership then doesn't renew. */
  { source = 'wechat', days = 0 } = {},
): number {
  const product = products.find(({ id }) => id === productId)!
  // Compares levels instead of product ids, so a year of Hunter also extends a running month of
  // Hunter. Periods of other tiers are left alone and run alongside the new one.
  const sameTier = memberships(local).filter(
    (known) =>
      known.userId === userId &&
      products.find(({ id }) => id === known.productId)?.tier_level === product.tier_level,
  )
  const startsAt = local.now()
  // Including startsAt covers users without a period of this tier and those whose last one is
  // over, for whom the new one counts from now. With 71 days left, a further month of 31 days ends
  // in 102 days.
  const runsUntil = Math.max(startsAt, ...sameTier.map(({ endsAt }) => endsAt))
  // A value of 0 for days stands for the product's own period.
  const period = days || (product.duration_unit === 'year' ? 365 : MONTH_DAYS)
  const endsAt = runsUntil + period * DAY
  // Only monthly products have has_continuous, so a yearly plan is never stored as renewing.
  const autoRenew = product.has_continuous && !days
  const id = newId(local.world)
  // The new period starts now even when it extends another, so both run side by side until the
  // earlier one ends.
  memberships(local).push({ id, userId, productId, startsAt, endsAt, autoRenew, source })
  // orders.ts lets the credits that come with the plan expire at this time.
  return endsAt
}

/**
 * A period ending at this very moment no longer counts, in line with the status in
 * membershipRecord, so all records returned here are active.
 */
const runningOf = (local: Local, userId: number) =>
  memberships(local)
    .filter((membership) => membership.userId === userId && membership.endsAt > local.now())
    .map((membership) => membershipRecord(local, membership))

/** The user's highest running membership. */
export const membershipOf = (local: Local, userId: number) =>
  runningOf(local, userId).toSorted((a, b) => b.tier_level - a.tier_level)[0]

/** Tells whether the user's plan already renews itself, and so can't be bought again. */
export const renewsAlready = (local: Local, userId: number, productId: number): boolean =>
  runningOf(local, userId).some(({ auto_renew, tier_id }) => auto_renew && tier_id === productId)

/** The level of the user's membership, 0 without one. */
export const tierLevelOf = (local: Local, userId: number): number =>
  membershipOf(local, userId)?.tier_level ?? 0
