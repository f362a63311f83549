/*
 * Checks which packages the app refuses to download or install. The install cases replace the
 * native plugin and write a small file, then run the real `installUpdateApk` against the identity
 * that the plugin reports. The download cases make sure that a bad address is rejected before any
 * request.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { replacePlugin } from '@/native'
import { setDeviceProfile } from '@/runtime/device'
import { writeFile } from '@/runtime/files'
import * as http from '@/runtime/http/download'
import { resetRuntime } from '@/runtime/testing'
import { downloadUpdateApk, installUpdateApk } from './updateApk'

const own = { packageName: 'com.orvel.qova', certificateSha256: 'ab12' }

beforeEach(() => {
  resetRuntime()
  setDeviceProfile({ os: 'android', consent: 'given' })
})

describe('a downloaded package', () => {
  it.each([
    { of: 'the app itself', found: { ...own, certificateSha256: 'AB12' }, isInstalled: true },
    { of: 'another app', found: { ...own, packageName: 'com.example.other' } },
    { of: 'another signer', found: { ...own, certificateSha256: 'cd34' } },
    { of: 'an unknown source', found: undefined },
  ])('is only installed if it is the app’s own: $of', async ({ found, isInstalled = false }) => {
    const start = vi.fn<() => boolean>(() => true)
    replacePlugin('qovaApkInstaller', {
      startAndroidApkInstall: start,
      inspectAndroidApk: () => found,
      getRunningAppIdentity: () => own,
    })
    // Without a file, the install would end at the size check and never reach the identity check.
    await writeFile('_doc/qova-app-update.apk', 'package')
    const end = await installUpdateApk().then(
      () => true,
      () => false,
    )
    // Expects [true, 1] for the own package and [false, 0] for the others.
    expect([end, start.mock.calls.length]).toEqual([isInstalled, Number(isInstalled)])
  })
})

it.each(['http://media.qova.example/qova.apk', 'file:///sdcard/qova.apk', '', undefined])(
  'a package from %s isn’t downloaded',
  async (address) => {
    const download = vi.spyOn(http, 'download')
    await expect(downloadUpdateApk(address)).rejects.toThrow()
    expect(download).not.toHaveBeenCalled()
  },
)
