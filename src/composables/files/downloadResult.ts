/** The dialog for a saved file. The code that saves fills it, and `DownloadResultHost` draws it. */
import { readonly, shallowReactive } from 'vue'
import { translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import { getTopPage } from '@/runtime/navigation'

/** A file on the phone, as its dialog shows it and as its page remembers it. */
export interface SavedFileInfo {
  platform: string
  content_uri: string
  /** Always empty: Android gives out no paths. */
  local_path: string
  display_name: string
  mime_type: string
  /** "audio", "video", "image" or "download". */
  collection: string
  /** The folder below the phone's public storage, "Music/QOVA/". */
  relative_path: string
  bytes_written: number
  file_md5: string
}

/** "downloaded" means that the phone had the file already. */
export type DownloadResultMode = 'completed' | 'downloaded'

interface DownloadResult {
  isVisible: boolean
  mode: DownloadResultMode
  file?: SavedFileInfo
  /** Downloads the file again. */
  redownload?: () => void
}

const state = shallowReactive<DownloadResult>({ isVisible: false, mode: 'completed' })

export const downloadResult = readonly(state)

/**
 * The pages that can show the result. A page and a menu on it may both register; the first one draws the
 * dialog.
 */
export const resultHosts = shallowReactive<{ page: number }[]>([])

export function showDownloadResult(shown: {
  file: SavedFileInfo
  mode?: DownloadResultMode
  onRedownload?(): void
}): void {
  const top = getTopPage()
  if (top && !resultHosts.some(({ page }) => page === top.id)) {
    // The user has left, so a dialog would open later over something else.
    return showToast(translate('common.download_result_modal.download_completed'))
  }
  state.file = shown.file
  state.mode = shown.mode ?? 'completed'
  state.redownload = shown.onRedownload
  state.isVisible = true
}

export function closeDownloadResult(): void {
  state.isVisible = false
  state.redownload = undefined
}

export function redownloadFromResult(): void {
  const { redownload } = state
  closeDownloadResult()
  redownload?.()
}
