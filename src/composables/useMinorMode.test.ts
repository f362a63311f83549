/*
 * Checks which pages minor mode lets through, how the configuration overrides the stored state,
 * and how an answer of the server changes it. The tests share the one module-wide state, so it is
 * set to enabled before each test and the configuration override is removed after it.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { setDeviceProfile } from '@/runtime/device'
import { resetRuntime } from '@/runtime/testing'
import { minorModeService } from '@/services/minorModeService'
import { isAllowedForMinors } from './navigation/navigationGuards'
import { useConfig } from './useConfig'
import { saveMinorModeState, useMinorMode } from './useMinorMode'

const { isEnabled, syncStatus, state } = useMinorMode()

beforeEach(() => {
  resetRuntime()
  setDeviceProfile({ os: 'android', consent: 'given' })
  saveMinorModeState({ enabled: true })
})
afterEach(() => useConfig().updateConfig({ minor_mode_runtime: undefined }))

describe('minor mode', () => {
  // The query and a missing leading slash make no difference. A longer path passes only if it goes
  // on after a slash, so `detail/lyrics` is allowed and `details` is not.
  it.each([
    ['/pages/index/index?launch_ad=1', true],
    ['pages/song/detail?id=7', true],
    ['/pages/song/detail/lyrics', true],
    ['/pages/song/details', false],
    ['/pages/mine/index', false],
  ])('allows the page %s: %s', (url, opens) => {
    expect(isAllowedForMinors(url)).toBe(opens)
  })

  it('is off while the configuration does not support it, but keeps its state', () => {
    expect(isEnabled.value).toBe(true)
    useConfig().updateConfig({ minor_mode_runtime: { enabled: false } })
    expect(isEnabled.value).toBe(false)
    expect(state.value.enabled).toBe(true)
  })

  it.each([
    { status: 20000, enabled: false },
    { status: 50000, enabled: true }, // a refusal tells nothing
  ])('is on after an answer with the status $status: $enabled', async ({ status, enabled }) => {
    const ask = vi.spyOn(minorModeService, 'status')
    ask.mockResolvedValue({ status, data: { enabled: false } })
    // The second call finds the first one running and returns without asking the server.
    await Promise.all([syncStatus(), syncStatus()])
    expect(isEnabled.value).toBe(enabled)
    expect(ask).toHaveBeenCalledOnce()
  })
})
