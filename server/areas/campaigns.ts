/** Offers in named spots of the app, for whoever has joined lately and is no member yet. */
import { Hono, type Context } from 'hono'
import { answer, Refusal } from '../answers'
import { API, area } from '../area'
import { areaState } from '../areaState'
import { bodyOf, queryOf } from '../fields'
import { userOf, type Local } from '../local'
import type { User } from '../world/types'
import { serverTime } from '../world/views'
import { DAY } from '../world/world'
import { tierLevelOf } from './membership'

const LASTS = 2 * DAY
const picture = (name: string) => `https://media.qova.example/banners/${name}.svg`

const campaigns = [
  {
    campaign_code: 'first_year',
    campaign_name: 'First year',
    target_tier_code: 'hunter',
    countdown_mode: 'hard',
    reward: { evidence_quota: 3, label: '3 certificates' },
    entry: {
      image_mobile: picture('ad-moon'),
      title: 'Your first year, for less',
      subtitle: 'With three certificates for your songs',
      cta_text: 'See the offer',
    },
    modal: {
      image_mobile: picture('ad-moon'),
      title: 'Your first year, for less',
      bullets: ['Three certificates for your songs', 'Every download, in every quality'],
    },
    member_benefit_override: {
      match: 'MP3',
      text: 'Every download, in every quality',
      comparison_text: 'Every quality',
      tiers: ['hunter'],
    },
  },
  {
    campaign_code: 'lantern_night',
    campaign_name: 'Lantern night',
    purpose: 'event',
    landing: { type: 'image', url: picture('ad-moon') },
    entry: { image_mobile: picture('ad-tent'), accent_color: '#e59a6a' },
  },
  {
    campaign_code: 'open_stage',
    campaign_name: 'Open stage',
    purpose: 'event',
    landing: { type: 'external', url: 'https://www.qova.example/h5/index.html' },
    entry: { image_mobile: picture('ad-road'), title: 'Open stage', cta_text: 'Read more' },
  },
]

/** By user and campaign: when its countdown began. */
const beginnings = areaState(() => new Map<string, number>())

function slotFor(local: Local, user: User, campaign: (typeof campaigns)[number]) {
  const hasClock = 'countdown_mode' in campaign
  const key = `${user.id}:${campaign.campaign_code}`
  const begun = hasClock ? beginnings(local).get(key) : undefined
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

interface Selection {
  skip_codes?: string[]
  after_code?: string
  advance?: boolean
}

export default area(`${API}/commercial-campaigns`, (local) => {
  const routes = new Hono()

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
    const place = open.findIndex(({ campaign_code }) => campaign_code === after_code)
    return open[advance ? (place + 1) % open.length : Math.max(0, place)] ?? null
  }

  const send = (context: Context, selections: Record<string, Selection>) => {
    const user = audience(context)
    const scenes = queryOf(context).text('scenes').split(',').filter(Boolean)
    const slots = user
      ? Object.fromEntries(scenes.map((scene) => [scene, choose(user, scene, selections[scene])]))
      : {}
    return answer(context, { slots, popup_queue: { commercial_priority: 40 } })
  }

  routes.get('/entries', (context) => {
    let selections = {}
    try {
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
    if (type === 'impression' && !beginnings(local).has(key)) {
      beginnings(local).set(key, local.now())
    }
    const slot = slotFor(local, user, campaign)
    const more = type === 'popup_show' && { membership_slot: slot }
    return answer(context, { event_type: type, slot, ...more })
  })
  return routes
})
