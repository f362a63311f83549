/*
 * Tests the shared conversation list against a fake server that cuts its pages from an array, and
 * checks what a failed rename returns. Deleting or adding a conversation shifts the later ones
 * across page borders, where paging by number could skip or repeat entries.
 */
import { expect, it, vi } from 'vitest'
import { sessionsApi } from '@/services/sessionsService'
import { buildApiError } from '@/services/base/apiError'
import { renewSession } from '../renewSession'
import { deleteHistorySession, renameSession, useSessionHistory } from './sessionList'

vi.mock('../renewSession', () => ({ renewSession: vi.fn<typeof renewSession>() }))

it('loads every conversation, even after one was deleted or added', async () => {
  let kept = Array.from({ length: 65 }, (_, index) => ({ session_id: `s${index}` }))
  vi.spyOn(sessionsApi, 'getRecent').mockImplementation(async (size = 20, page = 1) => ({
    status: 20000,
    data: { list: kept.slice((page - 1) * size, page * size) },
  }))
  vi.spyOn(sessionsApi, 'delete').mockImplementation(async (id) => {
    // Everything after s3 moves up one place, so the next page no longer starts where it did.
    kept = kept.filter(({ session_id }) => session_id !== id)
    return { status: 20000 } as never
  })
  const history = useSessionHistory()
  await history.refresh()
  await history.loadMore()
  await deleteHistorySession('s3')
  await history.loadMore()
  const shown = () => history.items.value.map(({ id }) => id)
  // Compares only as many entries as are loaded, since the end may not be reached yet.
  expect(shown()).toEqual(kept.slice(0, shown().length).map(({ session_id }) => session_id))

  kept.unshift({ session_id: 'new' })
  await history.refresh()
  while (!history.isEnd.value) await history.loadMore()
  expect(shown()).toEqual(kept.map(({ session_id }) => session_id))
})

it.each([
  { hasEnded: true, result: undefined },
  { hasEnded: false, result: false },
])('leaves a failure to the login if the session has ended: $hasEnded', async (run) => {
  vi.spyOn(console, 'warn').mockReturnValue()
  vi.spyOn(sessionsApi, 'rename').mockRejectedValue(buildApiError({ statusCode: 401 }))
  // The mocked answer alone decides the result here: true gives undefined, false gives false.
  vi.mocked(renewSession).mockReturnValue(run.hasEnded)
  expect(await renameSession('s1', 'Rain')).toBe(run.result)
})
