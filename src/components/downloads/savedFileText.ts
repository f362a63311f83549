/** The result dialog's texts about a file and its folder. */
import type { SavedFileInfo } from '@/composables/files/downloadResult'
import { translate } from '@/locales/translate'

/**
 * Only the fields these texts need, so callers can pass less than a whole saved file.
 */
export type ShownFile = Pick<
  SavedFileInfo,
  'display_name' | 'bytes_written' | 'relative_path' | 'collection'
>

const KB = 1024
const MB = KB * 1024
const GB = MB * 1024

function sizeLabel(bytes: number): string {
  // An unknown or zero size gives "", which `describeFile` leaves out together with its separator.
  if (!bytes) return ''
  if (bytes >= GB) return `${(bytes / GB).toFixed(1)} GB`
  if (bytes >= MB) return `${(bytes / MB).toFixed(1)} MB`
  // Small files show at least 1 KB: 500 / 1024 rounds to 0 and is raised to 1.
  return `${Math.max(1, Math.round(bytes / KB))} KB`
}

/** Returns a text such as "MP3 · 2.9 MB". */
export function describeFile({ display_name, bytes_written }: ShownFile): string {
  // Takes what follows the last dot: "a.song.mp3" gives "MP3". Without a dot, `lastIndexOf`
  // returns -1, so the slice starts at 0 and the whole name is used.
  const type = display_name.slice(display_name.lastIndexOf('.') + 1).toUpperCase()
  return [type || translate('chat.media_library.file'), sizeLabel(bytes_written)]
    .filter(Boolean)
    .join(' · ')
}

/** Returns the texts of the button that opens the file. */
export function placeTexts({ collection, relative_path }: ShownFile): {
  title: string
  hint: string
} {
  // Pictures and videos are looked for in the gallery, so their folder isn't mentioned.
  if (collection === 'image') {
    return {
      title: translate('common.download_result_modal.view_pictures_in_the_system_gallery'),
      hint: translate('common.download_result_modal.go_to_the_system_gallery_to'),
    }
  }
  if (collection === 'video') {
    return {
      title: translate('common.download_result_modal.view_videos_in_the_system_gallery'),
      hint: translate('common.download_result_modal.go_to_the_system_gallery_to_2'),
    }
  }
  // "Music/QOVA/" becomes "Music / QOVA". The slashes at the end go first, or the text would end
  // in a separator.
  const folder = relative_path.replace(/\/+$/, '').replaceAll('/', ' / ')
  return {
    title: translate(
      collection === 'audio'
        ? 'common.download_result_modal.view_saved_files'
        : 'common.download_result_modal.view_in_file_management',
    ),
    hint: folder
      ? translate('common.download_result_modal.go_to', { value1: folder })
      : translate('common.download_result_modal.open_the_file_location'),
  }
}
