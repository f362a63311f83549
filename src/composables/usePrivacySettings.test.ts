import { afterEach, beforeEach, expect, it, type MockInstance, vi } from 'vitest'
import { socialService } from '@/services/socialService'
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

it('sends several switches as one request, with nothing that was not touched', async () => {
  const privacy = usePrivacySettings()
  privacy.change('likes_visible', true)
  expect(privacy.settings.value).toBeNull()
  await privacy.load()
  privacy.change('following_visible', false)
  privacy.change('badge_wall_visible', false)
  await vi.advanceTimersByTimeAsync(800)
  expect(update.mock.calls).toEqual([[{ following_visible: false, badge_wall_visible: false }]])
})

it('takes back only what was refused', async () => {
  const privacy = usePrivacySettings()
  await privacy.load()
  let refuse: (error: Error) => void = () => {}
  update.mockImplementationOnce(() => new Promise((_, reject) => (refuse = reject)))
  privacy.change('following_visible', false)
  const saved = privacy.save()
  privacy.change('playlists_visible', false)
  refuse(new Error('refused'))
  await saved
  expect(privacy.settings.value).toMatchObject({
    following_visible: true,
    playlists_visible: false,
    likes_visible: false,
  })
  expect(update).toHaveBeenLastCalledWith({ playlists_visible: false })
})
