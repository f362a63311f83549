/*
 * Checks what a save hands over or leaves behind, what the call resolves or rejects with, and that
 * the listener hears an outcome once. On Android the saving step is a spy with a fixed answer, so
 * the request built for it is what counts. On iOS the download runs on a stubbed `fetch`, and the
 * result is read back from the document folder. The listener and the files are shared between the
 * tests, so both are reset before each one.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { setDeviceProfile } from '@/runtime/device'
import * as feedback from '@/runtime/feedback'
import { listFolder, readText, resetFiles } from '@/runtime/files'
import * as publicFiles from './publicFiles'
import { type DownloadResultReport, qovaSaveFile } from './saveFile'

let restore = () => {}
const phone = (os: 'android' | 'ios') => (restore = setDeviceProfile({ os }))
const report = vi.fn<(report: DownloadResultReport) => void>()

beforeEach(() => {
  // Besides the counted calls, this drops the rejection that one test sets on the shared listener.
  report.mockReset()
  resetFiles()
  // An unconfirmed dialog ends the iOS path after the save, before the Files app would be opened.
  vi.spyOn(feedback, 'showModal').mockResolvedValue({ confirmed: false, text: '' })
})
afterEach(() => {
  restore()
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
})

const saved: publicFiles.PublicFileResult = {
  ...{ success: true, status: 'saved', content_uri: 'content://1', display_name: 'a.lrc' },
  ...{ mime_type: 'text/plain', collection: 'download', relative_path: 'Download/QOVA/' },
  ...{ bytes_written: 5, file_md5: '', http_status: 0 },
}

describe('on Android', () => {
  // `void` drops the restore function, which Vitest would otherwise run as a second cleanup.
  beforeEach(() => void phone('android'))

  it('identifies a text by a hash of its content', async () => {
    const save = vi.spyOn(publicFiles, 'savePublicFile').mockResolvedValue(saved)
    const words = { fileName: 'My song', extension: 'lrc', appendTimestamp: false }
    const file = await qovaSaveFile({ ...words, content: 'abc', onDownloadResult: report })
    // The space in the name becomes an underscore. The key joins the extension, the cleaned name
    // and the hash of the text, so that a changed text isn't taken for the same file.
    expect(save).toHaveBeenCalledWith(
      expect.objectContaining({
        textContent: 'abc',
        displayName: 'My_song.lrc',
        dedupeKey: 'qova:lrc:My_song:1a47e90b',
      }),
    )
    expect(file).toMatchObject({ platform: 'android', content_uri: 'content://1' })
    // The `http_status` of 0 is reported as undefined, while the 5 written bytes become
    // `fileSize`.
    expect(report).toHaveBeenCalledExactlyOnceWith(
      expect.objectContaining({
        ...{ status: 'success', fileSize: 5, httpStatus: undefined },
        extra: expect.objectContaining({ delivery: 'android_public_mediastore' }),
      }),
    )
  })

  it('reports a failure once, and rejects with it even if the listener fails', async () => {
    const failure = new Error('full')
    vi.spyOn(publicFiles, 'savePublicFile').mockRejectedValue(failure)
    vi.spyOn(console, 'warn').mockImplementation(() => {})
    // The reporter catches this rejection and only warns, so the caller still gets the failure of
    // the save, as the same object.
    report.mockRejectedValue(new Error('a fault of the listener'))
    const saving = qovaSaveFile({
      url: 'https://a.example/s',
      extension: 'mp3',
      onDownloadResult: report,
    })
    await expect(saving).rejects.toBe(failure)
    expect(report).toHaveBeenCalledExactlyOnceWith(
      expect.objectContaining({
        ...{ status: 'failed', reasonCode: 'CLIENT_DOWNLOAD_FAILED', reasonMessage: 'full' },
        startedAt: expect.stringMatching(/^\d{4}-.+\.\d{3}Z$/),
      }),
    )
  })
})

describe('on iOS', () => {
  beforeEach(() => void phone('ios'))
  const song = {
    ...{ url: 'https://a.example/s', fallbackUrl: 'https://b.example/s', extension: 'mp3' },
    ...{ fileName: 'Song', appendTimestamp: false, onDownloadResult: report },
  }

  it('uses the second address if the first returns a web page', async () => {
    vi.stubGlobal('fetch', async (url: string) =>
      url.startsWith('https://a.')
        ? new Response('<html>', { headers: { 'content-type': 'text/html' } })
        : new Response('sound', { headers: { 'content-type': 'audio/mpeg' } }),
    )
    // On iOS a success resolves with undefined too, so the stored file and the report have to
    // prove it.
    expect(await qovaSaveFile(song)).toBeUndefined()
    expect(await readText('_documents/QOVA/Song.mp3')).toBe('sound')
    expect(report).toHaveBeenCalledExactlyOnceWith(
      expect.objectContaining({ status: 'success', httpStatus: 200 }),
    )
  })

  it('leaves no file behind if both addresses fail', async () => {
    vi.stubGlobal('fetch', async () => new Response('', { status: 404 }))
    await expect(qovaSaveFile(song)).rejects.toMatchObject({ code: 'NETWORK_ERROR' })
    expect(report).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ status: 'failed' }))
    // The download fails before anything is written, so the folder doesn't exist. This relies on
    // the reset, as the test above creates it.
    await expect(listFolder('_documents/QOVA')).rejects.toThrow('no such file')
  })
})

// The arguments are checked before the reporter is made, so the listener hears nothing.
it('rejects a call without content or address', async () => {
  await expect(qovaSaveFile({ extension: 'txt', onDownloadResult: report })).rejects.toThrow()
  expect(report).not.toHaveBeenCalled()
})
