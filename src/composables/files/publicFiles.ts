/** Files in the phone's public folders: saved once, found again, opened and shared. Android only. */
import { translate } from '@/locales/translate'
import { getPlugin } from '@/native'
import type { PublicCollection, PublicFileResult } from '@/native/qovaFileExport'
import { getDeviceProfile, requestPermissions } from '@/runtime/device'
import { hideLoading, showLoading, showToast } from '@/runtime/feedback'
import { randomText } from '@/utils/randomText'
import { asRecord, parseRecord } from '@/utils/serverFields'
import { type SavedFileInfo, showDownloadResult } from './downloadResult'
import { safeFileName } from './fileContent'
import { type FileSaveProgress, publicFileProgress } from './fileProgress'
import {
  forgetPublicFile,
  publicFileDedupeKey,
  readPublicFileRecords,
  rememberPublicFile,
} from './publicFileRecords'
import { FileSaveError, saveFailureCode, saveFailureText } from './saveFailure'

export type { PublicFileResult } from '@/native/qovaFileExport'

export interface PublicFileSaveOptions {
  /** Exactly one of `url`, `localPath` and `textContent` is given. */
  url?: string
  /** Tried when the first address fails. */
  fallbackUrl?: string
  /** A path with or without "file://". */
  localPath?: string
  textContent?: string
  /** Includes the extension. */
  displayName: string
  mimeType: string
  collection: PublicCollection
  /** Identifies the file, whatever its link. */
  dedupeKey?: string
  /** Saves the file again even if it exists. */
  bypassDedupe?: boolean
  /** Set it to false to keep the result dialog closed. */
  notice?: boolean
  onProgress?(at: FileSaveProgress): void
}

const PROGRESS_INTERVAL = 200
const STORAGE_PERMISSION = 'android.permission.WRITE_EXTERNAL_STORAGE'
/** The first Android version in which apps may write to the public folders without asking. */
const FREE_STORAGE_SINCE = 29

function normalizePublicFileResult(file: Partial<PublicFileResult>): PublicFileResult {
  return {
    success: file.success !== false,
    status: file.status || 'saved',
    content_uri: file.content_uri || '',
    display_name: file.display_name || '',
    mime_type: file.mime_type || 'application/octet-stream',
    collection: file.collection || 'download',
    relative_path: file.relative_path || '',
    bytes_written: Number(file.bytes_written) || 0,
    file_md5: file.file_md5 || '',
    http_status: Number(file.http_status) || 0,
    error_code: '',
    error_message: '',
  }
}

export function toSavedFileInfo(result: PublicFileResult): SavedFileInfo {
  const {
    content_uri,
    display_name,
    mime_type,
    collection,
    relative_path,
    bytes_written,
    file_md5,
  } = normalizePublicFileResult(result)
  return {
    platform: 'android',
    content_uri,
    local_path: '',
    display_name,
    mime_type,
    collection,
    relative_path,
    bytes_written,
    file_md5,
  }
}

/** Resolves with the file's present state, or undefined if it is gone. */
export async function verifyPublicFile(
  file: SavedFileInfo | PublicFileResult,
): Promise<PublicFileResult | undefined> {
  try {
    return await getPlugin('qovaFileExport')?.verifyQovaPublicFile({
      result: normalizePublicFileResult(file),
    })
  } catch {
    return undefined
  }
}

/** Returns false if no other app can open the file. */
export function openPublicFile(file: SavedFileInfo): boolean {
  if (file.platform !== 'android') return false
  try {
    const result = normalizePublicFileResult(file)
    return getPlugin('qovaFileExport')?.openQovaPublicFile(result) ?? false
  } catch {
    return false
  }
}

export function sharePublicFile(file: SavedFileInfo): boolean {
  if (file.platform !== 'android') return false
  const share_title = translate('song.download.share_file')
  try {
    const result = { ...normalizePublicFileResult(file), share_title }
    return getPlugin('qovaFileExport')?.shareQovaPublicFile(result) ?? false
  } catch {
    return false
  }
}

async function digestOfSource(options: PublicFileSaveOptions): Promise<string> {
  const { localPath = '', displayName, mimeType, collection } = options
  const source = await verifyPublicFile({
    ...normalizePublicFileResult({ display_name: displayName, mime_type: mimeType, collection }),
    status: 'source',
    content_uri: localPath.startsWith('file://') ? localPath : `file://${localPath}`,
  })
  if (source) return source.file_md5
  const message = translate('ui.android_public_file.the_file_to_be_saved_does')
  throw new FileSaveError('PUBLIC_SAVE_FAILED', message)
}

/** The file of an earlier save, unless it is gone or its source has changed since. */
async function findSaved(key: string, sourceDigest = ''): Promise<PublicFileResult | undefined> {
  const record = readPublicFileRecords().find((one) => one.key === key)
  if (!record) return undefined
  const found = await verifyPublicFile(record.file)
  if (found && (!sourceDigest || found.file_md5 === sourceDigest)) return found
  forgetPublicFile(key)
  return undefined
}

async function askForStorage(): Promise<void> {
  if (getDeviceProfile().apiLevel >= FREE_STORAGE_SINCE) return
  const code = 'STORAGE_PERMISSION_REQUIRED'
  const { denied, deniedAlways } = await requestPermissions([STORAGE_PERMISSION]).catch((cause) => {
    const message = translate('ui.android_public_file.storage_permission_application_failed')
    throw new FileSaveError(code, message, undefined, cause)
  })
  if (denied.length + deniedAlways.length === 0) return
  const otherwise = 'ui.android_public_file.storage_permission_is_required_to_save'
  throw new FileSaveError(code, saveFailureText(code, otherwise))
}

/** Returns a function that reports the progress. An error in the listener doesn't stop the save. */
function reporterFor({ onProgress }: PublicFileSaveOptions) {
  return (raw: Parameters<typeof publicFileProgress>[0]) => {
    try {
      onProgress?.(publicFileProgress(raw))
    } catch (error) {
      console.warn('[QovaPublicFile] a progress listener failed', error)
    }
  }
}

type Report = ReturnType<typeof reporterFor>

function reportTask(taskId: string, report: Report): void {
  const progress = parseRecord(getPlugin('qovaFileExport')?.getQovaFileProgress(taskId))
  if (progress?.phase) report(progress)
}

/** Cleans the name but not its extension, so that all files of a song begin with the same name. */
const cleanFileName = (name: string) =>
  name.replace(/^.*?(?=\.[^.]*$|$)/su, (stem) => safeFileName(stem))

async function write(options: PublicFileSaveOptions, report: Report): Promise<PublicFileResult> {
  const plugin = getPlugin('qovaFileExport')
  if (!plugin) {
    const message = translate('ui.android_public_file.failed_to_save_to_public_directory')
    throw new FileSaveError('PUBLIC_SAVE_FAILED', message)
  }
  const taskId = `export_${Date.now()}_${randomText()}`
  report({ phase: 'preparing' })
  const poll =
    options.onProgress && setInterval(() => reportTask(taskId, report), PROGRESS_INTERVAL)
  try {
    return await plugin.saveQovaPublicFile({
      task_id: taskId,
      url: options.url,
      fallback_url: options.fallbackUrl,
      local_path: options.localPath,
      text_content: options.textContent,
      display_name: cleanFileName(options.displayName),
      mime_type: options.mimeType,
      collection: options.collection,
    })
  } catch (cause) {
    throw pluginRefusal(cause)
  } finally {
    clearInterval(poll)
    plugin.clearQovaFileProgress(taskId)
  }
}

function pluginRefusal(cause: unknown): FileSaveError {
  const result = asRecord(cause) as Partial<PublicFileResult>
  const code = result.error_code || saveFailureCode(cause)
  const text = saveFailureText(code, 'ui.android_public_file.failed_to_save_to_public_directory')
  const record = { ...normalizePublicFileResult(result), success: false, error_code: code }
  return new FileSaveError(code, text, record, cause)
}

/**
 * Saves a file, or finds the one that was saved before (status "verified"). Rejects with a `FileSaveError`,
 * which the caller has to show.
 */
export async function savePublicFile(options: PublicFileSaveOptions): Promise<PublicFileResult> {
  const key = publicFileDedupeKey(options)
  const report = reporterFor(options)
  const sourceDigest = options.localPath ? await digestOfSource(options) : undefined

  let file = options.bypassDedupe ? undefined : await findSaved(key, sourceDigest)
  if (!file) {
    await askForStorage()
    file = await write(options, report)
  }
  report({ phase: 'saved', bytesWritten: file.bytes_written, totalBytes: file.bytes_written })
  rememberPublicFile(key, file)
  if (options.notice !== false) {
    showDownloadResult({
      file: toSavedFileInfo(file),
      mode: file.status === 'verified' ? 'downloaded' : 'completed',
      onRedownload: redownloadPublicFile(options),
    })
  }
  return file
}

export function redownloadPublicFile(options: PublicFileSaveOptions): () => Promise<void> {
  return async () => {
    showLoading(translate('ui.android_public_file.redownloading'), { mask: true })
    try {
      await savePublicFile({ ...options, bypassDedupe: true })
      hideLoading()
    } catch (error) {
      hideLoading()
      const otherwise = 'ui.android_public_file.re_download_failed_please_try_again'
      showToast(saveFailureText(saveFailureCode(error), otherwise))
    }
  }
}
