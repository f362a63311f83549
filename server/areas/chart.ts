/** The weekly chart, its rules, and where a song stands on it. */
import { Hono } from 'hono'
import { answer } from '../answers'
import { API, area } from '../area'
import { bodyOf, queryOf } from '../fields'
import { chart, standingOf } from '../world/ranking'

const chartRules = `## How the chart works

### What counts

Likes, full plays, comments and shares of **one week** make a song’s waves.

### When it starts anew

Every Monday at midnight (UTC+8). Only public songs take part.

## Rewards

### TOP 1

**1000 credits** and the first page of Discover for a week.

### TOP 2

**600 credits** and a year of being asked about it.

### TOP 3

**300 credits**.

### TOP 4-10

**100 credits** each.

## 违规与声明

1. **Bought waves** Plays and likes by machines are taken off, and so is the song.
2. **Other people’s songs** A song that isn’t its author’s own leaves the chart.
3. **Second thoughts** A song that is deleted or made private keeps its place, and loses its reward.

QOVA decides in cases of doubt, and says why.`

export default area(API, (local) => {
  const routes = new Hono()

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
    const entries = fields.ids('song_ids').flatMap((id) => {
      const song = local.world.songs.get(id)
      return song?.isPublic ? [[id, standingOf(local.world, song, week)]] : []
    })
    return answer(context, Object.fromEntries(entries))
  })
  return routes
})
