/*
 * Checks the name, type and key that `saveImage` gives a picture on Android, and how it treats the
 * answers of the photo album on iOS. The Android saving step and the album are spies, while the
 * iOS download runs on a stubbed `fetch` and puts a temporary file in `_downloads`. Toasts are
 * collected in `told`, so a test can tell which message the user saw, or that there was none.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import * as device from '@/runtime/device'
import { RuntimeError } from '@/runtime/error'
import * as feedback from '@/runtime/feedback'
import { listFolder, resetFiles } from '@/runtime/files'
import * as media from '@/runtime/media'
import * as publicFiles from './publicFiles'
import { FileSaveError } from './saveFailure'
import { saveImage } from './saveImage'

let restore = () => {}
const phone = (os: 'android' | 'ios') => (restore = device.setDeviceProfile({ os }))
const told: string[] = []

beforeEach(() => {
  // Empties the array in place, because the toast spy and the tests share it.
  told.length = 0
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.spyOn(feedback, 'showToast').mockImplementation((text) => void told.push(text))
})
afterEach(() => {
  restore()
  resetFiles()
  vi.unstubAllGlobals()
})

describe('on Android', () => {
  beforeEach(() => void phone('android'))

  // The extension is read without query and fragment, so `c.PNG?sign=1#x` gives png. One that
  // isn't in the list, such as heic, or a missing one becomes jpg, and the type follows from the
  // new name.
  it.each([
    { url: 'https://a.example/c.PNG?sign=1#x', type: 'image/png', extension: 'png' },
    { url: 'https://a.example/c.heic', type: 'image/jpeg', extension: 'jpg' },
    { url: 'https://a.example/d/token', type: 'image/jpeg', extension: 'jpg' },
  ])('saves $url as $type, and identifies it without its signature', async (picture) => {
    const save = vi.spyOn(publicFiles, 'savePublicFile').mockResolvedValue({} as never)
    expect(await saveImage(picture.url, 'A/B')).toBe(true)
    expect(save).toHaveBeenCalledWith(
      expect.objectContaining({
        displayName: expect.stringMatching(new RegExp(`^A_B_\\d+\\.${picture.extension}$`)),
        mimeType: picture.type,
        dedupeKey: `image:A_B:${picture.url.split(/[?#]/)[0]}`,
      }),
    )
  })

  it('shows why an image was not saved', async () => {
    vi.spyOn(publicFiles, 'savePublicFile').mockRejectedValue(new FileSaveError('NO_SPACE', 'full'))
    expect(await saveImage('https://a.example/c.png')).toBe(false)
    // The message of a `FileSaveError` is shown as it is. Another error would give the general
    // text.
    expect(told).toEqual(['full'])
  })
})

describe('on iOS', () => {
  beforeEach(() => {
    phone('ios')
    vi.stubGlobal('fetch', async () => new Response('picture'))
  })

  // Only a refusal has `asks`: it leads to the settings instead of a toast. The other two cases
  // end with one toast, for success or failure.
  it.each([
    { album: 'accepts the image', error: undefined, saved: true, asks: false },
    {
      album: 'denies access to the app',
      error: new RuntimeError('saveImageToAlbum:fail', { reason: 'refused' }),
      saved: false,
      asks: true,
    },
    { album: 'fails', error: new RuntimeError('saveImageToAlbum:fail'), saved: false, asks: false },
  ])('handles an album that $album', async ({ error, saved, asks }) => {
    const settings = vi.spyOn(device, 'openAppSettings').mockResolvedValue()
    vi.spyOn(feedback, 'showModal').mockResolvedValue({ confirmed: true, text: '' })
    const album = vi.spyOn(media, 'saveImageToAlbum')
    if (error) album.mockRejectedValue(error)
    else album.mockResolvedValue()
    expect(await saveImage('https://a.example/c.png', 'Porch Light!')).toBe(saved)
    // The space and the exclamation mark are removed from the name, not replaced.
    expect(album).toHaveBeenCalledWith(expect.stringMatching(/^_downloads\/PorchLight_\d+\.jpg$/))
    // The temporary file is deleted without being awaited, so the folder may still hold it when
    // `saveImage` resolves.
    await vi.waitFor(async () => expect(await listFolder('_downloads')).toEqual([]))
    expect([settings.mock.calls.length, told.length]).toEqual(asks ? [1, 0] : [0, 1])
  })
})
