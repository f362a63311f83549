/*
 * Takes a reference sound through picking, uploading and adding to the library, and checks what a
 * failure and a cancellation leave behind. The stubs of all three steps succeed unless a test
 * overrides them. The `take` callback shows whether the sound has reached the song.
 */
import { effectScope } from 'vue'
import { beforeEach, expect, it, vi } from 'vitest'
import { pickFiles } from '@/composables/media/pickFiles'
import { buildApiError } from '@/services/base/apiError'
import { mediaLibraryService } from '@/services/mediaLibraryService'
import { uploadFile } from '@/services/uploadService'
import type { AudioUploadMeta } from '@/utils/audioKind'
import type { ReferenceAudio } from './useQuickCreate'
import { useReferenceUpload } from './useReferenceUpload'

// Without a factory, the functions of these modules become stubs that return undefined, so
// beforeEach has to give them results.
vi.mock('@/composables/media/pickFiles')
vi.mock('@/services/uploadService')

const hum = { id: 'a', type: 'audio' as const, file: '_tmp/hum.m4a', name: 'hum.m4a', duration: 9 }
const meta = { audio_kind: 'unknown', license_confirmed: true } as AudioUploadMeta
const item = { id: 31, type: 'audio' as const, url: 'https://s.example/hum.m4a', name: 'hum.m4a' }
const create = vi.fn<typeof mediaLibraryService.create>()
const take = vi.fn<(audio: ReferenceAudio) => void>()

beforeEach(() => {
  vi.spyOn(console, 'warn').mockReturnValue()
  vi.mocked(pickFiles).mockReset().mockResolvedValue([hum])
  vi.mocked(uploadFile).mockReset().mockResolvedValue(item.url)
  create.mockReset().mockResolvedValue({ status: 20000, data: item })
  vi.spyOn(mediaLibraryService, 'create').mockImplementation(create)
  const nothing = { status: 20000, data: { list: [] } }
  vi.spyOn(mediaLibraryService, 'list').mockResolvedValue(nothing)
  take.mockReset()
})

it('a retry continues at the step that failed', async () => {
  // Fails at the library, after the upload has given its address.
  create.mockRejectedValueOnce(buildApiError({ statusCode: 503 }))
  // The composable cleans up when its scope ends, so it needs a scope in place of a component.
  const upload = effectScope().run(() => useReferenceUpload(take))!
  await upload.pick(meta)
  expect([upload.canRetry.value, upload.error.value]).toEqual([
    true,
    expect.stringMatching('try again'),
  ])
  await upload.retry()
  // One upload for two runs: the retry found the address and went straight to the library.
  expect(uploadFile).toHaveBeenCalledOnce()
  expect(create.mock.lastCall![0]).toMatchObject({ url: item.url, audio_kind: 'unknown' })
  expect(take).toHaveBeenCalledWith(expect.objectContaining({ kind: 'media', id: 31 }))
  expect(upload.canRetry.value).toBe(false)
})

it('a cancelled upload adds nothing to the library or the song', async () => {
  const upload = effectScope().run(() => useReferenceUpload(take))!
  // Cancels during the upload and still returns an address, like an upload that finishes just too
  // late. The check after the await has to stop the run.
  vi.mocked(uploadFile).mockImplementation(async (_file, _scope, _onProgress, options) => {
    upload.cancel()
    expect(options!.signal!.aborted).toBe(true)
    return item.url
  })
  await upload.pick(meta)
  expect(create).not.toHaveBeenCalled()
  expect([take.mock.calls, upload.isUploading.value]).toEqual([[], false])
})
