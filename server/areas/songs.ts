/** Single songs: reading, editing, pinning, deleting and restoring them, and their counters. */
import { Hono, type Context } from 'hono'
import { answer, Refusal } from '../answers'
import { API, area } from '../area'
import { checkCoverAddress, refuseCover } from '../coverAddress'
import { coverColorOf } from '../media/covers'
import { between, randomFrom } from '../random'
import { bodyOf, type Fields, mapPage, pageOf, queryOf } from '../fields'
import { requireUser, userOf, type Local } from '../local'
import { drawnCover } from '../world/coverJobs'
import { notify } from '../world/notifications'
import { standingOf } from '../world/ranking'
import { RECYCLE_DAYS } from '../world/recycleDays'
import { countAction } from '../world/tasks'
import type { Song, User } from '../world/types'
import {
  canOpen,
  likesOf,
  pinnedSongs,
  publicUser,
  serverTime,
  songRecord,
  suitsYoung,
} from '../world/views'
import { DAY } from '../world/world'
import { tierLevelOf } from '../world/membership'
import { texts } from '../texts'

/**
 * Reads and changes single songs, and provides the access checks that other areas build on. Each
 * check extends the one before: songOf asks whether the viewer may open the song, songForUser also
 * needs a signed-in user, and ownSongOf also needs the author. Deleting only stores a time, which
 * hides the song in the recycle bin until it is restored or its days run out. The handlers change
 * the song objects of the world directly, so checks that may refuse have to come before the first
 * change.
 */
const PINNED_AT_MOST = 2

const MEMBERS_RESTORE = [
  'NEED_VIP',
  texts(
    'Members can bring songs back',
    '开通会员后即可恢复作品',
    'Mitglieder können Lieder zurückholen',
    'يمكن للأعضاء استعادة الأغاني',
  ),
] as const
/**
 * The texts below name this number too, so both must change together.
 */
const TITLE_LENGTH = 30
const TITLE_INVALID = [
  'SONG_TITLE_INVALID',
  texts(
    'A title has 1 to 30 characters',
    '歌名长度应为 1 到 30 个字符',
    'Ein Titel hat 1 bis 30 Zeichen',
    'العنوان من 1 إلى 30 حرفًا',
  ),
] as const

/** Returns the cover that a request chooses: one that was drawn for this song, or an uploaded picture. */
function newCover(local: Local, song: Song, fields: Fields): { url: string; color?: string } {
  // A drawn cover takes precedence: if its id is sent, `cover_url` is ignored.
  if (fields.has('cover_generation_candidate_id')) {
    const drawn = drawnCover(local, fields.number('cover_generation_candidate_id'))
    // Refuses an unknown id as well as a cover drawn for another song.
    if (drawn?.songId !== song.id) return refuseCover()
    return { url: drawn.url, color: coverColorOf(drawn.design) }
  }
  const url = fields.text('cover_url', song.coverUrl)
  // Only an address that was sent is checked; the song's present cover passes as it is.
  if (fields.has('cover_url')) checkCoverAddress(url)
  return { url }
}

/** Checks all fields before it changes any. */
function updateTexts(local: Local, song: Song, fields: Fields): void {
  const title = fields.has('title') ? fields.text('title') : song.title
  // Spreading counts code points, so a character that takes two UTF-16 units counts once, where
  // `.length` would give 2.
  const length = [...title].length
  if (fields.has('title') && (length < 1 || length > TITLE_LENGTH)) throw new Refusal(TITLE_INVALID)
  const cover = newCover(local, song, fields)
  song.title = title
  // With the same address the colour stays too, so saving only a title doesn't touch it.
  if (cover.url === song.coverUrl) return
  song.coverUrl = cover.url
  // Without a colour from a drawn design, one is derived from the address and not from the picture
  // itself. Each channel becomes two hex digits: 100 is written as 64.
  const random = randomFrom(cover.url)
  const channel = () =>
    Math.floor(between(random, 40, 220))
      .toString(16)
      .padStart(2, '0')
  song.coverColor = cover.color ?? `#${channel()}${channel()}${channel()}`
}

export function songOf(local: Local, context: Context, viewer?: User): Song {
  // Reads the path parameter `id`, so a route that uses this helper, or one of the two below, must
  // have one of that name.
  const song = local.world.songs.get(Number(context.req.param('id')))
  // A missing song and one that the viewer may not open get the same answer, so the answer doesn't
  // tell that a hidden song exists.
  if (!canOpen(song, viewer)) throw new Refusal('NOT_FOUND', { status: 404 })
  return song
}

/** The song in the path, for signed-in users only. */
export function songForUser(local: Local, context: Context): { song: Song; user: User } {
  const user = requireUser(local, context)
  return { song: songOf(local, context, user), user }
}

/** The song in the path. Refuses if it isn't the signed-in user's own. */
export function ownSongOf(local: Local, context: Context): { song: Song; user: User } {
  const { song, user } = songForUser(local, context)
  // Only songs that the user can open get this far; any other has already ended in NOT_FOUND.
  if (song.userId !== user.id) throw new Refusal('NOT_ALLOWED', { http: 403 })
  return { song, user }
}

/**
 * Positions count from 1 in the order that pinnedSongs returns.
 */
const pinState = (local: Local, userId: number) =>
  pinnedSongs(local.world, userId).map((song, index) => ({
    song_id: song.id,
    title: song.title,
    cover_url: song.coverUrl,
    cover_url_small: song.coverUrl,
    pin_position: index + 1,
    pinned_at: serverTime(song.pinnedAt!),
  }))

function recycleBin(local: Local, user: User): Song[] {
  // Songs past their time aren't removed here, only left out. If RECYCLE_DAYS were 7, a song
  // deleted 8 days ago would no longer appear or be restorable.
  const oldest = local.now() - RECYCLE_DAYS * DAY
  return [...local.world.songs.values()]
    .filter((song) => song.userId === user.id && song.deletedAt && song.deletedAt > oldest)
    .toSorted((a, b) => b.deletedAt! - a.deletedAt!)
}

function recycleRoutes(local: Local): Hono {
  const routes = new Hono()

  routes.get('/songs/recycle-bin/summary', (context) => {
    const deleted = recycleBin(local, requireUser(local, context))
    // The bin is sorted with the latest deletion first, so its last song is the next to expire. An
    // empty bin gives an empty text as the date.
    const next = deleted.at(-1)?.deletedAt
    return answer(context, {
      count: deleted.length,
      nearest_expire_at: next ? serverTime(next + RECYCLE_DAYS * DAY) : '',
      retention_days: RECYCLE_DAYS,
    })
  })

  routes.get('/songs/recycle-bin', (context) => {
    const user = requireUser(local, context)
    const record = (song: Song) => {
      // The time until the song drops out of the bin, counted from its deletion.
      const left = song.deletedAt! + RECYCLE_DAYS * DAY - local.now()
      return { ...songRecord(local.world, song, user), remaining_seconds: Math.floor(left / 1000) }
    }
    return answer(context, mapPage(pageOf(recycleBin(local, user), queryOf(context)), record))
  })

  routes.post('/songs/:id{\\d+}/restore', (context) => {
    const user = requireUser(local, context)
    const id = Number(context.req.param('id'))
    // Searches the bin and not all songs, so a song that isn't deleted, has expired or belongs to
    // somebody else gives NOT_FOUND.
    const song = recycleBin(local, user).find((candidate) => candidate.id === id)
    if (!song) throw new Refusal('NOT_FOUND', { status: 404 })
    // Comes after the search, so a user who isn't a member learns about the membership only for a
    // song that could be restored.
    if (tierLevelOf(local, user.id) < 1) throw new Refusal(MEMBERS_RESTORE, { http: 403 })
    song.deletedAt = undefined
    return answer(context, songRecord(local.world, song, user))
  })

  routes.delete('/songs/:id{\\d+}', (context) => {
    const { song } = ownSongOf(local, context)
    song.deletedAt = local.now()
    // The pin goes with the deletion, so a restored song comes back unpinned.
    song.pinnedAt = undefined
    return answer(context, { id: song.id })
  })
  return routes
}

function counterRoutes(local: Local): Hono {
  const routes = new Hono()

  /** Counts each play id once, however often the app reports it. */
  const count = async (context: Context, field: 'plays' | 'fullPlays') => {
    const song = songOf(local, context, userOf(local, context))
    const playId = (await bodyOf(context)).text('play_id')
    // The field is part of the key, so one play id can count once as a play and once more as a
    // full play.
    const key = `${field} ${playId}`
    // A report without a play id counts each time, because there is nothing to recognise it by.
    // Nothing is awaited from here to the moment the key is added, so two equal reports at once
    // count only once.
    if (!playId || !song.countedPlays.has(key)) {
      song[field] += 1
      if (field === 'fullPlays') {
        countAction(local, userOf(local, context), 'song_play_qualified')
      }
    }
    if (playId) song.countedPlays.add(key)
    return answer(context, {
      song_id: song.id,
      play_count: song.plays,
      play_end_count: song.fullPlays,
    })
  }
  routes.post('/songs/:id{\\d+}/play', (context) => count(context, 'plays'))
  routes.post('/songs/:id{\\d+}/play_end', (context) => count(context, 'fullPlays'))

  routes.post('/songs/:id{\\d+}/share', async (context) => {
    const song = songOf(local, context, userOf(local, context))
    // With `badge_only` the count is returned but not raised.
    if (!(await bodyOf(context)).flag('badge_only')) {
      song.shares += 1
      countAction(local, userOf(local, context), 'song_shared')
    }
    return answer(context, { song_id: song.id, share_count: song.shares })
  })

  routes.post('/songs/:id{\\d+}/like', (context) => {
    const { song, user } = songForUser(local, context)
    // `delete` returns true if the user was in the set. One call thus removes an existing like and
    // tells that there was one; if there was none, the like is added below.
    const liked = !song.likedBy.delete(user.id)
    const owner = local.world.users.get(song.userId)!
    if (liked) {
      song.likedBy.add(user.id)
      // Copying also works while the song has no map yet, since `new Map(undefined)` is empty.
      // Taking a like back leaves its time here, and the next like overwrites it.
      song.likedAt = new Map(song.likedAt).set(user.id, local.now())
      countAction(local, user, 'song_liked')
      notify(local, { to: owner, kind: 'like', from: user, song })
    }
    // Built after the like has changed, so that the author's count can include it.
    const author = publicUser(local.world, owner, user)
    return answer(context, {
      song_id: song.id,
      liked,
      likes_count: likesOf(song),
      owner_likes_count: author.likes_count,
    })
  })

  routes.post('/songs/like/status', async (context) => {
    const user = requireUser(local, context)
    const ids = (await bodyOf(context)).ids('song_ids')
    // An unknown id gets false and no error, so the answer has one entry for each id, in the order
    // of the request.
    return answer(context, {
      like_status: ids.map((id) => ({
        song_id: id,
        liked: local.world.songs.get(id)?.likedBy.has(user.id) ?? false,
      })),
    })
  })

  routes.post('/songs/:id{\\d+}/feedback', async (context) => {
    const { song } = ownSongOf(local, context)
    const fields = await bodyOf(context)
    // A song holds one feedback: 'set' replaces it as a whole and any other action clears it. Its
    // id follows from the song's, 421 for song 42, so it stays the same when the feedback is sent
    // again.
    song.feedback =
      fields.text('action', 'set') === 'set'
        ? {
            id: song.id * 10 + 1,
            isLike: fields.flag('is_like') ? 1 : 0,
            reasons: fields.list('reasons').map(String),
            comment: fields.text('comment'),
            at: local.now(),
          }
        : undefined
    return answer(context, { feedback_id: song.feedback?.id ?? null })
  })
  return routes
}

export default area(API, (local) => {
  const routes = new Hono()
  routes.route('/', recycleRoutes(local))
  routes.route('/', counterRoutes(local))

  for (const path of ['/songs/:id{\\d+}', '/songs/:id{\\d+}/wechat-note/playback']) {
    routes.get(path, (context) => {
      const viewer = userOf(local, context)
      const song = songOf(local, context, viewer)
      // For young listeners an unsuitable song is answered as if it didn't exist.
      if (queryOf(context).flag('minor_mode') && !suitsYoung(song)) {
        throw new Refusal('NOT_FOUND', { status: 404 })
      }
      return answer(context, songRecord(local.world, song, viewer))
    })
  }

  routes.put('/songs/:id{\\d+}', async (context) => {
    const { song, user } = ownSongOf(local, context)
    const fields = await bodyOf(context)
    // Goes first because it may refuse the title or the cover, and then none of the fields below
    // has changed yet.
    updateTexts(local, song, fields)
    if (fields.has('is_public')) {
      const wasPublic = song.isPublic
      song.isPublic = fields.flag('is_public')
      // Counts only the step from private to public, so saving a song that is already public adds
      // nothing.
      if (song.isPublic && !wasPublic) countAction(local, user, 'song_published')
      // A private song can't stay pinned, and making it public again doesn't bring the pin back.
      if (!song.isPublic) song.pinnedAt = undefined
    }
    if (fields.has('allow_remix')) song.allowRemix = fields.flag('allow_remix')
    if (fields.has('allow_download')) song.allowDownload = fields.flag('allow_download')
    // Commas and white space both separate tags, and empty parts are dropped: 'pop, rock  jazz'
    // gives three tags, and an empty text removes them all.
    if (fields.has('tags'))
      song.tags = fields
        .text('tags')
        .split(/[,\s]+/)
        .filter(Boolean)
    return answer(context, songRecord(local.world, song, user))
  })

  routes.put('/songs/:id{\\d+}/pin', async (context) => {
    const { song, user } = ownSongOf(local, context)
    const fields = await bodyOf(context)
    const pinned = pinnedSongs(local.world, user.id)
    const replaced = local.world.songs.get(fields.number('replace_song_id'))
    // Sends the present pins along, so the app can offer a choice that is up to date.
    const refuse = (key: 'SONG_PIN_REPLACEMENT_REQUIRED' | 'SONG_PIN_REPLACEMENT_STALE') => {
      throw new Refusal(key, { http: 409, data: { pinned_songs: pinState(local, user.id) } })
    }
    if (!fields.flag('is_pinned')) {
      // Unpinning has no conditions, and doing it twice is harmless. A song that is already pinned
      // skips the branch below and keeps its time.
      song.pinnedAt = undefined
    } else if (!pinned.includes(song)) {
      // The song to be replaced may have lost its pin since the app loaded the list.
      if (replaced && !pinned.includes(replaced)) refuse('SONG_PIN_REPLACEMENT_STALE')
      // With two songs pinned, a third needs one to replace; with fewer, it is simply added.
      if (!replaced && pinned.length >= PINNED_AT_MOST) refuse('SONG_PIN_REPLACEMENT_REQUIRED')
      // Both pins change only after the refusals above, so a refused request leaves them as they
      // were.
      if (replaced) replaced.pinnedAt = undefined
      song.pinnedAt = local.now()
    }
    return answer(context, {
      song_id: song.id,
      is_pinned: song.pinnedAt !== undefined,
      replaced_song_id: replaced?.id ?? null,
      pinned_songs: pinState(local, user.id),
    })
  })

  routes.post('/songs/:id{\\d+}/item-fields', async (context) => {
    const viewer = userOf(local, context)
    const record = songRecord(local.world, songOf(local, context, viewer), viewer)
    // Names that the record doesn't have are ignored, so the answer may hold fewer fields than
    // were requested.
    const wanted = new Set((await bodyOf(context)).list('fields'))
    return answer(
      context,
      Object.fromEntries(Object.entries(record).filter(([name]) => wanted.has(name))),
    )
  })

  routes.get('/songs/:id{\\d+}/cover-color', (context) =>
    answer(context, {
      cover_color: songOf(local, context, userOf(local, context)).coverColor,
    }),
  )

  routes.get('/songs/:id{\\d+}/profile', (context) => {
    const song = songOf(local, context, userOf(local, context))
    return answer(context, {
      song_id: song.id,
      mood_summary: song.mood,
      recommend_tags: song.tags,
      style: song.styleText,
      tempo: song.arrangement.tempo,
      language: song.language,
    })
  })

  routes.get('/songs/:id{\\d+}/ranking', (context) => {
    const song = songOf(local, context, userOf(local, context))
    return answer(context, standingOf(local.world, song))
  })
  return routes
})
