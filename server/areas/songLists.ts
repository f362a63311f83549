/** Lists of songs: everybody's, one's own, liked, followed, by tag, and the charts. */
import { Hono, type Context } from 'hono'
import { answer } from '../answers'
import { API, area } from '../area'
import { bodyOf, mapPage, pageOf, queryOf, type Fields } from '../fields'
import { requireUser, userOf } from '../local'
import { ownerOf } from '../privacy'
import { randomFrom } from '../random'
import { chart, rankingOf } from '../world/ranking'
import type { Song, User } from '../world/types'
import { canOpen, likesOf, matches, pinnedSongs, songRecord } from '../world/views'

const discoveryTags = [
  ['folk', 'Folk'],
  ['lofi', 'Lo-fi'],
  ['bossa', 'Bossa nova'],
  ['indie', 'Indie'],
  ['ballad', 'Ballads'],
  ['city', 'City pop'],
  ['house', 'House'],
  ['instrumental', 'No words'],
] as const

const chartRules = `### How a song gets on the chart

1. Likes, full plays, comments and shares of one week count.
2. The chart starts anew every Monday at midnight (UTC+8).
3. Only public songs take part.`

function shuffled(songs: Song[], seed: string): Song[] {
  const weights = new Map(songs.map((song) => [song, randomFrom(`${seed} ${song.id}`)()]))
  return songs.toSorted((a, b) => weights.get(a)! - weights.get(b)!)
}

function sorted(songs: Song[], sort: string): Song[] {
  const newest = songs.toSorted((a, b) => b.createdAt - a.createdAt)
  if (sort === 'oldest') return newest.toReversed()
  if (['hot', 'hottest', 'popular', 'likes'].includes(sort)) {
    return newest.toSorted((a, b) => likesOf(b) - likesOf(a))
  }
  return sort === 'plays' ? newest.toSorted((a, b) => b.plays - a.plays) : newest
}

function hasTag(song: Song, tag: string): boolean {
  const wanted = tag.replace(/^#/, '').toLowerCase()
  return song.style === wanted || song.tags.some((own) => own.toLowerCase() === wanted)
}

export default area(API, (local) => {
  const routes = new Hono()
  /** What a viewer may find in lists. */
  const songsFor = (viewer?: User) =>
    [...local.world.songs.values()].filter(
      (song) => canOpen(song, viewer) && !viewer?.blocked.has(song.userId),
    )

  const send = (context: Context, list: Song[], query: Fields, viewer?: User) =>
    answer(
      context,
      mapPage(pageOf(list, query), (song) => songRecord(local.world, song, viewer)),
    )

  routes.get('/songs', (context) => {
    const query = queryOf(context)
    const viewer = userOf(local, context)
    const owner = query.number('user_id')
    const visibility = query.text('visibility')
    const wanted = songsFor(viewer).filter(
      (song) =>
        (owner ? song.userId === owner : song.isPublic) &&
        (!query.flag('public_only') || song.isPublic) &&
        (visibility !== 'public' || song.isPublic) &&
        (visibility !== 'private' || !song.isPublic) &&
        matches(query, song.title, ...song.tags, song.styleText),
    )
    const recommended = query.text('source') === 'recommend' || query.flag('shuffle')
    let list = recommended
      ? shuffled(wanted, query.text('refresh_seed', 'today'))
      : sorted(wanted, query.text('sort'))
    if (query.text('pin_scope') === 'profile') {
      const pinned = pinnedSongs(local.world, owner).filter((song) => list.includes(song))
      list = [...pinned, ...list.filter((song) => !pinned.includes(song))]
    }
    return send(context, list, query, viewer)
  })

  routes.get('/songs/liked', (context) => {
    const query = queryOf(context)
    const viewer = userOf(local, context)
    const owner = ownerOf(local, context, 'likes_visible')
    const liked = songsFor(viewer).filter((song) => song.likedBy.has(owner.id))
    return send(context, sorted(liked, ''), query, viewer)
  })

  routes.get('/songs/following', (context) => {
    const viewer = requireUser(local, context)
    const followed = songsFor(viewer).filter((song) => viewer.following.has(song.userId))
    return send(context, sorted(followed, ''), queryOf(context), viewer)
  })

  routes.get('/discovery/categories', (context) =>
    answer(
      context,
      discoveryTags.map(([tag, label]) => ({ id: `tag_${tag}`, tag, label })),
    ),
  )

  for (const path of ['/discovery/category', '/search/tag']) {
    routes.get(path, (context) => {
      const query = queryOf(context)
      const viewer = userOf(local, context)
      const tag = query.text('tag')
      const found = songsFor(viewer).filter((song) => song.isPublic && (!tag || hasTag(song, tag)))
      return send(context, sorted(found, query.text('sort')), query, viewer)
    })
  }

  routes.post('/songs/batch-info', async (context) => {
    const fields = await bodyOf(context)
    const viewer = userOf(local, context)
    const week = fields.number('ranking_week_offset')
    const records = fields.ids('song_ids').flatMap((id): Record<string, unknown>[] => {
      const song = local.world.songs.get(id)
      const unavailable_reason = song && !song.deletedAt ? 'private' : 'deleted'
      if (canOpen(song, viewer)) {
        const ranking = rankingOf(local.world, song, week)
        return [{ ...songRecord(local.world, song, viewer), ranking_data: ranking }]
      }
      return fields.flag('include_unavailable_placeholders')
        ? [{ id, is_unavailable: true, unavailable_reason }]
        : []
    })
    return answer(context, records)
  })

  routes.get('/songs/ranking/week', (context) => {
    const query = queryOf(context)
    const week = query.number('week_offset')
    const places = chart(local.world, week)
    const before = new Map(chart(local.world, week + 1).map(({ song, rank }) => [song, rank]))
    const offset = query.number('offset')
    return answer(context, {
      ranking: places.slice(offset, offset + query.number('limit', 100)).map((place) => {
        const lastRank = before.get(place.song) ?? null
        const rise = lastRank === null ? 0 : lastRank - place.rank
        return {
          song_id: place.song.id,
          wave_value: place.heat,
          rank: place.rank,
          trend: rise > 0 ? 'up' : rise < 0 ? 'down' : 'same',
          trend_value: Math.abs(rise),
          last_week_rank: lastRank,
        }
      }),
      total: places.length,
      week_offset: week,
    })
  })

  routes.get('/songs/ranking/config', (context) =>
    answer(context, { rules: { content: chartRules, updated_at: '2026-01-05 00:00:00' } }),
  )

  routes.post('/songs/batch-ranking', async (context) => {
    const fields = await bodyOf(context)
    const week = fields.number('week_offset')
    const lowest = chart(local.world, week).at(-1)?.heat ?? 0
    const entries = fields.ids('song_ids').flatMap((id) => {
      const song = local.world.songs.get(id)
      const ranking = song && rankingOf(local.world, song, week)
      return ranking ? [[id, { ...ranking, distance_to_rank: 0, rank_100_wave_value: lowest }]] : []
    })
    return answer(context, Object.fromEntries(entries))
  })
  return routes
})
