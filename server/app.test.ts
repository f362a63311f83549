/*
 * Checks the server from outside: tests send requests as a signed-in user, change something, and
 * then read it back through other endpoints that should agree. Each test gets a new server with
 * its own data, so likes, blocks and deletions don't carry over. Signatures aren't checked here,
 * which lets plain requests through. Besides lists and counts, the tests cover privacy, the sound
 * files, access from other hosts, and the control calls that change or break answers.
 */
import { beforeEach, describe, expect, it } from 'vitest'
import { createLocalServer, type LocalServer } from './app'
import { fileOf } from './areas/site'
import { type Caller, control, signIn } from './testing'

let server: LocalServer
let noor: Caller

/**
 * Sends a request without the caller's sign-in and returns the raw response, for status codes and
 * bytes. The server may answer at once or with a promise; the wrapper makes it a promise either
 * way.
 */
const open = (path: string, init?: RequestInit) =>
  Promise.resolve(server.fetch(new Request(`http://localhost${path}`, init)))

beforeEach(async () => {
  server = createLocalServer({ log: () => {}, checkSignatures: false })
  noor = await signIn(server)
})

const ids = (reply: { data: { list: { id: number }[] } }) => reply.data.list.map(({ id }) => id)

describe('lists and counts', () => {
  it('show a like wherever the song appears', async () => {
    const [id] = ids(await noor.get('/v1/songs?source=recommend'))
    const before = (await noor.get(`/v1/songs/${id}`)).data
    const { data } = await noor.post(`/v1/songs/${id}/like`)
    // The call toggles the like, and the recommended song may be liked already. The test therefore
    // takes the direction from the answer: one more if it is liked now, one fewer if not.
    expect(data.likes_count - before.likes_count).toBe(data.liked ? 1 : -1)

    const [inBatch] = (await noor.post('/v1/songs/batch-info', { song_ids: [id] })).data
    expect(inBatch).toMatchObject({ likes_count: data.likes_count, is_liked: data.liked })
    const place = ids(await noor.get('/v1/songs/liked?page_size=100')).indexOf(id!)
    expect(place).toBe(data.liked ? 0 : -1) // the latest first
    expect((await noor.post('/v1/songs/like/status', { song_ids: [id] })).data.like_status).toEqual(
      [{ song_id: id, liked: data.liked }],
    )
  })

  it('show a follow to both users', async () => {
    const other = 1008
    const before = (await noor.get(`/v1/user/${other}`)).data
    expect(before.is_following).toBe(false)
    await noor.post(`/v1/users/${other}/follow`)
    const after = (await noor.get(`/v1/user/${other}`)).data
    expect(after).toMatchObject({
      is_following: true,
      followers_count: before.followers_count + 1,
    })
    expect(ids(await noor.get('/v1/users/following'))).toContain(other)
    // 1001 is the signed-in user, who must now appear among the other user's followers.
    expect(ids(await noor.get(`/v1/users/followers?user_id=${other}`))).toContain(1001)
  })

  it('show as many followers on a profile as there are in its list', async () => {
    const { followers_count } = (await noor.get('/v1/user/1001')).data
    const pages = [1, 2, 3, 4, 5, 6].map((page) => noor.get(`/v1/users/followers?page=${page}`))
    // The set counts a follower once even if two pages overlap. The six pages together have to
    // reach the end of the list, or the sizes differ.
    const fans = new Set((await Promise.all(pages)).flatMap(ids))
    expect(fans.size).toBe(followers_count)
    // Makes sure that the comparison above isn't passed by a list that is empty or very short.
    expect(followers_count).toBeGreaterThan(20)
  })

  it('leave out the songs of a blocked user', async () => {
    const lists = ['songs', 'songs/liked', 'songs/following', 'discovery/category']
    // Tells for each of the four lists whether it has a song by user 1002.
    const authors = async () => {
      const replies = lists.map((list) => noor.get(`/v1/${list}?page_size=100`))
      const songs = (await Promise.all(replies)).map(({ data }) => data.list)
      return songs.map((list) => list.some((song: { user_id: number }) => song.user_id === 1002))
    }
    // Without this check, the four false values after the block would prove nothing: the songs
    // might never have been there.
    expect(await authors()).toEqual([true, true, true, true])
    await noor.post('/v1/user/block', { user_id: 1002 })
    expect(await authors()).toEqual([false, false, false, false])
  })

  it('contain a new playlist, with its songs in the order that the user chose', async () => {
    const songs = ids(await noor.get('/v1/songs?page_size=3'))
    const { data: list } = await noor.post('/v1/playlists', { title: 'For the train' })
    await noor.post(`/v1/playlists/${list.id}/songs`, { song_ids: songs })
    // Moves the first song behind the third. With no next song it becomes the last, so songs 0, 1,
    // 2 turn into 1, 2, 0.
    await noor.post(`/v1/playlists/${list.id}/songs/reorder`, {
      song_id: songs[0],
      prev_song_id: songs[2],
      next_song_id: null,
    })
    expect(ids(await noor.get('/v1/user/playlists'))).toContain(list.id)
    expect(ids(await noor.get(`/v1/playlists/${list.id}/songs`))).toEqual([
      songs[1],
      songs[2],
      songs[0],
    ])
  })

  it('leave out a deleted song, which can be restored from the recycle bin', async () => {
    const [id] = ids(await noor.get('/v1/songs?user_id=1001'))
    const countOfBin = async () => (await noor.get('/v1/songs/recycle-bin/summary')).data.count
    const before = await countOfBin()
    await noor.send('DELETE', `/v1/songs/${id}`)
    expect(ids(await noor.get('/v1/songs?user_id=1001&page_size=100'))).not.toContain(id)
    expect(await countOfBin()).toBe(before + 1)
    await noor.post(`/v1/songs/${id}/restore`)
    expect((await noor.get(`/v1/songs/${id}`)).data.id).toBe(id)
  })
})

it('allows two pinned songs: a third must replace one of them', async () => {
  const works = ids(await noor.get('/v1/songs?user_id=1001&public_only=1&pin_scope=profile'))
  // The test relies on the seed data: the first two works are pinned already, so pinning the third
  // is one too many.
  const [first, second, third] = works
  const refused = await noor.send('PUT', `/v1/songs/${third}/pin`, { is_pinned: true })
  expect(refused).toMatchObject({ http: 409, errorKey: 'SONG_PIN_REPLACEMENT_REQUIRED' })
  const { data } = await noor.send('PUT', `/v1/songs/${third}/pin`, {
    is_pinned: true,
    replace_song_id: second,
  })
  // The new pin comes first, and the one that wasn't replaced moves to second place.
  expect(data.pinned_songs.map((song: { song_id: number }) => song.song_id)).toEqual([third, first])
})

// The last address begins with the name of the media host, but its real host is a different one,
// so comparing only the beginning would let it pass.
it.each([
  { title: ' ' },
  { title: '🌊'.repeat(31) },
  { cover_url: 'javascript:alert(1)' },
  { cover_url: 'https://elsewhere.example/a.png' },
  { title: 'Fine', cover_url: 'https://media.qova.example.elsewhere.example/a.png' },
])('refuses to change a song to %j, and leaves it as it is', async (fields) => {
  const [id] = ids(await noor.get('/v1/songs?user_id=1001'))
  const { data: before } = await noor.get(`/v1/songs/${id}`)
  expect((await noor.send('PUT', `/v1/songs/${id}`, fields)).errorKey).toMatch(/_INVALID$/)
  // Comparing the whole record also covers the last case, where the title is fine and only the
  // cover is refused: the title must not be saved on its own.
  expect((await noor.get(`/v1/songs/${id}`)).data).toEqual(before)
})

it.each([
  ['following_visible', 'users/following'],
  ['likes_visible', 'songs/liked'],
  ['playlists_visible', 'user/playlists'],
])('shows a list only to its owner if "%s" is off', async (setting, list) => {
  await noor.post('/v1/user/privacy-settings', { [setting]: false })
  const path = `/v1/${list}?user_id=1001`
  // The owner's list must have entries, so that there is something to hide from the caller below,
  // whose empty token makes them a visitor.
  expect((await noor.get(path)).data.list).not.toEqual([])
  expect((await noor.get(path, { token: '' })).errorKey).toBe('NOT_ALLOWED')
})

it('shows a private song only to its owner', async () => {
  const mine = (await noor.get('/v1/songs?user_id=1001&visibility=private')).data.list[0]
  expect(mine.is_public).toBe(0)
  // The answer is NOT_FOUND rather than NOT_ALLOWED, so it doesn't reveal that the song exists.
  expect((await noor.get(`/v1/songs/${mine.id}`, { token: '' })).errorKey).toBe('NOT_FOUND')
})

describe('a song’s recording', () => {
  const song = '/media/songs/20481101.wav'

  // Both ends of a range count, so 0-3 is four bytes. A WAV file has "RIFF" at its start and
  // "WAVE" at byte 8. A range that starts behind the end gets status 416 and no content.
  it.each([
    ['bytes=0-3', 206, 'RIFF'],
    ['bytes=8-11', 206, 'WAVE'],
    ['bytes=999999999-', 416, ''],
  ])('answers a request for the range %s with status %i', async (range, status, text) => {
    const reply = await open(song, { headers: { Range: range } })
    expect(reply.status).toBe(status)
    expect(await reply.text()).toBe(text)
  })

  it('is exactly as long as the song says, is not clipped, and ends after the last line of the lyrics', async () => {
    const { data } = await noor.get('/v1/songs/20481101')
    const bytes = new DataView(await (await open(song)).arrayBuffer())
    // Byte 28 of the WAV header holds the bytes per second, lowest byte first. The samples follow
    // the header of 44 bytes, so the rest of the file divided by this rate is the length in
    // seconds.
    const bytesPerSecond = bytes.getUint32(28, true)
    expect((bytes.byteLength - 44) / bytesPerSecond).toBe(data.duration_seconds)

    let loudest = 0
    // Each sample takes two bytes and can't exceed 32,767. A peak below 32,000 therefore leaves
    // some room, while the lower bound rules out a recording that is almost silent.
    for (let at = 44; at < bytes.byteLength; at += 2) {
      loudest = Math.max(loudest, Math.abs(bytes.getInt16(at, true)))
    }
    expect(loudest).toBeGreaterThan(12_000)
    expect(loudest).toBeLessThan(32_000)

    const { lines } = (await noor.get('/v1/songs/20481101/lyrics-timeline')).data.document
    expect(lines.at(-1).end_ms).toBeLessThan(data.duration_seconds * 1000)
  })
})

// The paths go straight to the function, because building a Request would already resolve the dots
// in some of them. The last one isn't valid percent encoding, and must give undefined instead of
// an exception.
it.each([
  '/../../package.json',
  '/..%2f..%2fpackage.json',
  '/%2e%2e/%2e%2e/package.json',
  '/%00',
  '/%',
])('the website serves no file outside its folder: %s', (path) =>
  expect(fileOf(path)).toBeUndefined(),
)

describe('access to the server', () => {
  // The first request is refused for the host in its address. The second has a local address and
  // is refused for its Origin header.
  it.each([
    ['http://qova.evil.example/media/covers/20481101.svg', {}],
    ['http://localhost/control/outbox', { Origin: 'https://evil.example' }],
  ])('is refused to pages of other hosts: %s', async (url, headers) => {
    expect((await server.fetch(new Request(url, { headers }))).status).toBe(403)
  })

  it('is refused to other machines for control calls', async () => {
    const request = new Request('http://localhost/control/outbox')
    // This has the shape in which the Node adapter passes on the connection. The address of the
    // other machine decides, although the request itself names localhost.
    const environment = { incoming: { socket: { remoteAddress: '192.168.1.20' } } }
    expect((await server.fetch(request, environment)).status).toBe(403)
  })
})

it('shows authors their own feedback on a song until they clear it', async () => {
  const [{ id }] = (await noor.get('/v1/songs?user_id=1001')).data.list
  const say = (body: object) => noor.post(`/v1/songs/${id}/feedback`, body)
  const state = async () => (await noor.get(`/v1/songs/${id}`)).data.author_feedback_state
  const states = [await state()]
  for (const body of [{ is_like: 1 }, { is_like: 0 }, { action: 'clear' }]) {
    await say(body)
    states.push(await state())
  }
  // The states are 0 for no feedback, 1 for a like and 2 for a dislike. Clearing leads back to 0.
  expect(states).toEqual([0, 1, 2, 0])
})

it('rules break, refuse and change answers; a reset removes the rules and signs everybody out', async () => {
  // With `times: 1` the rule is spent after one answer, so the second request gets through.
  await control(server, 'rules', { match: 'GET */songs/20481101', http: 503, times: 1 })
  expect((await noor.get('/v1/songs/20481101')).http).toBe(503)
  expect((await noor.get('/v1/songs/20481101')).http).toBe(200)

  await control(server, 'rules', { match: '*/like', refuse: { errorKey: 'TIRED', msg: 'Not now' } })
  // A rule that refuses still answers with HTTP 200; the error key alone marks the refusal.
  expect(await noor.post('/v1/songs/20481101/like')).toMatchObject({ http: 200, errorKey: 'TIRED' })
  await control(server, 'rules', {
    match: '*/service-degradation',
    data: { degraded: true, level: 1 },
  })
  expect((await noor.get('/v1/config/service-degradation')).data).toMatchObject({ level: 1 })

  await control(server, 'rules', { match: '*/discovery/categories', data: [{ id: 'tag_x' }] })
  expect((await noor.get('/v1/discovery/categories')).data).toEqual([{ id: 'tag_x' }])

  await control(server, 'rules', { match: '*/auth/me', cut: true, times: 1 })
  // A cut connection gives no answer at all, so the call itself fails, as `fetch` does when the
  // network breaks.
  await expect(noor.get('/v1/auth/me')).rejects.toThrow('fetch failed')

  await control(server, 'reset', {})
  // The rule for this path had no limit, so it is the reset that brings the level back to 0.
  expect((await noor.get('/v1/config/service-degradation')).data.level).toBe(0)
  expect((await noor.get('/v1/auth/me')).http).toBe(401)
})
