/** Badges and their celebrations. */
import { Hono, type Context } from 'hono'
import { answer, Refusal } from '../answers'
import { API, area } from '../area'
import { requireUser, userOf, type Local } from '../local'
import type { MedalMotif } from '../media/medals'
import { chart } from '../world/ranking'
import type { User } from '../world/types'
import { serverTime, smallUser, songsOf } from '../world/views'
import { DAY } from '../world/world'

interface Series {
  code: string
  name: string
  category: string
  description: string
  motif: MedalMotif
  unit: string
  thresholds: number[]
  reached(local: Local, user: User): number
}

const allSeries: Series[] = [
  {
    code: 'first_songs',
    name: 'Songwriter',
    category: 'creation',
    description: 'For every song that got an ending',
    motif: 'songs',
    unit: 'songs',
    thresholds: [1, 5, 50],
    reached: ({ world }, user) => songsOf(world, user).length,
  },
  {
    code: 'plays',
    name: 'Heard',
    category: 'plays',
    description: 'For songs that others keep coming back to',
    motif: 'plays',
    unit: 'plays',
    thresholds: [100, 10_000, 1_000_000],
    reached: ({ world }, user) => songsOf(world, user).reduce((sum, { plays }) => sum + plays, 0),
  },
  {
    code: 'days',
    name: 'Regular',
    category: 'active',
    description: 'For staying',
    motif: 'days',
    unit: 'days',
    thresholds: [30, 100, 365],
    reached: (local, user) => Math.floor((local.now() - user.createdAt) / DAY),
  },
]

function seriesRecord(local: Local, series: Series, user: User) {
  const { code, name, category, description, motif, unit, thresholds } = series
  const value = series.reached(local, user)
  return {
    code,
    name,
    category,
    description,
    acquisition_type: 'milestone',
    interactive_3d_enabled: false,
    metric_code: unit,
    metric_value: value,
    levels: thresholds.map((threshold, index) => ({
      code: `${code}_${index + 1}`,
      level_no: index + 1,
      title: `${name} ${index + 1}`,
      description: `${threshold} ${unit}`,
      icon_url: `https://media.qova.example/icon/badges/${motif}/${index + 1}.svg`,
      owned: value >= threshold,
      claimable: false,
      threshold,
    })),
  }
}

/** Last week's best place among the user's songs. */
function honorOf(local: Local, user: User) {
  const place = chart(local.world, 1).find(({ song }) => song.userId === user.id)
  if (!place) return undefined
  const code = place.rank === 1 ? 'wave_champion' : place.rank <= 10 ? 'wave_top10' : 'wave_top100'
  return {
    kind: 'wave_rank',
    code,
    status: 'active',
    title: `No. ${place.rank} on the chart`,
    icon_url: '',
    source_rank: place.rank,
    awarded_at: serverTime(local.now() - DAY),
    expires_at: serverTime(local.now() + 6 * DAY),
  }
}

function wallOf(local: Local, user: User, viewer?: User) {
  const isSelf = user === viewer
  const facts = { is_self: isSelf, user: smallUser(local.world, user), claimable_count: 0 }
  if (!isSelf && user.privacy.badge_wall_visible === false) return { ...facts, visible: false }
  const series = allSeries.map((one) => seriesRecord(local, one, user))
  const honor = honorOf(local, user)
  const worn = series
    .flatMap(({ code, levels }) => levels.map((level) => ({ ...level, series_code: code })))
    .findLast(({ owned, series_code }) => owned && series_code === 'plays')
  return {
    ...facts,
    visible: true,
    series,
    equipped_badge: worn ?? null,
    wave_badge: honor ? { code: honor.code, active: true, title: honor.title, icon_url: '' } : null,
    active_honors: honor ? [honor] : [],
    honor_history: [],
  }
}

export default area(API, (local) => {
  const routes = new Hono()

  const send = (context: Context, user: User) =>
    answer(context, wallOf(local, user, userOf(local, context)))

  routes.get('/badges', (context) => send(context, requireUser(local, context)))
  routes.get('/users/:id{\\d+}/badges', (context) => {
    const user = local.world.users.get(Number(context.req.param('id')))
    if (!user) throw new Refusal('NOT_FOUND', { status: 404 })
    return send(context, user)
  })
  routes.get('/badges/celebrations/pending', (context) => answer(context, { list: [] }))
  routes.post('/badges/celebrations/:id/ack', (context) => answer(context))
  return routes
})
