/*
 * Checks the list of saved audio files through storage: one record for each song and format, the
 * latest in front, and a limit on its length. Storage is emptied before each test, and the check
 * of the file itself is replaced, so that a file can be present, changed or gone.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import type { SavedFileInfo } from '@/composables/files/downloadResult'
import * as publicFiles from '@/composables/files/publicFiles'
import { storage } from '@/runtime/storage'
import {
  checkLocalDownloadRecord,
  readLocalDownloadRecords,
  saveLocalDownloadRecord,
  songAudioFileName,
} from './localDownloads'

const file: SavedFileInfo = {
  ...{ platform: 'android', content_uri: 'content://1', local_path: '', display_name: 'a.mp3' },
  ...{ mime_type: 'audio/mpeg', collection: 'audio', relative_path: 'Music/QOVA/' },
  ...{ bytes_written: 5, file_md5: 'old' },
}
const keys = () => readLocalDownloadRecords().map(({ song_id, type }) => `${song_id}.${type}`)

beforeEach(() => storage.clear())

it('keeps one record for each song and format, the newest in front, and a thousand at most', () => {
  storage.set('qova_local_download_records_v1', 'broken')
  saveLocalDownloadRecord({ songId: 1, type: 'mp3', file })
  saveLocalDownloadRecord({ songId: 1, type: 'wav', file })
  saveLocalDownloadRecord({ songId: 1, type: 'mp3', file })
  expect(keys()).toEqual(['1.mp3', '1.wav'])
  const [record] = readLocalDownloadRecords()
  // The ids run from 2 to 1001. Saving song 1 makes 1001 records, and the cut to 1000 drops song
  // 1001, so song 1000 ends up last.
  const many = Array.from({ length: 1000 }, (_, index) => ({ ...record, song_id: index + 2 }))
  storage.set('qova_local_download_records_v1', many)
  saveLocalDownloadRecord({ songId: 1, type: 'mp3', file })
  expect([keys().length, keys()[0], keys().at(-1)]).toEqual([1000, '1.mp3', '1000.mp3'])
})

it('removes the record of a missing file, even while another file is being checked', async () => {
  for (const type of ['mp3', 'wav'] as const) saveLocalDownloadRecord({ songId: 1, type, file })
  const changed = { ...file, success: true, status: 'verified' as const, file_md5: 'new' }
  // The MP3 is gone and the WAV has a new checksum. Both checks look up their record before either
  // answer arrives, so writing back a list read before the check would restore the MP3's record.
  vi.spyOn(publicFiles, 'verifyPublicFile').mockImplementation(async (known) =>
    (known as { type?: string }).type === 'wav' ? changed : undefined,
  )
  const [mp3, wav] = await Promise.all([
    checkLocalDownloadRecord({ songId: 1, type: 'mp3' }),
    checkLocalDownloadRecord({ songId: 1, type: 'wav' }),
  ])
  expect(mp3).toEqual({ state: 'missing' })
  expect(wav).toMatchObject({ state: 'current_valid', record: { file_md5: 'new', song_id: 1 } })
  expect(keys()).toEqual(['1.wav'])
  expect(await checkLocalDownloadRecord({ songId: 1, type: 'mp3' })).toEqual({ state: 'none' })
})

it.each([
  { title: ' Tin Roof ', name: 'Tin Roof_QOVA_7' },
  { title: ' ', name: '音乐作品_QOVA_7' },
])('names the file of the song $title', ({ title, name }) => {
  expect(songAudioFileName(title, 7)).toBe(name)
})
