/** Search over songs, people and their lists, with completions and popular searches. */
import { Hono } from 'hono'
import { answer } from '../answers'
import { API, area } from '../area'
import { areaState } from '../areaState'
import { simplified } from '../chinese'
import { mapPage, pageOf, queryOf } from '../fields'
import { userOf, type Local } from '../local'
import { songsFor, sorted } from '../songsInLists'
import type { Playlist, User } from '../world/types'
import { followersOf, hasBlocked, playlistRecord, publicUser, songRecord } from '../world/views'

/** The only word that this server refuses to search for. A real server has a list of such words. */
const BLOCKED = 'forbidden'
const OF_EACH_KIND = 5
const MOST_HOT = 50

/** Ignores case, accents, and the difference between traditional and simplified Chinese. */
const fold = (text: string) =>
  simplified(text)
    .normalize('NFD')
    .replace(/\p{Diacritic}/gu, '')
    .toLowerCase()

/** Number of searches for each text. Starts with made-up searches, so that there are popular ones. */
const searches = areaState(
  () =>
    new Map<string, number>([
      ['流行', 8],
      ['治愈', 7],
      ['Porch Light', 6],
      ['民谣', 5],
      ['晚风借过', 4],
      ['电子', 3],
      ['Tin Roof, July', 2],
      ['国风', 1],
    ]),
)

/**
 * Builds all four lists for any request, and the route then picks from them. The keys of the
 * result match the values of the `type` parameter, which the route uses to index playlists and
 * albums.
 */
function find(local: Local, text: string, viewer?: User) {
  const wanted = fold(text)
  // Folds both sides, so "porch" finds "Porch Light". An empty search is contained in any text and
  // would match everything, which is why the route clears the lists in that case.
  const holds = (...texts: string[]) => texts.some((candidate) => fold(candidate).includes(wanted))
  const { world } = local
  const publicSongs = songsFor(local, viewer).filter(({ isPublic }) => isPublic)
  // An owner who no longer exists counts as an empty name, so the song or list can still be found
  // by its other texts.
  const nameOf = (userId: number) => world.users.get(userId)?.nickname ?? ''
  // A list is found by its title or its owner’s nickname, but only if it is public and the viewer
  // hasn’t blocked the owner.
  const listsOf = (type: Playlist['type']) =>
    [...world.playlists.values()].filter(
      (list) =>
        list.type === type &&
        list.isPublic &&
        !hasBlocked(viewer, list.userId) &&
        holds(list.title, nameOf(list.userId)),
    )
  // People without a nickname are left out, even if their `qovaNo` would match.
  const people = [...world.users.values()].filter(
    (user) => user.nickname && holds(user.nickname, user.qovaNo) && !hasBlocked(viewer, user.id),
  )
  return {
    song: sorted(
      publicSongs.filter((song) =>
        holds(song.title, nameOf(song.userId), song.styleText, ...song.tags),
      ),
      'hot',
    ),
    user: people.toSorted((a, b) => followersOf(world, b).length - followersOf(world, a).length),
    playlist: listsOf('playlist'),
    album: listsOf('album'),
  }
}

export default area(API, (local) => {
  const routes = new Hono()

  routes.get('/search', (context) => {
    const query = queryOf(context)
    const viewer = userOf(local, context)
    const { world } = local
    const text = query.text('q')
    const type = query.text('type', 'all')
    // Compares the whole folded text: "Forbidden" is blocked, while "forbidden songs" is searched
    // as usual.
    const blocked = fold(text) === BLOCKED
    const found = find(local, text, viewer)
    // Empties the lists in place, so the branches below answer in their normal form with no
    // results.
    if (!text || blocked) for (const list of Object.values(found)) list.length = 0
    if (text && !blocked && query.flag('track')) {
      // Counts the text unfolded, so other capitals make a separate entry. A text that is new to
      // the map starts at 0 + 1 = 1.
      searches(local).set(text, (searches(local).get(text) ?? 0) + 1)
    }
    const songOf = (song: (typeof found.song)[number]) => songRecord(world, song, viewer)
    const userRecord = (user: User) => publicUser(world, user, viewer)
    const listRecord = (list: Playlist) => playlistRecord(world, list, viewer)
    // A single kind is answered in pages. Any other `type`, including the default "all", falls
    // through to the short lists of at most five records for each kind.
    if (type === 'song')
      return answer(context, { ...mapPage(pageOf(found.song, query), songOf), blocked })
    if (type === 'user')
      return answer(context, { ...mapPage(pageOf(found.user, query), userRecord), blocked })
    if (type === 'playlist' || type === 'album') {
      return answer(context, { ...mapPage(pageOf(found[type], query), listRecord), blocked })
    }
    return answer(context, {
      songs: found.song.slice(0, OF_EACH_KIND).map(songOf),
      creators: found.user.slice(0, OF_EACH_KIND).map(userRecord),
      playlists: found.playlist.slice(0, OF_EACH_KIND).map(listRecord),
      albums: found.album.slice(0, OF_EACH_KIND).map(listRecord),
      blocked,
    })
  })

  routes.get('/search/suggest', (context) => {
    const query = queryOf(context)
    const wanted = fold(query.text('q'))
    const { world } = local
    const known = [
      ...songsFor(local, userOf(local, context))
        .filter(({ isPublic }) => isPublic)
        .map(({ id, title }) => ({ text: title, type: 'song', id })),
      ...[...world.users.values()].map(({ id, nickname }) => ({
        text: nickname,
        type: 'user',
        id,
      })),
      ...[...world.playlists.values()]
        .filter(({ isPublic }) => isPublic)
        .map(({ id, title, type }) => ({ text: title, type, id })),
    ]
    // Position of the match in the folded text: 0 at the start, above 0 further in, and -1 if
    // there is none.
    const placeIn = ({ text }: { text: string }) => fold(text).indexOf(wanted)
    // An empty text suggests nothing. `Math.sign` turns the positions into 0 or 1, so a match at 4
    // and one at 9 rank equally and keep their order of songs, people, lists. For "ro", a name
    // like "Rosa" (0) comes before "Tin Roof, July" (4, so 1).
    const list = known
      .filter((one) => wanted && placeIn(one) >= 0)
      .toSorted((a, b) => Math.sign(placeIn(a)) - Math.sign(placeIn(b))) // matches at the start first
    return answer(context, {
      enabled: true,
      blocked: wanted === BLOCKED,
      list: wanted === BLOCKED ? [] : list.slice(0, query.number('limit', 10)),
    })
  })

  routes.get('/search/hot', (context) => {
    const limit = Math.min(MOST_HOT, queryOf(context).number('limit', 8))
    // Spreading the map gives a new array of pairs, so sorting leaves the stored order alone.
    // Texts with equal counts stay in the order in which they were first searched.
    const mostWanted = [...searches(local)].toSorted(([, a], [, b]) => b - a)
    return answer(context, {
      enabled: true,
      suggest_enabled: true,
      list: mostWanted.slice(0, limit).map(([keyword]) => ({ keyword })),
    })
  })
  return routes
})
