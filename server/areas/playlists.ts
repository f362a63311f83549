/** Playlists and albums: one kind of record, told apart by its type. */
import { Hono, type Context } from 'hono'
import { answer, type OwnRefusal, Refusal } from '../answers'
import { API, area } from '../area'
import { checkCoverAddress } from '../coverAddress'
import { bodyOf, mapPage, pageOf, queryOf, type Fields } from '../fields'
import { requireUser, userOf } from '../local'
import { ownerOf } from '../privacy'
import { countAction } from '../world/tasks'
import type { Playlist, User } from '../world/types'
import { canOpen, openSongs, playlistRecord, songRecord } from '../world/views'
import { newId } from '../world/world'
import { texts } from '../texts'

/**
 * Reads and changes the lists in `local.world.playlists`. `listOf` finds the list named in the
 * path and hides private ones from others; `ownListOf` builds on it and admits only the owner, so
 * routes that edit start there. Edits of texts or songs change the stored object and end in
 * `changed`, which sets the time by which lists are sorted. Songs are held as ids in playing
 * order, while replies show only what `openSongs` finds for the viewer.
 */
const OWN_LIST = 1001
const ALBUM_HOLDS_SONGS: OwnRefusal = [
  'ALBUM_HOLDS_SONGS',
  texts(
    'This album still holds songs. Take them out first, then delete it',
    '专辑里还有歌曲，先把歌曲移出后再删除',
    'In diesem Album sind noch Lieder. Nimm sie erst heraus, dann lösch es',
    'ما زالت في هذا الألبوم أغانٍ. أخرجها أولًا ثم احذفه',
  ),
]
const OWN_WORKS_ONLY: OwnRefusal = [
  'OWN_WORKS_ONLY',
  texts(
    'An album takes your own works only',
    '专辑只能收录自己的作品',
    'In ein Album kommen nur eigene Werke',
    'الألبوم لأعمالك أنت فقط',
  ),
]
const ORDER_CHANGED: OwnRefusal = [
  'ORDER_CHANGED',
  texts(
    'The order has changed meanwhile',
    '歌曲顺序已变化，请刷新后重试',
    'Die Reihenfolge hat sich inzwischen geändert',
    'تغيّر الترتيب في هذه الأثناء',
  ),
]

/**
 * Changes only the fields that were sent, so an update may carry a single one. Used for new lists
 * and for existing ones.
 */
function readTexts(fields: Fields, list: Playlist): void {
  if (fields.has('title')) {
    const title = fields.text('title')
    if (!title) throw new Refusal('PLAYLIST_TITLE_REQUIRED')
    // Spreading splits the text by code points, so the cut after 20 can't break a surrogate pair,
    // as slicing the string itself could.
    list.title = [...title].slice(0, 20).join('')
  }
  if (fields.has('description')) list.description = fields.text('description').slice(0, 300)
  if (fields.has('cover_url')) {
    const coverUrl = fields.text('cover_url')
    // An empty address skips the check and clears the cover.
    if (coverUrl) checkCoverAddress(coverUrl)
    list.coverUrl = coverUrl
  }
  if (fields.has('is_public')) list.isPublic = fields.flag('is_public')
}

export default area(API, (local) => {
  const routes = new Hono()

  // A private list answers others exactly like a missing one, so the reply doesn't reveal that it
  // exists. Without a viewer, `viewer?.id` is `undefined` and only public lists remain.
  const listOf = (context: Context, viewer?: User): Playlist => {
    const list = local.world.playlists.get(Number(context.req.param('id')))
    if (!list || (!list.isPublic && list.userId !== viewer?.id)) {
      throw new Refusal('NOT_FOUND', { status: 404 })
    }
    return list
  }
  // The list of somebody else gives 404 if it is private, from `listOf`, and 403 if it is public.
  const ownListOf = (context: Context): { list: Playlist; user: User } => {
    const user = requireUser(local, context)
    const list = listOf(context, user)
    if (list.userId !== user.id) throw new Refusal('NOT_ALLOWED', { http: 403 })
    return { list, user }
  }
  /**
   * Tells whether `second` directly follows `first` in the list as the owner sees it, ignoring the song that is being
   * moved.
   */
  const areNeighbours = (
    list: Playlist,
    user: User,
    first: number,
    second: number,
    moved: number,
  ) => {
    // Compares what the owner sees, not `songIds`, because songs that they can't open may lie
    // between. With ids 1, 9, 2 and 9 hidden, 1 and 2 are neighbours.
    const seen = openSongs(local.world, list, user).filter(({ id }) => id !== moved)
    return seen[seen.findIndex(({ id }) => id === first) + 1]?.id === second
  }
  /** Answers with the changed list. */
  const changed = (context: Context, list: Playlist, user: User) => {
    list.updatedAt = local.now()
    return answer(context, playlistRecord(local.world, list, user))
  }

  routes.get('/user/playlists', (context) => {
    const query = queryOf(context)
    const viewer = userOf(local, context)
    const owner = ownerOf(local, context, 'playlists_visible').id
    const asked = query.text('type', 'created')
    const kind = query.text('playlistType')
    // Private lists stay in only if the viewer owns them, whoever's profile is being shown.
    const lists = [...local.world.playlists.values()]
      .filter((list) => list.isPublic || list.userId === viewer?.id)
      .filter((list) => !kind || list.type === kind)
      .filter((list) => {
        // `collected` asks for lists that the owner has collected, `all` for these and their own,
        // and any other value for their own only.
        const collected = list.collectedBy.has(owner)
        if (asked === 'collected') return collected
        return list.userId === owner || (asked === 'all' && collected)
      })
      .toSorted((a, b) => b.updatedAt - a.updatedAt)
    const page = mapPage(pageOf(lists, query), (list) => playlistRecord(local.world, list, viewer))
    return answer(context, { ...page, total: page.pagination.total })
  })

  routes.post('/playlists', async (context) => {
    const user = requireUser(local, context)
    const fields = await bodyOf(context)
    // Checked here as well as in `readTexts`, which accepts a body without a title because an
    // update may leave it out.
    if (!fields.text('title')) throw new Refusal('PLAYLIST_TITLE_REQUIRED')
    const list: Playlist = {
      id: newId(local.world),
      userId: user.id,
      type: fields.text('type') === 'album' ? 'album' : 'playlist',
      title: '',
      description: '',
      isPublic: true,
      coverUrl: '',
      songIds: [],
      collectedBy: new Set(),
      otherCollects: 0,
      plays: 0,
      createdAt: local.now(),
      updatedAt: local.now(),
    }
    // The list joins the world only after this call, so a refused cover address leaves no
    // half-made list behind.
    readTexts(fields, list)
    local.world.playlists.set(list.id, list)
    return answer(context, playlistRecord(local.world, list, user))
  })

  routes.get('/playlists/:id{\\d+}', (context) => {
    const viewer = userOf(local, context)
    return answer(context, playlistRecord(local.world, listOf(context, viewer), viewer))
  })
  routes.put('/playlists/:id{\\d+}', async (context) => {
    const { list, user } = ownListOf(context)
    readTexts(await bodyOf(context), list)
    return changed(context, list, user)
  })
  routes.delete('/playlists/:id{\\d+}', (context) => {
    const { list, user } = ownListOf(context)
    // Counts the songs that the owner can open. Ids that lead to no such song don't keep an album
    // from being deleted.
    if (list.type === 'album' && openSongs(local.world, list, user).length > 0) {
      throw new Refusal(ALBUM_HOLDS_SONGS)
    }
    local.world.playlists.delete(list.id)
    return answer(context, { id: list.id })
  })

  routes.get('/playlists/:id{\\d+}/songs', (context) => {
    const viewer = userOf(local, context)
    const songs = openSongs(local.world, listOf(context, viewer), viewer)
    return answer(
      context,
      mapPage(pageOf(songs, queryOf(context)), (song) => songRecord(local.world, song, viewer)),
    )
  })
  routes.post('/playlists/:id{\\d+}/songs', async (context) => {
    const { list, user } = ownListOf(context)
    // Ids without a song become `undefined` in the `map`, and `canOpen` drops them along with
    // songs closed to this user.
    const songs = (await bodyOf(context))
      .ids('song_ids')
      .map((id) => local.world.songs.get(id))
      .filter((song) => canOpen(song, user))
    // An album takes the user's own songs and silently leaves out the rest. Only if songs were
    // found and none is their own does the next line refuse.
    const taken = songs.filter((song) => list.type !== 'album' || song.userId === user.id)
    if (songs.length > 0 && taken.length === 0) throw new Refusal(OWN_WORKS_ONLY)
    // A Set keeps the first place of each id: 1, 2 with 2, 3 added becomes 1, 2, 3, so adding a
    // song again doesn't move it.
    list.songIds = [...new Set([...list.songIds, ...taken.map(({ id }) => id)])]
    // Counts once for a request, however many songs it brings.
    if (taken.length > 0) countAction(local, user, 'playlist_song_added')
    return changed(context, list, user)
  })
  routes.delete('/playlists/:id{\\d+}/songs', async (context) => {
    const { list, user } = ownListOf(context)
    const gone = new Set((await bodyOf(context)).ids('song_ids'))
    list.songIds = list.songIds.filter((id) => !gone.has(id))
    return changed(context, list, user)
  })

  routes.post('/playlists/:id{\\d+}/collect', (context) => {
    const user = requireUser(local, context)
    const list = listOf(context, user)
    if (list.userId === user.id) throw new Refusal('CANNOT_COLLECT_OWN', { status: OWN_LIST })
    // `delete` tells whether the user was in the set, so one call both removes and asks. If they
    // weren't, the result is turned into `true` and the next line adds them; the route thus
    // switches back and forth.
    const isCollected = !list.collectedBy.delete(user.id)
    if (isCollected) list.collectedBy.add(user.id)
    return answer(context, {
      is_collected: isCollected,
      collect_count: list.otherCollects + list.collectedBy.size,
    })
  })
  routes.post('/playlists/:id{\\d+}/play', (context) => {
    const list = listOf(context, userOf(local, context))
    list.plays += 1
    return answer(context, { play_count: list.plays })
  })

  routes.post('/playlists/:id{\\d+}/songs/reorder', async (context) => {
    const { list, user } = ownListOf(context)
    const fields = await bodyOf(context)
    const id = fields.number('song_id')
    if (!list.songIds.includes(id)) throw new Refusal('NOT_FOUND', { status: 404 })
    // The positions below are taken in the list without the moved song, so taking it out can't
    // shift them.
    const others = list.songIds.filter((other) => other !== id)
    const previous = fields.number('prev_song_id')
    const next = fields.number('next_song_id')
    const before = others.indexOf(previous)
    const after = others.indexOf(next)
    // A neighbour that was named must still be in the list. One that is 0 or missing isn't
    // checked, which allows moves to either end.
    const isGone = (previous && before < 0) || (next && after < 0)
    // With both neighbours named, they must still be next to each other; otherwise the phone was
    // showing an outdated order.
    if (isGone || (previous && next && !areNeighbours(list, user, previous, next, id))) {
      throw new Refusal(ORDER_CHANGED)
    }
    // Goes right behind the previous song, or else in front of the next one. Moving 4 in 1, 2, 3,
    // 4 between 1 and 2 leaves 1, 2, 3 with `before` 0, so it goes in at 1: 1, 4, 2, 3. With
    // neither neighbour, `after` is -1 and `Math.max` puts it first.
    others.splice(before >= 0 ? before + 1 : Math.max(0, after), 0, id)
    list.songIds = others
    return changed(context, list, user)
  })
  routes.post('/playlists/:id{\\d+}/songs/move', async (context) => {
    const { list, user } = ownListOf(context)
    const fields = await bodyOf(context)
    const target = local.world.playlists.get(fields.number('target_album_id'))
    if (!target || target.userId !== user.id) throw new Refusal('NOT_ALLOWED', { http: 403 })
    const moved = fields.ids('song_ids')
    // The target must be a different album: moving songs within one album would only send them to
    // its end.
    const areAlbums = list.type === 'album' && target.type === 'album' && target !== list
    // One id that isn't in the source refuses the whole request, and since both lists are still
    // unchanged, nothing is moved in part.
    if (!areAlbums || !moved.every((id) => list.songIds.includes(id))) {
      throw new Refusal('NOT_ALLOWED')
    }
    list.songIds = list.songIds.filter((id) => !moved.includes(id))
    // The Set matters if the target already holds one of the songs: it keeps its place and isn't
    // listed twice.
    target.songIds = [...new Set([...target.songIds, ...moved])]
    // `changed` sets the time of the source album only, so the target gets its own here.
    target.updatedAt = local.now()
    return changed(context, list, user)
  })
  return routes
})
