// @vitest-environment jsdom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { resetRuntime } from '@/runtime/testing'
import { setDeviceProfile } from '@/runtime/device'
import { apiClient } from './base/apiClient'
import { createVideoProject, getVideoAgentAccess } from './videoAgent'

// The device determines the client type "android_app" that the tests below expect. `void` drops
// the result, since Vitest would run a returned function as cleanup.
beforeEach(() => void setDeviceProfile({ os: 'android' }))
afterEach(() => {
  vi.restoreAllMocks()
  resetRuntime()
})

/**
 * `enabled` is false on purpose: `allowed` alone decides, and such an answer is returned
 * unchanged.
 */
const open = { enabled: false, allowed: true, platform: 'android_app' }

// The text "true" fails the strict comparison with `true`, and both flags become false.
it.each([
  ['a clear yes', open, open],
  ['a yes as text', { ...open, allowed: 'true' }, { allowed: false, enabled: false }],
  ['no data', undefined, { allowed: false, platform: 'android_app' }],
])('allows the director only after a clear yes: %s', async (_what, data, access) => {
  vi.spyOn(apiClient, 'get').mockResolvedValue({ status: 20000, data } as never)
  expect(await getVideoAgentAccess()).toMatchObject(access)
})

it('keeps the director closed if the server doesn’t answer', async () => {
  vi.spyOn(console, 'warn').mockReturnValue()
  // A plain `Error` isn't treated as temporary here, so the access resolves as closed instead of
  // rejecting.
  vi.spyOn(apiClient, 'get').mockRejectedValue(new Error('timeout'))
  expect(await getVideoAgentAccess()).toMatchObject({ allowed: false })
})

it('sends the app’s real client type, whatever the caller passes', async () => {
  const post = vi.spyOn(apiClient, 'post').mockResolvedValue({ status: 20000 } as never)
  await createVideoProject({ session_id: 'video-1', client_type: 'other' } as never)
  // The client type is spread in last and so replaces the caller's "other".
  expect(post.mock.lastCall?.[1]).toEqual({ session_id: 'video-1', client_type: 'android_app' })
})
