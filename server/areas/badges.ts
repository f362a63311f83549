/** Badges: each user's wall, claiming and wearing them, and celebrations that haven't been shown yet. */
import { Hono, type Context } from 'hono'
import { answer, Refusal } from '../answers'
import { API, area } from '../area'
import { bodyOf, queryOf } from '../fields'
import { requireUser, userOf, type Local } from '../local'
import { isSolidMotif } from '../media/medalPhotos'
import { presentationOf } from '../media/plaque'
import { type SeriesText, seriesTexts } from '../seed/badges'
import {
  type Badge,
  badgeOf,
  type Celebration,
  claimableBadges,
  claimBadge,
  collectionOf,
  isClaimable,
  metricOf,
} from '../world/badges'
import { honorsOf } from '../world/honors'
import type { User } from '../world/types'
import { serverTime, smallUser } from '../world/views'
import { texts } from '../texts'

const NOT_CLAIMABLE = [
  'BADGE_NOT_CLAIMABLE',
  texts(
    'This badge can’t be claimed yet',
    '该徽章暂时无法领取',
    'Dieses Abzeichen kannst du noch nicht holen',
    'لا يمكن استلام هذه الميدالية بعد',
  ),
] as const

/**
 * Levels count from 1 and the array from 0, so level 3 reads levels[2]. The icon's address uses
 * the level number itself.
 */
function badgeRecord({ code, series, level }: Badge) {
  const { title, description } = series.levels[level - 1]!
  const kind = isSolidMotif(series.motif) ? 'webp' : 'svg'
  return {
    code,
    series_code: series.code,
    level_no: level,
    title,
    description,
    icon_url: `https://media.qova.example/icon/badges/${series.motif}/${level}.${kind}`,
  }
}

/**
 * Owning a badge means having an entry in claimedAt. Series without thresholds report null.
 */
function levelRecord(local: Local, user: User, badge: Badge) {
  const { claimedAt, worn } = collectionOf(local, user)
  const at = claimedAt.get(badge.code)
  return {
    ...badgeRecord(badge),
    owned: at !== undefined,
    claimable: isClaimable(local, user, badge),
    equipped: worn === badge.code,
    threshold: badge.series.thresholds?.[badge.level - 1] ?? null,
    claimed_at: at ? serverTime(at) : null,
    presentation_config: presentationOf(badge.series.motif),
  }
}

/**
 * Badge codes are built from the series code and the level, so the first level of a series "x" is
 * "x_1". badgeOf has to know a badge for every level in the texts, or levelRecord would be handed
 * undefined.
 */
function seriesRecord(local: Local, user: User, series: SeriesText) {
  return {
    code: series.code,
    name: series.name,
    category: series.category,
    description: series.description,
    acquisition_type: series.acquisition,
    interactive_3d_enabled: series.isSolid ?? false,
    metric_code: series.metric ?? '',
    metric_value: metricOf(local, user, series),
    start_at: series.startsOn ?? null,
    levels: series.levels.map((_, index) =>
      levelRecord(local, user, badgeOf(`${series.code}_${index + 1}`)!),
    ),
  }
}

/** The badge that is shown beside the user's name. */
export function wornBadge(local: Local, user: User) {
  // A worn badge needs its time in claimedAt. The route for wearing one keeps this rule by
  // refusing codes that haven't been claimed.
  const { worn, claimedAt } = collectionOf(local, user)
  const badge = worn && badgeOf(worn)
  return badge
    ? { ...badgeRecord(badge), claimed_at: serverTime(claimedAt.get(badge.code)!) }
    : null
}

/**
 * Here id is the celebration's own id, the one that the ack route expects, and the badge's code
 * moves to badge_code.
 */
export const celebrationRecord = ({ id, badge, awardedAt }: Celebration) => {
  const { code, ...record } = badgeRecord(badge)
  return {
    ...record,
    id,
    badge_code: code,
    awarded_at: serverTime(awardedAt),
    interactive_3d_enabled: badge.series.isSolid ?? false,
    presentation: presentationOf(badge.series.motif),
    celebration: badge.series.celebration,
  }
}

/**
 * Builds the wall as the viewer may see it. Without a viewer, or with another user, isSelf is
 * false. The comparison is by object, so both have to come from the same world.
 */
function wallOf(local: Local, user: User, viewer?: User) {
  const isSelf = user === viewer
  const facts = { is_self: isSelf, user: smallUser(local.world, user) }
  // Only an explicit false hides the wall, so an unset value leaves it visible. Owners always see
  // their own. A hidden wall still names its user, but leaves out series and honors.
  if (!isSelf && user.privacy.badge_wall_visible === false) {
    return { ...facts, visible: false, claimable_count: 0 }
  }
  const honors = honorsOf(local, user)
  // Takes the first honor as the newest, which relies on the order of honorsOf. It is shown as the
  // wave badge even when it has expired, with active set to false.
  const [newest] = honors
  return {
    ...facts,
    visible: true,
    claimable_count: isSelf ? claimableBadges(local, user).length : 0,
    series: seriesTexts.map((series) => seriesRecord(local, user, series)),
    equipped_badge: wornBadge(local, user),
    wave_badge: newest
      ? {
          code: newest.code,
          active: newest.status === 'active',
          title: newest.title,
          description: newest.description,
          icon_url: '',
        }
      : null,
    active_honors: honors.filter(({ status }) => status === 'active'),
    honor_history: honors.filter(({ status }) => status === 'expired'),
  }
}

export default area(API, (local) => {
  const routes = new Hono()

  // The user is whose wall it is; the viewer is whoever sent the request. /badges passes the
  // signed-in user as both, while /users/:id/badges looks the owner up by id.
  const send = (context: Context, user: User) =>
    answer(context, wallOf(local, user, userOf(local, context)))

  routes.get('/badges', (context) => send(context, requireUser(local, context)))
  routes.get('/users/:id{\\d+}/badges', (context) => {
    const user = local.world.users.get(Number(context.req.param('id')))
    if (!user) throw new Refusal('NOT_FOUND', { status: 404 })
    return send(context, user)
  })

  routes.post('/badges/claim', (context) => {
    const user = requireUser(local, context)
    // The list is taken once before claiming, because claiming changes what is claimable, and the
    // answer still needs all of the badges.
    const badges = claimableBadges(local, user)
    for (const badge of badges) claimBadge(local, user, badge)
    // Only one badge is celebrated: the last one in the list from the same series as the first.
    // For a_1, a_2, b_1 that is a_2, provided that levels are listed in rising order. With an
    // empty list the callback doesn't run, so badges[0] isn't read.
    const highest = badges.findLast(({ series }) => series === badges[0]!.series)
    return answer(context, {
      claimed_count: badges.length,
      celebration_badge: highest ? badgeRecord(highest) : null,
      badges: badges.map(badgeRecord),
    })
  })
  routes.post('/badges/claim-one', async (context) => {
    const user = requireUser(local, context)
    const badge = badgeOf((await bodyOf(context)).text('badge_code'))
    // An unknown code and a badge that isn't claimable get the same refusal.
    if (!badge || !isClaimable(local, user, badge)) throw new Refusal(NOT_CLAIMABLE)
    claimBadge(local, user, badge)
    return answer(context, badgeRecord(badge))
  })
  routes.put('/badges/equipped', async (context) => {
    const user = requireUser(local, context)
    const collection = collectionOf(local, user)
    // An empty code becomes undefined, which skips the check below and takes the worn badge off.
    // The answer then holds null.
    const code = (await bodyOf(context)).text('badge_code') || undefined
    if (code && !collection.claimedAt.has(code)) throw new Refusal('NOT_ALLOWED')
    collection.worn = code
    return answer(context, { equipped_badge: wornBadge(local, user) })
  })

  routes.get('/badges/celebrations/pending', (context) => {
    // Reading doesn't remove anything: a celebration comes back on each request until it is
    // acknowledged. Without a limit, one is sent.
    const { celebrations } = collectionOf(local, requireUser(local, context))
    const limit = queryOf(context).number('limit', 1)
    return answer(context, { items: celebrations.slice(0, limit).map(celebrationRecord) })
  })
  routes.post('/badges/celebrations/:id{\\d+}/ack', (context) => {
    const { celebrations } = collectionOf(local, requireUser(local, context))
    // Searched in the user's own list only, so another user's id gives a 404, and so does
    // acknowledging the same one twice.
    const place = celebrations.findIndex(({ id }) => id === Number(context.req.param('id')))
    if (place < 0) throw new Refusal('NOT_FOUND', { status: 404 })
    celebrations.splice(place, 1)
    return answer(context)
  })
  return routes
})
