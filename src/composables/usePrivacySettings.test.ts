/*
 * Checks how changed privacy settings reach the server, and what the screen shows when saving
 * fails. The service calls are mocked, and the delay of 800 ms runs on fake timers. Failures
 * differ in what they leave behind: a refused change is undone, one that met an expired session is
 * kept for the next login, and one without an answer is undone until a reload shows what was
 * saved.
 */
import { afterEach, beforeEach, expect, it, type MockInstance, vi } from 'vitest'
import { retryFailed } from '@/runtime/network'
import { ApiError } from '@/services/base/apiError'
import { socialService } from '@/services/socialService'
import { writeAuthToken } from '@/utils/authToken'
import { useAuth } from './useAuth'
import { usePrivacySettings } from './usePrivacySettings'

const ok = (data = {}) => ({ status: 20000, data })
let update: MockInstance<typeof socialService.updatePrivacySettings>

beforeEach(() => {
  vi.useFakeTimers()
  update = vi.spyOn(socialService, 'updatePrivacySettings').mockResolvedValue(ok())
  vi.spyOn(socialService, 'getPrivacySettings').mockResolvedValue(ok({ likes_visible: false }))
  vi.spyOn(console, 'warn').mockImplementation(() => {})
})
afterEach(() => vi.useRealTimers())

it('sends several changes in one request, without the unchanged settings', async () => {
  const privacy = usePrivacySettings()
  // Ignored, as nothing is loaded yet; otherwise `likes_visible` would appear in the request
  // below.
  privacy.change('likes_visible', true)
  expect(privacy.settings.value).toBeNull()
  await privacy.load()
  privacy.change('following_visible', false)
  privacy.change('badge_wall_visible', false)
  await vi.advanceTimersByTimeAsync(800)
  expect(update.mock.calls).toEqual([[{ following_visible: false, badge_wall_visible: false }]])
})

it('reverts only the change that the server refused', async () => {
  const privacy = usePrivacySettings()
  await privacy.load()
  let refuse: (error: Error) => void = () => {}
  update.mockImplementationOnce(() => new Promise((_, reject) => (refuse = reject)))
  privacy.change('following_visible', false)
  // save() calls the service before it first waits, so `refuse` is already set when the next
  // change is made.
  const saved = privacy.save()
  privacy.change('playlists_visible', false)
  refuse(new Error('refused'))
  await saved
  expect(privacy.settings.value).toMatchObject({
    following_visible: true,
    playlists_visible: false,
    likes_visible: false,
  })
  // The failed save() starts the next one itself at its end, so this change goes out without
  // waiting 800 ms.
  expect(update).toHaveBeenLastCalledWith({ playlists_visible: false })
})

it('keeps changes when the session expires, and sends them after the next login', async () => {
  const { currentUser } = useAuth()
  const logIn = (token: string) => {
    writeAuthToken(token)
    currentUser.value = { id: 7, nickname: 'Noor', avatar: '' }
  }
  logIn('old')
  const privacy = usePrivacySettings()
  await privacy.load()
  update.mockRejectedValueOnce(new ApiError('Log in again', { status: 401 }))
  privacy.change('likes_visible', true)
  await privacy.save()
  expect(privacy.settings.value?.likes_visible).toBe(true)
  // The save() that follows the failure stops because the user is away, so the kept change isn't
  // sent again yet.
  expect(update).toHaveBeenCalledTimes(1)

  logIn('new')
  // With a change waiting, load() saves it instead of reading the settings.
  await privacy.load()
  expect(update.mock.calls[1]).toEqual([{ likes_visible: true }])
})

it('shows what the server has saved once it answers again', async () => {
  const privacy = usePrivacySettings()
  await privacy.load()
  update.mockRejectedValueOnce(new ApiError('Offline', { errMsg: 'request:fail' }))
  privacy.change('likes_visible', true)
  await privacy.save()
  expect(privacy.settings.value?.likes_visible).toBe(false)
  vi.mocked(socialService.getPrivacySettings).mockResolvedValue(ok({ likes_visible: true }))
  // The missing answer left the saved state unsure, which is why the settings are read again here.
  // The caller gets no promise for that, so the test has to wait for the result.
  retryFailed()
  await vi.waitFor(() => expect(privacy.settings.value?.likes_visible).toBe(true))
})
