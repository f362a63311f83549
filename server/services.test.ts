/** Tests the app's services against this server: every call finds its endpoint and can read the answer. */
import { beforeEach, expect, it, vi } from 'vitest'
import { useMembershipData } from '@/composables/membership/useMembershipData'
import { setOriginMap } from '@/runtime/http'
import { storage } from '@/runtime/storage'
import { authService } from '@/services/authService'
import { unwrap } from '@/services/base/unwrap'
import { syncDeviceIdentity } from '@/services/deviceIdentity'
import { playlistService } from '@/services/playlistService'
import { socialService } from '@/services/socialService'
import { mapSong, mapSongs } from '@/services/songMapper'
import { songService } from '@/services/songService'
import { userService } from '@/services/userService'
import { createLocalServer } from './app'
import { demoAccount } from './seed/people'

// Storage is cleared and a new server is created before each test, so nothing that one test
// renames, deletes or follows reaches the next. The stub hands requests straight to the server
// object, without a network. Login comes last because it already sends its request through the
// stub and the origin map.
beforeEach(async () => {
  storage.clear()
  const server = createLocalServer({ log: () => {} })
  vi.stubGlobal('fetch', async (url: string, init: RequestInit) =>
    server.fetch(new Request(url, init)),
  )
  setOriginMap({ 'https://api.qova.example': 'http://localhost' })
  const { account, password } = { account: demoAccount.email, password: demoAccount.password }
  // Later calls depend on this login: ownSong() reads the current user, and the services act on
  // behalf of the demo account.
  unwrap(await authService.login({ account, password }))
})

/**
 * Finds a song of the signed-in user: takes the id of the current user, lists the songs of that
 * user's profile and returns the first one. The seed has to give the demo account at least one
 * such song. With an empty list, "song" would be undefined despite its type, and the tests would
 * stop where they read its id.
 */
async function ownSong() {
  const { id } = (await authService.getCurrentUser())!
  const [song] = mapSongs(
    unwrap(await songService.getList({ user_id: id, pin_scope: 'profile' })).list,
  )
  return { userId: id, song: song! }
}

it('answers the calls that read songs, and those that count plays and shares', async () => {
  const { song, userId } = await ownSong()
  const { id } = song
  expect(song).toMatchObject({ userId, isOwner: true, title: expect.stringMatching(/./) })
  // Building this object starts all the calls at once, so the server answers them side by side.
  // The loop below only collects the answers. None of these calls may depend on the result of
  // another one.
  const calls = {
    getDetail: songService.getDetail(id),
    getBasicInfoBatch: songService.getBasicInfoBatch([id]),
    getSongItemByFields: songService.getSongItemByFields(id, ['title']),
    getLikedSongs: songService.getLikedSongs(),
    getFollowingSongs: songService.getFollowingSongs(),
    getCategorySongs: songService.getCategorySongs({ tag: 'pop' }),
    getTagSongs: songService.getTagSongs({ tag: 'pop' }),
    getDiscoveryCategories: songService.getDiscoveryCategories(),
    getCoverColor: songService.getCoverColor(id),
    getProfile: songService.getProfile(id),
    getNotePlayback: songService.getNotePlayback(id),
    getRecycleBinSummary: songService.getRecycleBinSummary(),
    getRecycleBin: songService.getRecycleBin(),
    getShareClientIp: songService.getShareClientIp(),
    getLrcLyrics: songService.getLrcLyrics(id),
    getPlainLrcLyrics: songService.getPlainLrcLyrics(id),
    getStemStatus: songService.getStemStatus(id),
    getMusicTranscriptionStatus: songService.getMusicTranscriptionStatus(id),
    getMidiStatus: songService.getMidiStatus(id),
    getVideoOptions: songService.getVideoOptions(id),
    getLatestVideo: songService.getLatestVideo(id),
    getSongRanking: songService.getSongRanking(id),
    getBatchRanking: songService.getBatchRanking([id]),
    getWeekRanking: songService.getWeekRanking({ limit: 5 }),
    getRankingRulesConfig: songService.getRankingRulesConfig(),
    getDownloadStatus: songService.getDownloadStatus(id),
    incrementPlayCount: songService.incrementPlayCount(id, 'p'),
    incrementPlayEndCount: songService.incrementPlayEndCount(id, 'p'),
    incrementShareCount: songService.incrementShareCount(id, 'copy_link'),
  }
  // Failures are gathered instead of thrown, so one run names every call that was refused and not
  // just the first.
  const refused: string[] = []
  for (const [name, call] of Object.entries(calls)) {
    // A rejected call becomes an answer whose status is the error's message, so the loop goes on.
    // A rejection of getProfile with the message "Gone" would be listed as "getProfile: Gone".
    const answer = await call.catch((error: Error) => ({ status: error.message }))
    // 20000 is the status of success in the body of an answer. It is not the HTTP status.
    if (answer.status !== 20000) refused.push(`${name}: ${answer.status}`)
  }
  expect(refused).toEqual([])
})

// The steps build on each other with a single song: three changes, a look at the result, the
// lyrics, and at last deletion, because the earlier steps need a song that is not in the recycle
// bin.
it('renames, hides, pins, deletes and restores a song, and saves its lyrics', async () => {
  const { song } = await ownSong()
  const { id } = song
  unwrap(await songService.update(id, { title: 'Renamed' }))
  unwrap(await songService.setVisibility(id, false))
  unwrap(await songService.setPinnedState(id, true))
  // The song is fetched again, so the check covers what the server has stored and not what the
  // three calls answered. It also shows that the owner can still open the song after hiding it.
  const changed = mapSong(unwrap(await songService.getDetail(id)))
  expect(changed).toMatchObject({ title: 'Renamed', isPublic: false, isPinned: true })

  const timeline = await songService.getLyricsTimeline(id)
  expect(timeline.document.lines.length).toBeGreaterThan(0)
  // The revision that was read goes back as base_revision, which tells the server which state the
  // edit started from.
  const { current_revision, document } = timeline
  const saved = await songService.saveLyricsTimeline(id, {
    document,
    base_revision: current_revision,
  })
  // Saving must raise the revision even though the document itself is sent back unchanged.
  expect(saved.current_revision).toBeGreaterThan(current_revision)
  expect(saved.can_restore_auto).toBe(true)
  // Restoring names the revision that the save returned. The one from the first read is out of
  // date by now.
  const restored = await songService.restoreAutoLyricsTimeline(id, saved.current_revision)
  expect(restored.can_restore_auto).toBe(false)
  // The timeline calls return their data directly and reject on failure, so this error is caught
  // from the promise and not read from an answer's errorKey.
  await expect(songService.getLyricsTimeline(1)).rejects.toMatchObject({ errorKey: 'NOT_FOUND' })

  // The song must be in the recycle bin before it can be restored, which makes this order
  // necessary.
  unwrap(await songService.delete(id))
  unwrap(await songService.restoreFromRecycleBin(id))
})

it('downloads lyrics from a link that needs neither a login nor a signature', async () => {
  const { song } = await ownSong()
  const { url } = await songService.getSecureDownloadUrl(song.id, 'lyrics', 'txt')
  // A plain fetch carries none of the headers that the services add, which is the point of this
  // test. It doesn't use the services' origin map either, so the origin is replaced by hand.
  const answer = await fetch(url.replace('https://api.qova.example', 'http://localhost'))
  expect(answer.status).toBe(200)
  expect(await answer.text()).toMatch(/\w/)
})

it('answers the calls for people and playlists', async () => {
  const { song, userId } = await ownSong()
  // Looks in the general list for a song by somebody else. Liking and following below need another
  // person, so the first page of that list must contain one.
  const other = mapSongs(unwrap(await songService.getList()).list).find(
    (candidate) => candidate.userId !== userId,
  )
  // The name in the user's own record must agree with the name of the creator that is embedded in
  // the song.
  expect(unwrap(await userService.getUser(other!.userId!)).nickname).toBe(other!.creator!.nickname)
  unwrap(await userService.getEffectiveSongCount(userId))
  unwrap(await socialService.toggleLike(other!.id))
  unwrap(await socialService.follow(other!.userId!))
  unwrap(await socialService.getFollowing(userId))
  unwrap(await socialService.unfollow(other!.userId!))
  unwrap(await socialService.submitFeedback(song.id, 0, ['slow'], 'Too slow'))
  // The settings are sent back just as they were read, which checks that the format of the answer
  // is also accepted as a request.
  unwrap(
    await socialService.updatePrivacySettings(unwrap(await socialService.getPrivacySettings())),
  )

  const { id } = unwrap(await playlistService.createPlaylist({ title: 'Mine', is_public: true }))
  unwrap(await playlistService.addSongs(id, [song.id, other!.id]))
  unwrap(await playlistService.reorderSong(id, other!.id, null, song.id))
  unwrap(await playlistService.removeSongs(id, [song.id]))
  const { list } = unwrap(await playlistService.getSongs(id))
  // Two songs were added and the user's own one was removed, so exactly the other person's song
  // must be left.
  expect(mapSongs(list).map((entry) => entry.id)).toEqual([other!.id])
  // The refusal arrives as a normal answer with an errorKey, so it is read directly and not
  // unwrapped.
  expect((await playlistService.toggleCollect(id)).errorKey).toBe('CANNOT_COLLECT_OWN')
  // The playlist still holds a song here. Unlike an album, it can be deleted anyway.
  unwrap(await playlistService.deletePlaylist(id))
})

it('accepts only the owner’s songs in an album, and deletes an album only if it is empty', async () => {
  const { song } = await ownSong()
  const [first, second] = await Promise.all(
    ['One side', 'The other'].map(async (title) =>
      unwrap(await playlistService.createPlaylist({ title, type: 'album' })),
    ),
  )
  const { list } = unwrap(await songService.getList())
  const other = mapSongs(list).find((one) => one.userId !== song.userId)!
  // A request with nothing but other people's songs is refused as a whole.
  expect((await playlistService.addSongs(first.id, [other.id])).errorKey).toBe('OWN_WORKS_ONLY')
  // A mixed request succeeds, but only the user's own song is kept, and only once. The end of the
  // test proves it: after that one song has moved, the second album counts 1 and the first is
  // empty enough to be deleted.
  unwrap(await playlistService.addSongs(first.id, [song.id, other.id, song.id]))
  expect((await playlistService.deletePlaylist(first.id)).errorKey).toBe('ALBUM_HOLDS_SONGS')
  // The other person's song never got into the album, so naming it as a place for the move doesn't
  // fit the album's present order.
  const strange = await playlistService.reorderSong(first.id, song.id, other.id)
  expect(strange.errorKey).toBe('ORDER_CHANGED')

  unwrap(await playlistService.moveSongsToAlbum(first.id, second.id, [song.id]))
  expect(unwrap(await playlistService.getDetail(second.id)).song_count).toBe(1)
  unwrap(await playlistService.deletePlaylist(first.id))
})

it('loads the credits and plans, and gives the phone an identity', async () => {
  const { fetchData, plans, productsLoadError, userCredit } = useMembershipData()
  await fetchData()
  // An empty text means that the products were loaded. Checking it first shows the reason for a
  // failure before the missing plans do.
  expect(productsLoadError.value).toBe('')
  expect(plans.value.length).toBeGreaterThan(1)
  expect(userCredit.value).toBeGreaterThan(0)
  // Storage was cleared before the test, so consent to the privacy terms has to be recorded again
  // before the identity is requested.
  storage.set('qova_app_privacy_agreed', '1')
  expect(await syncDeviceIdentity()).toMatch(/./)
})
