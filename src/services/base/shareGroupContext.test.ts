/*
 * Sends three posts through the real API client over a mocked transport and reads `share_group_id`
 * from each body that went out.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { request } from '@/runtime/http'
import { storage } from '@/runtime/storage'
import { apiClient } from './apiClient'

vi.mock('@/runtime/http', () => ({ request: vi.fn<typeof request>() }))

afterEach(() => vi.useRealTimers())

it('sends the chat group from which a song was opened, until it expires', async () => {
  vi.useFakeTimers()
  vi.mocked(request).mockResolvedValue({ statusCode: 200, headers: new Headers(), data: {} })
  const key = 'qova_wechat_group_share_context_v1'
  const group = { group_id: 'g', context_token: 't'.repeat(32), expires_at: Date.now() + 1000 }
  // `readShareGroupContext` looks into the storage once and then keeps the result, so the group
  // must be stored before the first send.
  storage.set(key, JSON.stringify(group))

  const send = (options = {}) => apiClient.post('/agent/api/x', { share_group_id: 'mine' }, options)
  await send()
  await send({ skipCommonParams: true })
  // The group lasts 1000 ms, and `expiresAt <= now` already counts as expired, so this exact step
  // ends it. The third body then keeps 'mine' and the stored entry is gone.
  vi.advanceTimersByTime(1000)
  await send()

  const bodies = vi.mocked(request).mock.calls.map(([call]) => JSON.parse(call.body as string))
  expect(bodies.map((body) => body.share_group_id)).toEqual(['g', 'mine', 'mine'])
  expect(storage.get(key)).toBeUndefined()
})
