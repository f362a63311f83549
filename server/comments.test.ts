/*
 * Drives the comment endpoints of a local server as signed-in users: posting, replying, deleting,
 * pinning, reporting and blocking. Setup builds a new server for each test, so pins, complaints
 * and blocks can't leak into the next one. It also looks up a busy song and keeps its comment
 * count, which later serves as the baseline for the counts that the server returns.
 */
import { beforeEach, expect, it } from 'vitest'
import { createLocalServer, type LocalServer } from './app'
import { type Caller, control, signIn } from './testing'

let server: LocalServer
let noor: Caller
/** The demo account's song with more than 600 comments. */
let song: { id: number; comments_count: number }
let path: string

beforeEach(async () => {
  server = createLocalServer({ log: () => {}, checkSignatures: false })
  noor = await signIn(server)
  const { list } = (await noor.get('/v1/songs?user_id=1001&page_size=100')).data
  // If no song qualifies, `find` gives undefined and the next line throws, so the tests fail in
  // setup rather than with misleading counts.
  song = list.find(({ comments_count }: typeof song) => comments_count > 600)
  path = `/v1/songs/${song.id}/comments`
})

/**
 * Loads the list anew on each call, since posting and pinning change which comment comes first.
 */
const first = async () => (await noor.get(path)).data.list[0]

it('lists a reply under its comment, and deletes both together', async () => {
  const { data: comment } = await noor.post(path, { content: 'Hello' })
  expect(comment.comments_count).toBe(song.comments_count + 1)
  const answer = { content: 'And you', parent_id: comment.id, replied_user_id: 1002 }
  const { data: reply } = await noor.post(path, answer)
  expect(reply.replied_user.id).toBe(1002)
  expect(await first()).toMatchObject({ id: comment.id, reply_count: 1 })
  expect((await noor.get(`${path}/${comment.id}/replies`)).data.list).toMatchObject([
    { id: reply.id, parent_id: comment.id },
  ])
  const { data } = await noor.send('DELETE', `/v1/comments/${comment.id}/delete`)
  // Only the comment is deleted by request. The total must return to its value from before both
  // posts, so a reply still counted would fail here.
  expect(data.comments_count).toBe(song.comments_count)
})

it('pins one comment at a time to the top of the list', async () => {
  const { list } = (await noor.get(path)).data
  // Takes the fourth and fifth comments from a list loaded before any pinning, so the ids stay
  // fixed while the order changes. The second pin has to replace the first.
  for (const { id } of list.slice(3, 5)) {
    await noor.send('PUT', `${path}/${id}/pin`, { is_pinned: true })
    expect(await first()).toMatchObject({ id, is_pinned: true })
  }
  // Searches up to 500 comments, because an earlier pin left in place would stand below the new
  // one, where `first` can't see it.
  const pinned = (await noor.get(`${path}?page_size=500`)).data.list.filter(
    (comment: { is_pinned: boolean }) => comment.is_pinned,
  )
  expect(pinned).toHaveLength(1)
})

it.each([
  { fields: { content: ' ' }, errorKey: 'INVALID_REQUEST' },
  { fields: { content: 'a'.repeat(501) }, errorKey: 'INVALID_REQUEST' },
  { fields: { content: 'Hi', parent_id: 5 }, errorKey: 'NOT_FOUND' },
])('refuses a comment with $fields', async ({ fields, errorKey }) => {
  expect((await noor.post(path, fields)).errorKey).toBe(errorKey)
})

it('holds back a comment with a web address for review', async () => {
  const { data } = await noor.post(path, { content: 'See https://elsewhere.example' })
  // A comment with status 2 is accepted but leaves the song's count as it was.
  expect(data).toMatchObject({ status: 2, comments_count: song.comments_count })
})

it('records a complaint about a comment once, and refuses one about a comment that doesn’t exist', async () => {
  const { id } = await first()
  await noor.post(`/v1/comments/${id}/report`, { reason: 'Spam' })
  await noor.post(`/v1/comments/${id}/report`, { reason: 'Spam' })
  expect((await noor.post('/v1/comments/5/report', { reason: 'Spam' })).status).toBe(404)
  // `toMatchObject` compares the length of arrays too, so a second entry for the repeated
  // complaint would fail.
  expect(await control(server, 'reports')).toMatchObject({
    complaints: [{ by: 1001, about: 'comments', id, reason: 'Spam' }],
  })
})

it.each([
  ['好听', 0],
  ['第二段副歌一出来我就想起了外婆家的厨房和收音机', 1],
])('counts words in languages that write them without spaces: %s', async (content, progress) => {
  const ravi = await signIn(server, 'ravi')
  for (const id of [1101, 1102, 1103]) await ravi.post(`/v1/users/${id}/follow`)
  await ravi.post('/v1/tasks/follow_three/claim')
  // Neither text contains a space, so splitting at spaces would find one word in both. The
  // expected progress differs: 0 for two characters, 1 for the whole sentence.
  await ravi.post(path, { content })
  const { tasks } = (await ravi.get('/v1/tasks')).data
  expect(tasks.find(({ code }: { code: string }) => code === 'first_words')).toMatchObject({
    progress,
  })
})

it('neither shows nor tells users anything of somebody whom they have blocked', async () => {
  const ravi = await signIn(server, 'ravi')
  const { id } = (await ravi.get('/v1/auth/me')).data.user
  await ravi.post(path, { content: 'Before' })
  // Posted before the block, so that the blocked user has a comment of Noor's to reply to later.
  const { data: own } = await noor.post('/v1/songs/20481101/comments', { content: 'My words' })
  const unread = async () => (await noor.get('/v1/notifications/unread_count')).data.unread
  const before = await unread()
  await noor.post('/v1/user/block', { user_id: id })

  // The count after blocking is the new baseline: notifications from the blocked user have left
  // it, and the like below must not raise it.
  const left = await unread()
  expect(left).toBeLessThan(before)
  const { list } = (await noor.get(`${path}?page_size=500`)).data
  const authors = list.map(({ user_id }: { user_id: number }) => user_id)
  expect(authors).not.toContain(id)
  const reply = { content: 'After', parent_id: own.id }
  const refusals = await Promise.all([
    ravi.post(path, { content: 'After' }),
    ravi.post('/v1/songs/20481101/comments', reply),
    ravi.post('/v1/users/1001/follow'),
  ])
  expect(refusals.map(({ errorKey }) => errorKey)).toEqual(['BLOCKED', 'BLOCKED', 'BLOCKED'])
  // The like isn't among the refusals above. What matters here is only that it causes no unread
  // notification.
  await ravi.post(`/v1/songs/${song.id}/like`)
  expect(await unread()).toBe(left)
})
