/** What is made from a finished song: its voice and its band apart, and the range of a video card. */
import { Hono } from 'hono'
import { answer, Refusal } from '../answers'
import { API, area } from '../area'
import { areaState } from '../areaState'
import { bodyOf } from '../fields'
import { userOf } from '../local'
import type { Song } from '../world/types'
import { spendCredits } from '../world/credits'
import { tierLevelOf } from './membership'
import { ownSongOf, songOf } from './songs'

/**
 * Serves two things for a finished song: stem jobs that offer its voice and band as separate
 * files, and the time range of a video clip. A stem job is stored only as a start time under the
 * song's id, and its status is worked out from the clock whenever it is read, so no timer runs. A
 * new job is recorded only after the owner, mode and tier checks and the charge. The video routes
 * share one clip calculation, so the defaults in the options are the ones that the authorization
 * falls back on.
 */
const STEM_CREDITS = 50
const STEM_MS = 4000
const LONGEST_CLIP_MS = 40_000

/**
 * Maps a song's id to the time in ms when its stem job began. Nothing here removes an entry, so a
 * finished job stays finished and isn't charged again.
 */
const stemJobs = areaState(() => new Map<number, number>())

/**
 * The clip begins at the first chorus, or at 0 without one, and lasts 30 s unless the song ends
 * sooner. With firstBar 16 and bars of 2 s it starts at 32,000 ms; in a song of 50 s it ends at
 * 50,000 rather than 62,000.
 */
function clipOf(song: Song) {
  const songMs = song.arrangement.duration * 1000
  const chorus = song.arrangement.sections.find(({ kind }) => kind === 'chorus')
  const start = Math.round((chorus?.firstBar ?? 0) * song.arrangement.barSeconds * 1000)
  return { start, end: Math.min(songMs, start + 30_000), songMs }
}

export default area(API, (local) => {
  const routes = new Hono()

  const stemRecord = (song: Song) => {
    const startedAt = stemJobs(local).get(song.id)
    if (startedAt === undefined) return {}
    if (local.now() - startedAt < STEM_MS) return { two_status: 1 }
    const address = `https://media.qova.example/songs/${song.id}`
    return {
      two_status: 2,
      vocal_url: `${address}.voice.wav`,
      instrumental_url: `${address}.band.wav`,
    }
  }
  routes.get('/songs/:id{\\d+}/stem', (context) =>
    answer(context, stemRecord(ownSongOf(local, context).song)),
  )
  routes.post('/songs/:id{\\d+}/stem', async (context) => {
    const { song, user } = ownSongOf(local, context)
    if ((await bodyOf(context)).text('stem_mode') !== 'two') {
      throw new Refusal('NOT_AVAILABLE', { http: 501 })
    }
    if (tierLevelOf(local, user.id) < 1) throw new Refusal('NEED_VIP', { http: 403 })
    // Nothing is awaited between this check and the new entry, so two posts at the same time can't
    // both be charged.
    if (!stemJobs(local).has(song.id)) {
      const at = local.now()
      spendCredits(user, { amount: STEM_CREDITS, action: 'stem', text: 'Stems', at })
      // Set after the charge, so that no job exists if spendCredits throws.
      stemJobs(local).set(song.id, local.now())
    }
    return answer(context, stemRecord(song))
  })

  // Never made so far, which is what an empty record says.
  for (const kind of ['transcription', 'midi']) {
    routes.get(`/songs/:id{\\d+}/${kind}`, (context) => {
      // Called only for its refusals: without it, a song of somebody else would get an empty
      // record too.
      ownSongOf(local, context)
      return answer(context, {})
    })
    routes.post(`/songs/:id{\\d+}/${kind}`, () => {
      throw new Refusal('NOT_AVAILABLE', { http: 501 })
    })
  }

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
    // A full video runs from 0 to the song's end and ignores the clip fields.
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
