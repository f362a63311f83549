/*
 * Runs the restoring of Play purchases against a fake store plugin and a mocked `apiClient.post`,
 * so that real code maps each server answer to a count. Two calls start together and must share
 * one run, which the identical result object and the single store call prove.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { replacePlugin } from '@/native'
import { setDeviceProfile } from '@/runtime/device'
import { storage } from '@/runtime/storage'
import { apiClient } from '../base/apiClient'
import { buildApiError } from '../base/apiError'
import { restoreGooglePlayPurchases } from './googlePlayPurchases'

afterEach(() => storage.clear())

it('has the server verify each purchase, and counts the results', async () => {
  setDeviceProfile({ os: 'android', channel: 'overseas_play', consent: 'given' })
  storage.set('auth_token', 'token')
  // `d` is left out on purpose: it gets a 404, which is final and counts as failed. `e` gets a
  // timeout, which may pass, so it counts as pending together with `b`. `c` is in no count.
  const states: Record<string, string> = { a: 'paid', b: 'pending', c: 'inactive', e: 'lost' }
  const post = vi.spyOn(apiClient, 'post').mockImplementation(async (_path, body) => {
    const state = states[(body as { purchase_token: string }).purchase_token]
    if (!state) throw buildApiError({ statusCode: 404 })
    if (state === 'lost') throw buildApiError({ errMsg: 'request:fail timeout' })
    return { status: 20000, data: { state } } as never
  })
  const purchases = ['a', 'b', 'c', 'd', 'e'].map((token) => ({ token, type: 'subs' }))
  const store = { restore: vi.fn((done) => done({ code: 'OK', purchases })) }
  const putBack = replacePlugin('QovaPlayPrices', store as never)

  const [first, second] = await Promise.all([
    restoreGooglePlayPurchases(),
    restoreGooglePlayPurchases(),
  ])
  expect(first).toEqual({
    restored: 1,
    pending: 2,
    failed: 1,
    error: 'Payment verification failed, please contact customer service',
  })
  expect(second).toBe(first)
  expect(store.restore).toHaveBeenCalledOnce()

  setDeviceProfile({ os: 'android', channel: 'standard', consent: 'given' })
  expect(await restoreGooglePlayPurchases()).toMatchObject({ restored: 0, failed: 1 })
  // Still five, one for each token: the standard channel is turned away before any request.
  expect(post).toHaveBeenCalledTimes(5)
  putBack()
})
