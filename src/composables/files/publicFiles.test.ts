/*
 * Drives `savePublicFile` from start to end with a fake export plugin on a simulated Android
 * phone. The fake keeps written files in a map, and the tests read the outcome from the number of
 * plugin calls and from the state of the result dialog. That state is shared by the whole module
 * and outlives a test, while the records, the map and the device profile are set up anew each
 * time.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { replacePlugin } from '@/native'
import { pluginFailure } from '@/native/failure'
import type { FileExportPlugin, PublicFileResult } from '@/native/qovaFileExport'
import { getDeviceProfile, setDeviceProfile } from '@/runtime/device'
import { createMemoryStore, useTextStore } from '@/runtime/storage'
import { downloadResult, redownloadFromResult } from './downloadResult'
import type { FileSaveProgress } from './fileProgress'
import { openPublicFile, type PublicFileSaveOptions, savePublicFile } from './publicFiles'

/** Files on the phone: the digest of their content by address. */
let phone: Map<string, string>
/**
 * The present content of the source, which also serves as its digest.
 */
let source: string
let restore: (() => void)[] = []

const save = vi.fn<FileExportPlugin['saveQovaPublicFile']>()

beforeEach(() => {
  useTextStore(createMemoryStore())
  phone = new Map()
  source = 'one'
  // Writes the present source under a new address and returns its digest, so a later change of
  // `source` leaves the written file as it was.
  save.mockReset().mockImplementation(async (request) => {
    const content_uri = `content://${phone.size}`
    phone.set(content_uri, source)
    const { display_name, mime_type, collection } = request
    const file = { display_name, mime_type, collection, content_uri, relative_path: '' }
    return { success: true, status: 'saved', ...file, bytes_written: 3, file_md5: source }
  })
  const plugin = {
    saveQovaPublicFile: save,
    // Answers for the source or for a written file, depending on the status. The error for a
    // missing file makes `verifyPublicFile` resolve with undefined.
    async verifyQovaPublicFile({ result }: { result: PublicFileResult }) {
      const isSource = result.status === 'source'
      const file_md5 = isSource ? source : phone.get(result.content_uri)
      if (!file_md5) throw new Error('gone')
      return { ...result, status: isSource ? 'source' : 'verified', file_md5 }
    },
    getQovaFileProgress: () => '{"phase":"preparing","bytesWritten":1,"totalBytes":3}',
    clearQovaFileProgress: () => {},
  } as Partial<FileExportPlugin> as FileExportPlugin
  // Collects the functions that undo each replacement; a test may add its own.
  restore = [replacePlugin('qovaFileExport', plugin), setDeviceProfile({ os: 'android' })]
})
afterEach(() => {
  restore.forEach((undo) => undo())
  vi.useRealTimers()
})

const song: PublicFileSaveOptions = {
  url: 'https://a.example/s.mp3?sign=1',
  displayName: 'A/B: "C"?.mp3',
  mimeType: 'audio/mpeg',
  collection: 'audio',
}

describe('a file that is saved twice', () => {
  it('is recognised under a newly signed link, and downloaded again only on request', async () => {
    await savePublicFile(song)
    expect([downloadResult.mode, downloadResult.file?.display_name]).toEqual([
      'completed',
      'A_B_C.mp3',
    ])
    // Only the signature differs, and it isn't part of the key. The record is found, and the
    // plugin isn't asked to write.
    await savePublicFile({ ...song, url: 'https://a.example/s.mp3?sign=2' })
    expect([save.mock.calls.length, downloadResult.mode]).toEqual([1, 'downloaded'])

    redownloadFromResult()
    expect(downloadResult.isVisible).toBe(false)
    // `redownloadFromResult` doesn't return the promise of the new download, so the test waits for
    // the dialog to open again.
    await vi.waitFor(() => expect(downloadResult.isVisible).toBe(true))
    expect([save.mock.calls.length, downloadResult.mode]).toEqual([2, 'completed'])
  })

  // A cleared phone fails the verification. A changed source passes it, but the digests "one" and
  // "two" differ. Both ways the old record is forgotten and the file written anew.
  it.each([
    { change: 'it was deleted', happens: () => phone.clear() },
    { change: 'its source has changed', happens: () => void (source = 'two') },
  ])('is written again when $change', async ({ happens }) => {
    // Only a local path has its source digest compared, so the link is removed.
    const fromPhone = { ...song, url: undefined, localPath: '/app/_doc/a.mp3' }
    await savePublicFile(fromPhone)
    happens()
    await savePublicFile(fromPhone)
    expect([save.mock.calls.length, downloadResult.mode]).toEqual([2, 'completed'])
  })
})

it('reports the progress, even if the listener throws', async () => {
  vi.useFakeTimers()
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  // Taken before the mock is replaced, because the slower version below hands over to it.
  const finish = save.getMockImplementation()!
  save.mockImplementation(async (request) => {
    // Longer than one polling interval of 200 ms but shorter than two, so the progress is read
    // exactly once.
    await new Promise((resolve) => setTimeout(resolve, 250))
    return finish(request)
  })
  const told: FileSaveProgress[] = []
  const saving = savePublicFile({
    ...song,
    onProgress(at) {
      told.push(at)
      throw new Error('a fault of the listener')
    },
  })
  await vi.advanceTimersByTimeAsync(250)
  await saving
  // The first report has no size yet and so no percentage. The poll gives 1 of 3 bytes, rounded
  // down to 33, and the end is reported as 100.
  expect(told.map(({ phase, percent }) => [phase, percent])).toEqual([
    ['preparing', undefined],
    ['preparing', 33],
    ['saved', 100],
  ])
})

it.each([
  { code: 'NO_SPACE', message: /storage/ },
  { code: 'NETWORK_ERROR', message: /connection/ },
  { code: 'ODD', message: /public directory/ },
])('fails with $code and a message, and shows no result', async ({ code, message }) => {
  save.mockRejectedValue(pluginFailure('raw', { success: false, error_code: code }))
  // The dialog may still hold the file of an earlier test, so the test checks that it stays the
  // same one instead of expecting none.
  const before = downloadResult.file
  await expect(savePublicFile(song)).rejects.toMatchObject({
    code,
    message: expect.stringMatching(message),
    result: { success: false },
  })
  expect(downloadResult.file).toBe(before)
})

it.each([
  { apiLevel: 28, saves: false },
  { apiLevel: 29, saves: true },
])('needs no storage permission on API level $apiLevel: $saves', async ({ apiLevel, saves }) => {
  // Copied, so that the refusal isn't written into the current profile's own permissions.
  const permissions = { ...getDeviceProfile().permissions }
  permissions['android.permission.WRITE_EXTERNAL_STORAGE'] = 'deniedAlways'
  restore.push(setDeviceProfile({ apiLevel, permissions }))
  // Turns a rejection into its code, so that one expectation covers both cases. Level 28 has to
  // ask and is refused, while 29 skips the question.
  const outcome = await savePublicFile(song).catch(({ code }) => code)
  expect(outcome).toEqual(saves ? expect.any(Object) : 'STORAGE_PERMISSION_REQUIRED')
})

it('does not open a file that was saved on another platform', () => {
  expect(openPublicFile({ ...downloadResult.file!, platform: 'ios' })).toBe(false)
})
