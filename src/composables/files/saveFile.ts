/**
 * Saves a download or a text where its user finds it: in the public folders of Android, in the Files
 * app of iOS.
 */
import { translate } from '@/locales/translate'
import type { PublicFileResult } from '@/native/qovaFileExport'
import { setClipboard } from '@/runtime/device'
import { hideLoading, showLoading, showModal, showToast } from '@/runtime/feedback'
import { removeFile } from '@/runtime/files'
import { downloadFile } from '@/runtime/http/downloadFile'
import { detectAppPlatform } from '@/utils/systemInfo'
import { formatDateTime } from '@/utils/time'
import type { SavedFileInfo } from './downloadResult'
import {
  collectionForExtension,
  contentHash32,
  mimeTypeForExtension,
  prepareText,
  safeFileName,
  type TextFileOptions,
} from './fileContent'
import type { FileSaveProgress } from './fileProgress'
import { openFilesApp, saveToIosDocuments } from './iosDocuments'
import { savePublicFile, toSavedFileInfo } from './publicFiles'
import { FileSaveError, saveFailureCode, saveFailureText } from './saveFailure'

/** The outcome of a save, for the server's record of the download. */
export interface DownloadResultReport {
  status: 'success' | 'failed'
  startedAt: string
  durationMs: number
  httpStatus?: number
  fileSize?: number
  reasonCode?: 'CLIENT_DOWNLOAD_FAILED' | 'CLIENT_SAVE_FAILED'
  reasonMessage?: string
  extra?: Record<string, string>
}

export interface SaveFileOptions extends TextFileOptions {
  /** The text to save. Without it, the file at `url` is saved. */
  content?: string
  url?: string
  fallbackUrl?: string
  /** The name without its extension. */
  fileName?: string
  showLoading?: boolean
  loadingText?: string
  /** Called once for each save. */
  onDownloadResult?(report: DownloadResultReport): unknown
  /** Set it to false to leave the time out of the name. */
  appendTimestamp?: boolean
  /** On Android, set it to false to keep the result dialog closed. */
  showSavedNotice?: boolean
  /** On Android, identifies the file, whatever its link. */
  dedupeKey?: string
  /** On Android, saves the file again even if it exists. */
  bypassDedupe?: boolean
  /** Android only. */
  onProgress?(at: FileSaveProgress): void
}

type Outcome = Omit<DownloadResultReport, 'startedAt' | 'durationMs'>

function createReporter({ onDownloadResult }: SaveFileOptions) {
  const startedAt = new Date()
  let hasReported = false
  return async (outcome: Outcome) => {
    if (hasReported) return
    hasReported = true
    try {
      await onDownloadResult?.({
        ...outcome,
        startedAt: startedAt.toISOString(),
        durationMs: Math.max(0, Date.now() - startedAt.getTime()),
      })
    } catch (error) {
      console.warn('[QovaDownload] the result was not passed on', error)
    }
  }
}

type Report = ReturnType<typeof createReporter>

interface Job {
  options: SaveFileOptions
  baseName: string
  fileName: string
  text?: string
  report: Report
}

function reasonOf(error: unknown): string {
  const cause = error instanceof FileSaveError ? error.cause : undefined
  const told = cause instanceof Error ? cause : error
  return (told instanceof Error ? told.message : String(told ?? '')) || 'unknown'
}

/**
 * Resolves with the file on Android. On iOS it tells the user the result and resolves with undefined, so
 * only `onDownloadResult` reports whether it worked. Rejects with a `FileSaveError`.
 */
export async function qovaSaveFile(options: SaveFileOptions): Promise<SavedFileInfo | undefined> {
  const { content, url, extension, appendTimestamp = true } = options
  if (content === undefined && !url) throw new Error('qovaSaveFile: neither content nor url')
  const baseName = safeFileName(options.fileName)
  const time = appendTimestamp ? formatDateTime(Date.now(), '_YYYYMMDD_HHmmss') : ''
  const job: Job = {
    options,
    baseName,
    fileName: `${baseName}${time}.${extension}`,
    text: content === undefined ? undefined : prepareText(content, options),
    report: createReporter(options),
  }
  try {
    const platform = detectAppPlatform()
    if (platform === 'android') return await saveOnAndroid(job)
    if (platform === 'ios') await saveOnIos(job)
    return undefined
  } catch (error) {
    await job.report({
      status: 'failed',
      reasonCode: 'CLIENT_DOWNLOAD_FAILED',
      reasonMessage: reasonOf(error),
    })
    throw error
  }
}

/** Shows the loading indicator during the work, unless the caller shows the progress itself. */
async function whileLoading<T>(
  { showLoading: isShown = true, loadingText }: SaveFileOptions,
  mask: boolean,
  work: () => Promise<T>,
): Promise<T> {
  if (!isShown) return work()
  showLoading(loadingText ?? translate('song_extra.open_download.downloading'), { mask })
  return work().finally(hideLoading)
}

function dedupeKeyOf({ options, baseName, text }: Job): string | undefined {
  const { dedupeKey, extension } = options
  if (text === undefined) return dedupeKey
  return `${dedupeKey || `qova:${extension}:${baseName}`}:${contentHash32(text)}`
}

const deliveryOf = ({ collection, relative_path, content_uri }: PublicFileResult) => ({
  delivery: 'android_public_mediastore',
  collection,
  relative_path,
  content_uri,
})

function saveOnAndroid(job: Job): Promise<SavedFileInfo> {
  const { options, fileName, text } = job
  const { url, fallbackUrl, extension, bypassDedupe, showSavedNotice, onProgress } = options
  return whileLoading(options, true, async () => {
    const result = await savePublicFile({
      ...(text === undefined ? { url, fallbackUrl } : { textContent: text }),
      displayName: fileName,
      mimeType: mimeTypeForExtension(extension),
      collection: collectionForExtension(extension),
      dedupeKey: dedupeKeyOf(job),
      bypassDedupe,
      notice: showSavedNotice,
      onProgress,
    })
    await job.report({
      status: 'success',
      httpStatus: result.http_status || undefined,
      fileSize: result.bytes_written || undefined,
      extra: deliveryOf(result),
    })
    return toSavedFileInfo(result)
  })
}

async function saveOnIos({ options, fileName, text, report }: Job): Promise<void> {
  const download = text === undefined ? await downloadForIos(options) : undefined
  const source = download ? { path: download.path } : { content: text! }
  try {
    const path = await saveToIosDocuments(source, fileName)
    void report({ status: 'success', httpStatus: download?.statusCode })
    void offerFilesApp(path)
  } catch (error) {
    const reasonMessage = reasonOf(error)
    void report({ status: 'failed', reasonCode: 'CLIENT_SAVE_FAILED', reasonMessage })
    await tellUnsaved(options, error)
  } finally {
    if (download) void removeFile(download.path)
  }
}

async function downloadForIos(options: SaveFileOptions) {
  const { url, fallbackUrl, extension } = options
  try {
    return await whileLoading(options, false, () =>
      downloadFile([url, fallbackUrl], mimeTypeForExtension(extension)),
    )
  } catch (cause) {
    const code = saveFailureCode(cause)
    const text = saveFailureText(code, 'song.download.download_failed_2')
    throw new FileSaveError(code, text, undefined, cause)
  }
}

async function offerFilesApp(savedPath: string): Promise<void> {
  const { confirmed } = await showModal({
    title: translate('album.playlist_form.save_successfully'),
    content: translate('ui.notifications.the_file_is_saved_in_the_qova'),
    confirmText: translate('ui.notifications.view_now'),
    cancelText: translate('credits.recharge.got'),
  })
  if (!confirmed) return
  await openFilesApp(savedPath).catch(() => {
    showToast(translate('ui.notifications.unable_to_open_the_files_app'))
  })
}

/** Tells the user that the save failed. A text is copied to the clipboard instead, so that it isn't lost. */
async function tellUnsaved({ isText, content }: SaveFileOptions, error: unknown): Promise<void> {
  if (isText && content !== undefined) {
    try {
      await setClipboard(content)
      showToast(translate('ui.notifications.content_copied_to_clipboard'), { duration: 2500 })
      return
    } catch {
      // The message below tells the failure.
    }
  }
  showToast(saveFailureText(saveFailureCode(error), 'song.actions.failed_save'))
}
