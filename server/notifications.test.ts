import { expect, it } from 'vitest'
import { createLocalServer } from './app'
import { control, signIn } from './testing'

it('tells of a like, keeps the pages of a list that is being read, and counts what is unread', async () => {
  const server = createLocalServer({ log: () => {}, checkSignatures: false })
  const noor = await signIn(server)
  const list = async (query: string) =>
    (await noor.get(`/v1/notification-center?category=likes&page_size=5${query}`)).data

  const before = await list('')
  await control(server, 'visit', { by: 'ines', action: 'like' })
  const snapshot = `&snapshot_id=${before.pagination.snapshot_id}`
  const second = await list(`&page=2${snapshot}`)
  const ids = [...before.list, ...second.list].map(({ id }: { id: number }) => id)
  expect(new Set(ids).size).toBe(10)

  const after = await list('')
  expect(after.list[0]).toMatchObject({ status: 0, presentation: { title: 'Inês Falcão' } })
  expect(after.unread_counts.categories.likes).toBe(before.unread_counts.categories.likes + 1)
  const read = await noor.post('/v1/notification-center/read-category', { category: 'likes' })
  expect(read.data.unread_counts.categories.likes).toBe(0)
})
