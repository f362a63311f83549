/** A song's lyrics: as LRC and SRT, and as the timeline that its owner edits. */
import { Hono, type Context } from 'hono'
import { answer, Refusal } from '../answers'
import { API, area } from '../area'
import { areaState } from '../areaState'
import { bodyOf, queryOf } from '../fields'
import { type Local, userOf } from '../local'
import { lrcOf, readDocument, revisionOf, srtOf } from '../world/timeline'
import type { LyricsDocument, Song, User } from '../world/types'
import { audioUrl } from '../world/views'
import { ownSongOf, songOf } from './songs'

/**
 * Reads and edits the revisions in a song's timeline, which count from 1. An edit does not
 * overwrite: it appends a revision and makes it current. For a public song it also starts a
 * review, during which listeners get the revision from before the edit, while the owner sees the
 * new one. A review ends by the clock alone, as heldBack compares its end with the present time on
 * each read.
 */
const REVIEW_TIME = 10_000

/** Running reviews by song: when each ends, and the revision shown until then. */
const reviews = areaState(() => new Map<number, { until: number; shown: number }>())

/** The revision that listeners get while a newer one is under review. */
function heldBack(local: Local, song: Song): number | undefined {
  // Finished reviews stay in the map and are ignored by the time check until the song's next
  // review replaces them.
  const review = reviews(local).get(song.id)
  return review && local.now() < review.until ? review.shown : undefined
}

/**
 * Revision 0 stands for the current one, and the record then reports the current number instead of
 * 0.
 */
function lyricsRecord(song: Song, revision: number) {
  const document = revisionOf(song.timeline, revision)
  return {
    song_id: song.id,
    lrc_lyrics: lrcOf(document),
    srt_content: srtOf(document),
    has_srt: document.timeline_state === 'timed',
    has_lyrics: document.lines.length > 0,
    revision: revision || song.timeline.current,
    lyrics_revision: revision || song.timeline.current,
  }
}

function timelineRecord(local: Local, song: Song, viewer?: User) {
  const { current } = song.timeline
  // A visitor without a sign-in has no id to compare, so they are never the owner.
  const isOwner = viewer?.id === song.userId
  const shown = heldBack(local, song)
  return {
    song_id: song.id,
    current_revision: current,
    auto_revision: 1,
    public_revision: shown ?? current,
    review_status: shown ? 'pending' : 'none',
    can_restore_auto: revisionOf(song.timeline).alignment_mode !== 'auto',
    is_owner: isOwner,
    document: revisionOf(song.timeline, isOwner ? 0 : shown),
    song: {
      id: song.id,
      title: song.title,
      cover_url: song.coverUrl,
      cover_url_small: song.coverUrl,
      audio_url: audioUrl(song),
      duration_seconds: song.arrangement.duration,
    },
  }
}

export default area(API, (local) => {
  const routes = new Hono()

  for (const path of ['/songs/:id{\\d+}/lrc', '/songs/:id{\\d+}/lrc/plain']) {
    routes.get(path, (context) => {
      const viewer = userOf(local, context)
      const song = songOf(local, context, viewer)
      const query = queryOf(context)
      // With scope=public the owner sees the song as a listener would.
      const isListener = viewer?.id !== song.userId || query.text('scope') === 'public'
      // During a review the held-back revision wins over the one asked for in the query.
      const shown = isListener ? heldBack(local, song) : undefined
      return answer(context, lyricsRecord(song, shown ?? query.number('revision')))
    })
  }

  routes.get('/songs/:id{\\d+}/lyrics-timeline', (context) => {
    const viewer = userOf(local, context)
    return answer(context, timelineRecord(local, songOf(local, context, viewer), viewer))
  })

  /** The owner may edit on two phones at once, so only changes to the current revision are accepted. */
  const change = async (
    context: Context,
    next: (song: Song, sent: unknown) => LyricsDocument | undefined,
  ) => {
    const { song, user } = ownSongOf(local, context)
    const fields = await bodyOf(context)
    const { timeline } = song
    // If both phones loaded revision 4 and one has saved revision 5, the other still sends 4 and
    // gets a 409 with the current number. No await may come between this check and the push below,
    // or two edits could both pass.
    if (fields.number('base_revision') !== timeline.current) {
      const data = { current_revision: timeline.current }
      throw new Refusal('LYRICS_REVISION_CONFLICT', { http: 409, data })
    }
    const document = next(song, fields.raw('document'))
    if (!document) throw new Refusal('INVALID_REQUEST', { http: 400 })
    if (song.isPublic && local.pace > 0) {
      // Must run before the new revision becomes current. A second edit during a review keeps the
      // older choice: with 4 shown and 5 under review, saving 6 still leaves listeners at 4, and
      // the waiting time starts again.
      const shown = heldBack(local, song) ?? timeline.current
      reviews(local).set(song.id, { until: local.now() + REVIEW_TIME * local.pace, shown })
    }
    timeline.revisions.push(document)
    // Revision numbers are positions counted from 1, so after the push the length is the new
    // revision's number.
    timeline.current = timeline.revisions.length
    // Keeps the song's plain text in step with the timeline.
    song.lyrics = document.lines.map((line) => line.text).join('\n')
    return answer(context, timelineRecord(local, song, user))
  }
  routes.put('/songs/:id{\\d+}/lyrics-timeline', (context) =>
    change(context, (_, sent) => readDocument(sent)),
  )
  // Restoring does not rewind: a copy of the first revision is appended as the newest. Cloning
  // keeps the two from sharing one object.
  routes.post('/songs/:id{\\d+}/lyrics-timeline/restore-auto', (context) =>
    change(context, (song) => structuredClone(song.timeline.revisions[0])),
  )
  return routes
})
