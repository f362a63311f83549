/** The songs' MP3 and WAV files on this phone, which can be opened offline. Android only. */
import type { SavedFileInfo } from '@/composables/files/downloadResult'
import { verifyPublicFile } from '@/composables/files/publicFiles'
import { storage } from '@/runtime/storage'
import { recordOf } from '@/utils/serverFields'

export type AudioFormat = 'mp3' | 'wav'

export interface LocalDownloadRecord extends SavedFileInfo {
  song_id: number
  type: AudioFormat
  downloaded_at: number
  last_verified_at: number
}

/** "missing": the file was saved, but is gone. */
export type LocalDownloadState = 'none' | 'current_valid' | 'missing'

export interface LocalDownload {
  state: LocalDownloadState
  record?: LocalDownloadRecord
}

interface Wanted {
  songId: number
  type: AudioFormat
}

const STORAGE_KEY = 'qova_local_download_records_v1'
const LIMIT = 1000

/** Lists the most recently saved or found file first. */
export function readLocalDownloadRecords(): LocalDownloadRecord[] {
  const stored = storage.get(STORAGE_KEY)
  return Array.isArray(stored) ? stored.filter((record) => recordOf(record)) : []
}

const others = ({ songId, type }: Wanted) =>
  readLocalDownloadRecords().filter((one) => one.song_id !== songId || one.type !== type)

const write = (records: LocalDownloadRecord[]) =>
  void storage.keep(STORAGE_KEY, records.slice(0, LIMIT))

export function saveLocalDownloadRecord(
  download: Wanted & { file: SavedFileInfo },
): LocalDownloadRecord {
  const { songId: song_id, type, file } = download
  const now = Date.now()
  const record = { ...file, song_id, type, downloaded_at: now, last_verified_at: now }
  write([record, ...others(download)])
  return record
}

/**
 * Checks whether a saved file still exists, and updates its record. Never rejects. The list is read again
 * after the check, as another check may have changed it meanwhile.
 */
export async function checkLocalDownloadRecord(wanted: Wanted): Promise<LocalDownload> {
  const { songId, type } = wanted
  const known = readLocalDownloadRecords().find(
    (one) => one.song_id === songId && one.type === type,
  )
  if (!known) return { state: 'none' }
  const found = known.platform === 'android' ? await verifyPublicFile(known) : undefined
  if (!found) {
    write(others(wanted))
    return { state: 'missing' }
  }
  const { content_uri, display_name, mime_type, collection, relative_path } = found
  const { bytes_written, file_md5 } = found
  const place = { content_uri, display_name, mime_type, collection, relative_path }
  const record: LocalDownloadRecord = {
    ...known,
    ...place,
    bytes_written,
    file_md5,
    last_verified_at: Date.now(),
  }
  write([record, ...others(wanted)])
  return { state: 'current_valid', record }
}

/** Returns the name without its extension. */
export const songAudioFileName = (title: string, songId: number): string =>
  `${title.trim() || '音乐作品'}_QOVA_${songId}`
