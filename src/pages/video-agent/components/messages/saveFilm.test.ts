/*
 * Runs `saveFilm` once as an Android phone and once as an iPhone, since the two take separate
 * paths. The Android cases replace the permission question and the public folder. The iOS cases
 * replace the network and the album but use the real file functions, so that they can check that
 * the copy is gone. What the user is told is collected in `told`.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import * as publicFiles from '@/composables/files/publicFiles'
import * as purpose from '@/composables/media/permissionPurpose'
import * as device from '@/runtime/device'
import { RuntimeError } from '@/runtime/error'
import * as feedback from '@/runtime/feedback'
import { listFolder, resetFiles } from '@/runtime/files'
import * as media from '@/runtime/media'
import { saveFilm } from './saveFilm'

/**
 * Has both a query and a fragment, as the key for duplicates must lose both.
 */
const FILM = 'https://a.example/film.mp4?sign=1#t=0'
/**
 * Does nothing until `phone` replaces it with the function that undoes the device profile.
 */
let restore = () => {}
const phone = (os: 'android' | 'ios') => (restore = device.setDeviceProfile({ os }))
const told: string[] = []

beforeEach(() => {
  told.length = 0
  vi.spyOn(feedback, 'showToast').mockImplementation((text) => void told.push(text))
})
afterEach(() => {
  restore()
  resetFiles()
  vi.unstubAllGlobals()
})

describe('on Android', () => {
  it.each([
    { isAgreed: true, saves: 1 },
    { isAgreed: false, saves: 0 },
  ])('saves the film only if the user agrees: $isAgreed', async ({ isAgreed, saves }) => {
    phone('android')
    vi.spyOn(purpose, 'confirmPermissionPurpose').mockResolvedValue(isAgreed)
    const save = vi.spyOn(publicFiles, 'savePublicFile').mockResolvedValue({} as never)
    await saveFilm(FILM, 'Rain/Roof')
    expect(save).toHaveBeenCalledTimes(saves)
    // Without a save there is no last call to look at.
    if (!saves) return
    // The slash is replaced in the file name only. The key keeps the name as given.
    expect(save.mock.lastCall![0]).toMatchObject({
      displayName: 'Rain_Roof_QOVA.mp4',
      dedupeKey: 'director-video:Rain/Roof:https://a.example/film.mp4',
    })
  })
})

describe('on iOS', () => {
  beforeEach(() => void phone('ios'))

  it.each([
    { album: 'accepts the film', refusal: undefined, outcome: 'Saved to album' },
    {
      album: 'refuses access',
      refusal: new RuntimeError('saveVideoToAlbum:fail', { reason: 'refused' }),
      outcome: 'asked',
    },
    { album: 'fails', refusal: new RuntimeError('saveVideoToAlbum:fail'), outcome: 'rejected' },
  ])('deletes the downloaded copy if the album $album', async ({ refusal, outcome }) => {
    vi.stubGlobal('fetch', async () => new Response('film'))
    vi.spyOn(feedback, 'showModal').mockImplementation(async () => {
      told.push('asked')
      return { confirmed: false, text: '' }
    })
    const album = vi.spyOn(media, 'saveVideoToAlbum')
    if (refusal) album.mockRejectedValue(refusal)
    else album.mockResolvedValue()
    // Turns a rejection into an entry in `told`, so that one comparison covers all three endings
    // and also shows that nothing else was reported.
    await saveFilm(FILM, 'Rain').catch(() => told.push('rejected'))
    expect(told).toEqual([outcome])
    const [copy] = album.mock.lastCall!
    const folder = copy.slice(0, copy.lastIndexOf('/'))
    // `saveFilm` doesn't wait for the deletion, so the folder may still hold the copy for a moment
    // after it returns.
    await vi.waitFor(async () => expect(await listFolder(folder)).toEqual([]))
  })

  // The download comes before the `try` block, so its error reaches the caller directly.
  it('rejects if the film cannot be downloaded', async () => {
    vi.stubGlobal('fetch', async () => new Response('gone', { status: 404 }))
    await expect(saveFilm(FILM, 'Rain')).rejects.toThrow('404')
  })
})
