/** Lists of songs: everybody's, one's own, liked, followed, by tag, and the charts. */
import { Hono, type Context } from 'hono'
import { answer } from '../answers'
import { bodyOf, mapPage, pageOf, queryOf, type Fields } from '../fields'
import { requireUser, userOf, type Local } from '../local'
import { randomFrom } from '../random'
import { chart, rankingOf, rankingRecord } from '../world/ranking'
import type { Song, User } from '../world/types'
import { canOpen, likesOf, matches, pinnedSongs, songRecord } from '../world/views'

const discoveryTags = ['folk', 'lofi', 'bossa', 'indie', 'ballad', 'city', 'house', 'instrumental']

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

export function songListRoutes(local: Local): Hono {
  const routes = new Hono()
  const songs = () => [...local.world.songs.values()]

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
    const wanted = songs().filter(
      (song) =>
        canOpen(song, viewer) &&
        (owner ? song.userId === owner : song.isPublic) &&
        (!query.flag('public_only') || song.isPublic) &&
        (visibility !== 'public' || song.isPublic) &&
        (visibility !== 'private' || !song.isPublic) &&
        !viewer?.blocked.has(song.userId) &&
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
    const owner = query.number('user_id') || requireUser(local, context).id
    const liked = songs().filter((song) => song.likedBy.has(owner) && canOpen(song, viewer))
    return send(context, sorted(liked, ''), query, viewer)
  })

  routes.get('/songs/following', (context) => {
    const viewer = requireUser(local, context)
    const followed = songs().filter(
      (song) => viewer.following.has(song.userId) && song.isPublic && canOpen(song, viewer),
    )
    return send(context, sorted(followed, ''), queryOf(context), viewer)
  })

  routes.get('/discovery/categories', (context) =>
    answer(
      context,
      discoveryTags.map((tag) => ({
        tag,
        name: tag,
        count: songs().filter((song) => song.isPublic && hasTag(song, tag)).length,
      })),
    ),
  )

  for (const path of ['/discovery/category', '/search/tag']) {
    routes.get(path, (context) => {
      const query = queryOf(context)
      const tag = query.text('tag')
      const found = songs().filter(
        (song) => song.isPublic && !song.deletedAt && (!tag || hasTag(song, tag)),
      )
      return send(context, sorted(found, query.text('sort')), query, userOf(local, context))
    })
  }

  routes.post('/songs/batch-info', async (context) => {
    const fields = await bodyOf(context)
    const viewer = userOf(local, context)
    const week = fields.number('ranking_week_offset')
    const records = fields.ids('song_ids').flatMap((id): Record<string, unknown>[] => {
      const song = local.world.songs.get(id)
      if (canOpen(song, viewer)) {
        const ranking = rankingOf(local.world, song, week)
        return [{ ...songRecord(local.world, song, viewer), ranking_data: ranking }]
      }
      return fields.flag('include_unavailable_placeholders')
        ? [{ id, is_unavailable: true, unavailable_reason: song ? 'private' : 'deleted' }]
        : []
    })
    return answer(context, records)
  })

  routes.get('/songs/ranking/week', (context) => {
    const query = queryOf(context)
    const viewer = userOf(local, context)
    const places = chart(local.world, query.number('week_offset'))
    const offset = query.number('offset')
    return answer(context, {
      list: places.slice(offset, offset + query.number('limit', 20)).map((place) =>
        Object.assign(songRecord(local.world, place.song, viewer), {
          rank: place.rank,
          wave_value: place.heat,
          ranking_data: rankingRecord(place),
        }),
      ),
      total: places.length,
      week_offset: query.number('week_offset'),
    })
  })

  routes.get('/songs/ranking/config', (context) =>
    answer(context, {
      enabled: true,
      chart_size: 100,
      rules: [
        'Likes, full plays and shares of one week count.',
        'The chart starts anew on Monday.',
      ],
    }),
  )

  routes.post('/songs/batch-ranking', async (context) => {
    const fields = await bodyOf(context)
    const week = fields.number('week_offset')
    return answer(
      context,
      Object.fromEntries(
        fields.ids('song_ids').flatMap((id) => {
          const song = local.world.songs.get(id)
          return song ? [[id, rankingOf(local.world, song, week)]] : []
        }),
      ),
    )
  })
  return routes
}
