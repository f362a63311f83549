/*
 * Checks how a window of history is put together from pages, and how older messages are merged
 * into those already shown. A fake server cuts pages from a fixed range of numbered messages and
 * logs the size of each request, so the tests can compare both the messages found and the requests
 * it took. Its answers can be altered per call to imitate failures and faulty paging.
 */
import { expect, it } from 'vitest'
import type { HistoryPage } from '@/services/sessionsService'
import type { ChatMessage } from '@/utils/chat/types'
import { fetchHistoryWindow, mergeOlderMessages } from './chatHistoryWindow'

const SIZE = 260

/** A server with the messages 1 to 260 that records its requests. */
function server(
  change: (page: HistoryPage, call: number) => Partial<HistoryPage> | void = () => {},
) {
  const asked: number[] = []
  const fetchPage = async (limit: number, before = SIZE + 1, song?: number) => {
    asked.push(limit)
    // The cursor is exclusive: with limit 10 and no cursor, `before` is 261 and the page holds 251
    // to 260. Near the start, cursor 51 with limit 100 gives just 1 to 50.
    const first = Math.max(1, before - limit)
    const page: HistoryPage = {
      session_id: 's',
      messages: Array.from({ length: before - first }, (_, index) => ({ id: first + index })),
      has_more: first > 1,
      next_cursor: first,
      anchor: song ? { message_id: song, song_id: song } : null,
    }
    // The fields returned by `change` override the regular page. `call` counts from 1, and a throw
    // in `change` rejects the request.
    return { status: 20000, data: { ...page, ...change(page, asked.length) } }
  }
  return { asked, fetchPage }
}

const request = { sessionId: 's', current: () => true }

// The pages start at 251, 151, 51 and 1. Song 12 therefore needs all four, while message 200 is
// already covered by the second.
it.each([
  { what: 'the newest messages', from: {}, asked: [10], first: 251 },
  {
    what: 'all messages back to the requested song',
    from: { songId: 12 },
    asked: [10, 100, 100, 100],
    first: 1,
  },
  {
    what: 'all messages back to the oldest one of the previous load',
    from: { oldestMessageId: 200 },
    asked: [10, 100],
    first: 151,
  },
])('loads $what', async ({ from, asked, first }) => {
  const { fetchPage, ...calls } = server()
  const found = await fetchHistoryWindow(fetchPage, { ...request, ...from })
  expect(calls.asked).toEqual(asked)
  expect(found!.messages.map(({ id }) => id)).toEqual(
    Array.from({ length: SIZE - first + 1 }, (_, index) => first + index),
  )
})

it('keeps the newest messages when older ones fail to load', async () => {
  const { fetchPage } = server((_, call) => {
    if (call > 1) throw new Error('offline')
  })
  const found = await fetchHistoryWindow(fetchPage, { ...request, songId: 12 })
  expect(found).toMatchObject({ anchor: null, notice: expect.stringContaining('Older messages') })
  expect(found!.messages).toHaveLength(10)
})

it.each([
  { what: 'answers for another conversation', change: () => ({ session_id: 'other' }) },
  { what: 'sends the same cursor again', change: () => ({ next_cursor: 251, has_more: true }) },
])('gives up on a server that $what', async ({ change }) => {
  const { fetchPage } = server(change)
  await expect(fetchHistoryWindow(fetchPage, { ...request, songId: 12 })).rejects.toThrow()
})

it('keeps each message once, even if both the app and the history have it', () => {
  const message = (id: string, requestId = '', role = 'user') =>
    ({ id, requestId, role }) as ChatMessage
  const existing = [message('live', 'turn'), message('history-9')]
  const older = [
    message('history-1'),
    message('history-1'),
    message('history-8', 'turn'),
    message('history-7', 'turn', 'qova'),
    message('history-9'),
  ]
  // `history-8` gives way to `live`, which has the same request and role. `history-7` shares the
  // request but has another role, so it stays. An empty request id matches nothing, or `history-1`
  // would be lost to `history-9`.
  const ids = mergeOlderMessages(existing, older).map(({ id }) => id)
  expect(ids).toEqual(['history-1', 'history-7', 'live', 'history-9'])
})
