/*
 * Checks how facts about the phone enter the profile and come out again through the getters and
 * the permission calls. The address cases call the parser directly, while the other tests patch
 * the one profile that the whole module shares. What a test sets therefore lasts until the reset
 * that follows each test.
 */
import { afterEach, describe, expect, it, vi } from 'vitest'
import {
  getAppInfo,
  getDeviceProfile,
  getPermissionStatus,
  getSystemInfo,
  onDeviceProfileChange,
  readDeviceParameters,
  requestPermissions,
  resetDevice,
  setDeviceProfile,
} from '.'

afterEach(resetDevice)

describe('the device profile', () => {
  it.each([
    ['?os=ios&region=US&consent=given', { os: 'ios', region: 'US', consent: 'given' }],
    ['?api=23&memory=2048&level=0', { apiLevel: 23, memorySize: 2048, benchmarkLevel: 0 }],
    ['?without=qovaLiteFfmpeg,weixin', { without: ['qovaLiteFfmpeg', 'weixin'] }],
    [
      '?grant=CAMERA&deny=android.permission.RECORD_AUDIO',
      {
        permissions: {
          'android.permission.CAMERA': 'granted',
          'android.permission.RECORD_AUDIO': 'denied',
        },
      },
    ],
    ['?stage=360x640', { stage: '360x640' }],
    ['?os=amiga&stage=huge&textScale=x&link=os%3Dios', {}],
  ])('is read from the address parameters %s', (search, facts) => {
    // In the last case "amiga", "huge" and "x" are dropped, and the "os=ios" inside `link` is only
    // that parameter's value. A level of 0 is kept.
    expect(readDeviceParameters(search)).toEqual(facts)
  })

  it('fills in the defaults of the chosen system, and can be restored', () => {
    const told = vi.fn<() => void>()
    const stop = onDeviceProfileChange(told)
    setDeviceProfile({ region: 'DE' })
    const putBack = setDeviceProfile({ os: 'ios', region: 'US' })
    expect(getSystemInfo()).toMatchObject({ system: 'iOS 17.2', safeAreaInsets: { bottom: 34 } })
    expect(getAppInfo().androidBuild).toEqual({})
    putBack()
    expect(getDeviceProfile()).toMatchObject({ os: 'android', osVersion: '14', region: 'DE' })
    // Two patches and one undo. The undo removes `os`, which the first patch never set, and
    // returns `region` to "DE".
    expect(told).toHaveBeenCalledTimes(3)
    stop()
  })
})

describe('permissions', () => {
  it('are granted, refused or asked for as the profile says', async () => {
    setDeviceProfile({ permissions: { 'android.permission.RECORD_AUDIO': 'deniedAlways' } })
    const names = ['android.permission.RECORD_AUDIO', 'android.permission.CAMERA']
    // Must come before the request, which records "granted" for the camera.
    expect(await getPermissionStatus(names[1]!)).toBe('not determined')
    expect(await requestPermissions(names)).toEqual({
      granted: [names[1]],
      denied: [],
      deniedAlways: [names[0]],
    })
    expect(await getPermissionStatus(names[1]!)).toBe('authorized')
  })

  it('can only be requested on Android', async () => {
    setDeviceProfile({ os: 'ios' })
    await expect(requestPermissions(['CAMERA'])).rejects.toThrow('fail unsupported')
  })
})
