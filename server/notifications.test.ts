/*
 * Tests notifications through the server's own interface: the list in the app, the notices of
 * finished songs, and pushes to a phone. The first two tests call a server object directly, while
 * the push test opens a real port because it needs a WebSocket. Likes come from simulated visits
 * by another user, sent through the control functions.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { WebSocket } from 'ws'
import { createLocalServer } from './app'
import { control, openPort, signIn } from './testing'

// Goes back to real time even if a test failed halfway, so that faked timers don't leak into the
// next one.
afterEach(() => void vi.useRealTimers())

it('adds a like as unread, without moving the entries of a list that the user is paging through', async () => {
  const server = createLocalServer({ log: () => {}, checkSignatures: false })
  const noor = await signIn(server)
  const list = async (query: string) =>
    (await noor.get(`/v1/notification-center?category=likes&page_size=5${query}`)).data

  const before = await list('')
  await control(server, 'visit', { by: 'ines', action: 'like' })
  // The second page is asked for with the first page's snapshot, after a like has come in between.
  const snapshot = `&snapshot_id=${before.pagination.snapshot_id}`
  const second = await list(`&page=2${snapshot}`)
  const ids = [...before.list, ...second.list].map(({ id }: { id: number }) => id)
  // Two pages of five entries have to give ten different ids. If the new like moved the list, the
  // last entry of page one would appear again on page two, and only nine would be left.
  expect(new Set(ids).size).toBe(10)

  const after = await list('')
  expect(after.list[0]).toMatchObject({ status: 0, presentation: { title: 'Inês Falcão' } })
  expect(after.unread_counts.categories.likes).toBe(before.unread_counts.categories.likes + 1)
  const read = await noor.post('/v1/notification-center/read-category', { category: 'likes' })
  expect(read.data.unread_counts.categories.likes).toBe(0)
})

it.each([
  { isWaiting: false, notices: ['“Rain” is ready. Come and listen.'] },
  { isWaiting: true, notices: [] },
])(
  'notifies users of a finished song unless they are waiting for it (waiting: $isWaiting)',
  async (scene) => {
    // Fakes only these two, so promises and the other timers go on working while the song is being
    // made.
    vi.useFakeTimers({ toFake: ['setTimeout', 'Date'] })
    const server = createLocalServer({ log: () => {}, checkSignatures: false })
    const ravi = await signIn(server, 'ravi')
    const order = { session_id: 's', title: 'Rain', lyrics: '[Verse]\nRain on the roof' }
    const answer = await server.fetch(
      new Request('http://localhost/agent/api/v1/music/generate', {
        method: 'POST',
        headers: { Authorization: `Bearer ${ravi.token}` },
        body: JSON.stringify(order),
      }),
    )
    const { task_id: id } = await answer.json()
    await vi.advanceTimersByTimeAsync(12_000)
    // Asking for the task 12 simulated seconds after the order is what counts as waiting here. The
    // list is then read at 22 seconds, when the other scene must already have its notice.
    if (scene.isWaiting) await ravi.get(`/v1/queue/${id}`)
    await vi.advanceTimersByTimeAsync(10_000)
    const { list } = (await ravi.get('/v1/notification-center?category=system')).data
    expect(list.map(({ text }: { text: string }) => text)).toEqual(scene.notices)
  },
)

it('sends a push in the language that the phone had when it was registered', async () => {
  const port = await openPort({ checkSignatures: false })
  const { token } = await port.control('sign-in')
  const phone = new WebSocket(`${port.address.replace('http', 'ws')}/simulation/push?cid=phone-1`)
  await new Promise((resolve) => phone.once('open', resolve))
  // The binding request carries the language. The visit below names none, so the Chinese text can
  // only come from what was kept for the phone.
  await fetch(`${port.address}/serv/api/v1/user/device/bind`, {
    method: 'POST',
    headers: { Authorization: `Bearer ${token}`, 'Accept-Language': 'zh-Hans' },
    body: JSON.stringify({ device_id: 'phone-1' }),
  })
  // Listens before the like is sent; a message that arrives without a listener would be gone, and
  // the test would hang.
  const message = new Promise<string>((resolve) =>
    phone.once('message', (data) => resolve(String(data))),
  )
  await port.control('visit', { by: 'ines', action: 'like' })
  expect(JSON.parse(await message)).toMatchObject({
    title: 'Inês Falcão',
    content: '赞了你的歌曲',
  })
  phone.close()
  await port.close()
})
