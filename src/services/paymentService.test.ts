/*
 * Checks which plans getProducts offers in each build, with the server's answer replaced by a
 * fixed one. Each row sets the build through the device profile, feeds in either a catalog object
 * or the older plain list, and compares the ids that remain.
 */
import { expect, it, vi } from 'vitest'
import { setDeviceProfile } from '@/runtime/device'
import { apiClient } from './base/apiClient'
import { unwrap } from './base/unwrap'
import { paymentService } from './paymentService'

const plans = [
  { id: 1, type: 'subscription', code: 'month', has_continuous: true },
  { id: 2, type: 'subscription', code: 'month_single', has_continuous: true },
  { id: 3, type: 'subscription', code: 'year', has_continuous: false },
]

it.each([
  { channel: 'standard' as const, data: { subscriptions: plans }, offered: [1, 2, 3] },
  {
    channel: 'standard' as const,
    data: [...plans, { id: 4, type: 'credit_pack' }],
    offered: [1, 2, 3],
  },
  // This build can't sell plans that renew.
  { channel: 'overseas_direct' as const, data: { subscriptions: plans }, offered: [2, 3] },
  { channel: 'overseas_direct' as const, data: plans, offered: [2, 3] },
])('the build for $channel offers $offered of $data', async ({ channel, data, offered }) => {
  // The profile has to be set before getProducts runs, because the build is looked up during the
  // call.
  const putBack = setDeviceProfile({ os: 'android', channel })
  vi.spyOn(apiClient, 'get').mockResolvedValue({ status: 20000, data })
  const { subscriptions } = unwrap(await paymentService.getProducts())
  expect(subscriptions!.map(({ id }) => id)).toEqual(offered)
  putBack()
})
