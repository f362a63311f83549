/** Offers in named spots of the app, for new users without a membership. */
import { Hono, type Context } from 'hono'
import { answer, Refusal } from '../answers'
import { API, area } from '../area'
import { areaState } from '../areaState'
import { bodyOf, queryOf } from '../fields'
import { userOf, type Local } from '../local'
import type { User } from '../world/types'
import { serverTime } from '../world/views'
import { DAY } from '../world/world'
import { tierLevelOf } from '../world/membership'
import { texts } from '../texts'

/**
 * How long a countdown runs, in milliseconds. It is counted from the user's own first impression
 * and not from a shared date, so two users can see different ends for the same campaign.
 */
const LASTS = 2 * DAY
const picture = (name: string) => `https://media.qova.example/banners/${name}.svg`

/**
 * The order matters: without a matching code the first open campaign is shown, and advancing walks
 * through this order and wraps round. Optional keys also act as switches: countdown_mode gives a
 * campaign a clock, and modal admits it to the membership_widget scene. slotFor spreads the whole
 * entry into its result, so a key added here reaches the app too.
 */
const campaigns = [
  {
    campaign_code: 'first_year',
    campaign_name: 'First year',
    target_tier_code: 'hunter',
    countdown_mode: 'hard',
    reward: {
      evidence_quota: 3,
      label: texts('3 certificates', '3 次存证', '3 Nachweise', '3 شهادات'),
    },
    entry: {
      image_mobile: picture('ad-moon'),
      title: texts(
        'Your first year, for less',
        '首年更优惠',
        'Dein erstes Jahr, günstiger',
        'سنتك الأولى بسعر أقل',
      ),
      subtitle: texts(
        'With three certificates for your songs',
        '附赠三次作品存证',
        'Mit drei Nachweisen für deine Lieder',
        'مع ثلاث شهادات لأغانيك',
      ),
      cta_text: texts('See the offer', '查看优惠', 'Angebot ansehen', 'شاهد العرض'),
    },
    modal: {
      image_mobile: picture('ad-moon'),
      title: texts(
        'Your first year, for less',
        '首年更优惠',
        'Dein erstes Jahr, günstiger',
        'سنتك الأولى بسعر أقل',
      ),
      bullets: [
        texts(
          'Three certificates for your songs',
          '三次作品存证',
          'Drei Nachweise für deine Lieder',
          'ثلاث شهادات لأغانيك',
        ),
        texts(
          'Every download, in every quality',
          '所有音质，任意下载',
          'Jeder Download, in jeder Qualität',
          'كل التنزيلات وبكل جودة',
        ),
      ],
    },
    member_benefit_override: {
      match: 'MP3',
      text: texts(
        'Every download, in every quality',
        '所有音质，任意下载',
        'Jeder Download, in jeder Qualität',
        'كل التنزيلات وبكل جودة',
      ),
      comparison_text: texts('Every quality', '全部音质', 'Jede Qualität', 'كل جودة'),
      tiers: ['hunter'],
    },
  },
  {
    campaign_code: 'lantern_night',
    campaign_name: texts('Lantern night', '灯火之夜', 'Laternennacht', 'ليلة الفوانيس'),
    purpose: 'event',
    landing: { type: 'image', url: picture('ad-moon') },
    entry: {
      image_mobile: picture('ad-tent'),
      accent_color: '#e59a6a',
      title: texts('Lantern night', '灯火之夜', 'Laternennacht', 'ليلة الفوانيس'),
      cta_text: texts('Read more', '了解更多', 'Mehr lesen', 'اقرأ المزيد'),
    },
  },
  {
    campaign_code: 'open_stage',
    campaign_name: texts('Open stage', '开放舞台', 'Offene Bühne', 'مسرح مفتوح'),
    purpose: 'event',
    landing: { type: 'external', url: 'https://www.qova.example/h5/index.html' },
    entry: {
      image_mobile: picture('ad-road'),
      title: texts('Open stage', '开放舞台', 'Offene Bühne', 'مسرح مفتوح'),
      cta_text: texts('Read more', '了解更多', 'Mehr lesen', 'اقرأ المزيد'),
    },
  },
]

/** Start of each countdown, by user and campaign. */
const beginnings = areaState(() => new Map<string, number>())

/**
 * Joins a campaign with the user's countdown. A campaign without a clock stays 'new' with 0
 * seconds. One that began 47 hours ago has 3,600,000 ms left, so it is 'running' with 3600
 * seconds; at 48 hours it turns 'over' and choose stops offering it.
 */
function slotFor(local: Local, user: User, campaign: (typeof campaigns)[number]) {
  const hasClock = 'countdown_mode' in campaign
  // The touch route stores the start under the same key, so both must be built alike or a
  // countdown is not found again.
  const key = `${user.id}:${campaign.campaign_code}`
  const begun = hasClock ? beginnings(local).get(key) : undefined
  // Clamped to 0 because the status below tests left for truth: a negative rest would count as
  // 'running'.
  const left = begun === undefined ? 0 : Math.max(0, begun + LASTS - local.now())
  return {
    ...campaign,
    state_id: key,
    state: {
      status: begun === undefined ? 'new' : left ? 'running' : 'over',
      has_started: begun !== undefined,
      remaining_seconds: Math.floor(left / 1_000),
      expires_at: begun === undefined ? '' : serverTime(begun + LASTS),
    },
  }
}

/**
 * What the app asks for one scene: skip_codes leaves campaigns out, after_code names the one to
 * stay on, and advance moves on to the one after it.
 */
interface Selection {
  skip_codes?: string[]
  after_code?: string
  advance?: boolean
}

/**
 * Both GET routes end in send, which picks one campaign for each scene asked for and starts no
 * clock. A countdown begins in the touch route alone, and later reads derive status and remaining
 * time from that stored start.
 */
export default area(`${API}/commercial-campaigns`, (local) => {
  const routes = new Hono()

  // Meant are users created strictly after the world started whose tier level is 0. For others the
  // routes answer with empty slots or a null slot and raise no refusal here.
  const audience = (context: Context): User | undefined => {
    const user = userOf(local, context)
    const isMeant = user && user.createdAt > local.world.startedAt && !tierLevelOf(local, user.id)
    return isMeant ? user : undefined
  }

  function choose(user: User, scene: string, selection: Selection = {}) {
    const { skip_codes = [], after_code, advance } = selection
    const open = campaigns
      .filter((campaign) => scene !== 'membership_widget' || 'modal' in campaign)
      .map((campaign) => slotFor(local, user, campaign))
      .filter(({ state, campaign_code }) => {
        return state.status !== 'over' && !skip_codes.includes(campaign_code)
      })
    // This is -1 when no after_code was sent, or when that campaign is over, skipped or not meant
    // for the scene.
    const place = open.findIndex(({ campaign_code }) => campaign_code === after_code)
    // The -1 suits both branches: advancing gives (-1 + 1) = 0, and staying is clamped to 0, so
    // both start at the first campaign. With three open and place 2, advancing gives 3 % 3 = 0.
    // With none open, the lookup finds nothing in either branch and the scene gets null.
    return open[advance ? (place + 1) % open.length : Math.max(0, place)] ?? null
  }

  const send = (context: Context, selections: Record<string, Selection>) => {
    const user = audience(context)
    // Splitting an empty text gives one empty name, which the filter drops, so no slot appears
    // under an empty key.
    const scenes = queryOf(context).text('scenes').split(',').filter(Boolean)
    const slots = user
      ? Object.fromEntries(scenes.map((scene) => [scene, choose(user, scene, selections[scene])]))
      : {}
    return answer(context, { slots, popup_queue: { commercial_priority: 40 } })
  }

  routes.get('/entries', (context) => {
    let selections = {}
    try {
      // The text "null" is valid JSON, and without the fallback looking up a scene in it would
      // throw. Text that can't be parsed, an empty one included, becomes INVALID_REQUEST.
      selections = JSON.parse(queryOf(context).text('selection')) ?? {}
    } catch {
      throw new Refusal('INVALID_REQUEST')
    }
    return send(context, selections)
  })
  routes.get('/slots', (context) => send(context, {}))

  routes.post('/:code/touch', async (context) => {
    const type = (await bodyOf(context)).text('event_type')
    const user = audience(context)
    const campaign = campaigns.find((one) => one.campaign_code === context.req.param('code'))
    if (!user || !campaign) return answer(context, { event_type: type, slot: null })
    const key = `${user.id}:${campaign.campaign_code}`
    // The has check keeps the first start, so seeing the offer again doesn't prolong it. Campaigns
    // without a clock get an entry too, which slotFor doesn't read.
    if (type === 'impression' && !beginnings(local).has(key)) {
      beginnings(local).set(key, local.now())
    }
    // Built after the start is stored, so that the first impression of a campaign with a clock is
    // already answered with 'running'.
    const slot = slotFor(local, user, campaign)
    // For other event types this is false, and spreading false adds no key.
    const more = type === 'popup_show' && { membership_slot: slot }
    return answer(context, { event_type: type, slot, ...more })
  })
  return routes
})
