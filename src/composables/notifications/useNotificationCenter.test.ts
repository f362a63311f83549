/*
 * Runs the notification center on spied API methods, with a user set and an effect scope instead
 * of a component. Both tests load rows and acknowledge them, then check the status of the rows:
 * the first with an answer that arrives late, the second with a server that fails at first.
 */
import { effectScope } from 'vue'
import { beforeEach, expect, it, vi } from 'vitest'
import {
  notificationCenterApi as api,
  type NotificationRecord,
  type UnreadCounts,
} from '@/services/notificationCenterApi'
import { useAuth } from '../useAuth'
import { useNotificationCenter } from './useNotificationCenter'

const ok = <T>(data: T) => ({ status: 20000, data })
const counts = (likes: number): UnreadCounts => ({
  total: likes,
  categories: { likes, follows: 0, comments: 0, system: 0 },
})
const record = (id: number, more = {}) => ({ id, status: 0, ...more }) as NotificationRecord
const page = (list: NotificationRecord[]) =>
  ok({ list, pagination: { total: 2, has_more: false }, unread_counts: counts(2) })

/**
 * `run` returns undefined only for a scope that was stopped, which can't be the case for a new
 * one, hence the `!`.
 */
const open = () => effectScope().run(() => useNotificationCenter(() => true))!

beforeEach(() => {
  useAuth().currentUser.value = { id: 7, nickname: 'Noor', avatar: '' }
  vi.spyOn(console, 'warn').mockImplementation(() => {})
})

it('marks the shown rows as read, and ignores unread counts that were requested before', async () => {
  vi.spyOn(api, 'list').mockResolvedValue(page([record(1), record(2)]))
  vi.spyOn(api, 'markCategoryRead').mockResolvedValue(ok({ unread_counts: counts(0) }))
  let answer: (value: ReturnType<typeof ok<UnreadCounts>>) => void = () => {}
  // The promise runs its callback at once, so `answer` is the real resolver before the center asks
  // for counts. The request then stays open until the test answers it.
  vi.spyOn(api, 'unreadCounts').mockReturnValue(new Promise((resolve) => (answer = resolve)))
  const center = open()
  const asked = center.refreshCounts()
  await center.refresh()
  await center.acknowledge()
  // This answer still says 2, but it was asked for before the rows were marked. The total must
  // stay at the 0 that came with `markCategoryRead`.
  answer(ok(counts(2)))
  await asked
  expect(center.unreadCounts.value.total).toBe(0)
  expect(center.lists.likes.items.value.map(({ status }) => status)).toEqual([1, 1])
})

it('keeps rows unread that the server could not mark, and tries again', async () => {
  vi.spyOn(api, 'list').mockResolvedValue(page([record(1)]))
  // The call resolves, so the failure can be told only from the status in the answer.
  const mark = vi.spyOn(api, 'markCategoryRead').mockResolvedValue({ status: 50000 } as never)
  const center = open()
  await center.refresh()
  await center.acknowledge()
  mark.mockResolvedValue(ok({ unread_counts: counts(0) }))
  expect(center.lists.likes.items.value[0]!.status).toBe(0)
  // Nothing is loaded in between, so this second attempt has to work with the rows that the center
  // already holds.
  await center.acknowledge()
  expect(center.lists.likes.items.value[0]!.status).toBe(1)
  expect(center.unsynced.value).toBeUndefined()
})
