/** Videos of a song: which range they may show, and the leave to make one on the phone. */
import { Hono } from 'hono'
import { answer, Refusal } from '../answers'
import { API, area } from '../area'
import { bodyOf } from '../fields'
import { userOf } from '../local'
import type { Song } from '../world/types'
import { tierLevelOf } from './membership'
import { songOf } from './songs'

const LONGEST_CLIP_MS = 40_000

function clipOf(song: Song) {
  const songMs = song.arrangement.duration * 1000
  const chorus = song.arrangement.sections.find(({ kind }) => kind === 'chorus')
  const start = Math.round((chorus?.firstBar ?? 0) * song.arrangement.barSeconds * 1000)
  return { start, end: Math.min(songMs, start + 30_000), songMs }
}

export default area(API, (local) => {
  const routes = new Hono()

  routes.get('/songs/:id{\\d+}/videos/options', (context) => {
    const viewer = userOf(local, context)
    const song = songOf(local, context, viewer)
    const { start, end, songMs } = clipOf(song)
    const hasTimedLyrics = song.arrangement.lines.length > 0
    return answer(context, {
      feature_enabled: true,
      song_duration_ms: songMs,
      is_owner: viewer?.id === song.userId,
      climax_ms: start,
      clip: {
        allowed: true,
        min_duration_ms: 10_000,
        max_duration_ms: LONGEST_CLIP_MS,
        default_duration_ms: 30_000,
        default_start_ms: start,
        default_end_ms: end,
      },
      full: {
        allowed: viewer ? tierLevelOf(local, viewer.id) > 0 : false,
        current_tier_level: viewer ? tierLevelOf(local, viewer.id) : 0,
        required_tier_level: 1,
      },
      lyrics_editor: {
        enabled: true,
        available: viewer?.id === song.userId,
        has_timed_lyrics: hasTimedLyrics,
        lyrics_revision: song.timeline.current,
      },
    })
  })
  routes.post('/songs/:id{\\d+}/videos/local-authorization', async (context) => {
    const song = songOf(local, context, userOf(local, context))
    const fields = await bodyOf(context)
    const { start, end, songMs } = clipOf(song)
    const isFull = fields.text('duration_mode') === 'full'
    return answer(context, {
      include_lyrics: true,
      lyrics_revision: song.timeline.current,
      has_timed_lyrics: song.arrangement.lines.length > 0,
      effective_start_ms: isFull ? 0 : fields.number('clip_start_ms', start),
      effective_end_ms: isFull ? songMs : fields.number('clip_end_ms', end),
    })
  })
  routes.get('/songs/:id{\\d+}/videos/latest', (context) => answer(context))
  routes.post('/songs/:id{\\d+}/videos', () => {
    throw new Refusal('NOT_AVAILABLE', { http: 501 })
  })
  return routes
})
