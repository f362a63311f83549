/** Saves the files that a job has made of a song. */
import { type DownloadResultReport, qovaSaveFile } from '@/composables/files/saveFile'
import { songNumber } from '@/composables/player/playQueue'
import { translate } from '@/locales/translate'
import type { ClientSong } from '@/services/songMapper'
import { useFileSaves } from './useFileSaves'

export interface JobFile {
  url: string
  /** Appended to the song's title. */
  suffix: string
  extension: string
  /** Identifies the file, e.g. "stem:vocal". */
  key: string
}

export function useJobFiles<Name extends string>(song: () => ClientSong, group: string) {
  const { run, isBusy, progressOf } = useFileSaves<Name>(song, group)

  /** `wanted` may be a function that requests the address first. If it finds none, nothing is saved. */
  const save = (
    name: Name,
    wanted: JobFile | (() => Promise<JobFile | undefined>),
    onFailure: (error: unknown, url: string) => unknown,
    onDownloadResult?: (report: DownloadResultReport) => unknown,
  ): Promise<void> =>
    run(name, async (onProgress) => {
      const file = typeof wanted === 'function' ? await wanted() : wanted
      if (!file) return
      const title = song().title || translate('song.download.music')
      try {
        await qovaSaveFile({
          url: file.url,
          fileName: file.suffix ? `${title}_${file.suffix}` : title,
          extension: file.extension,
          dedupeKey: `song:${songNumber(song())}:${file.key}`,
          showLoading: false,
          onProgress,
          onDownloadResult,
        })
      } catch (error) {
        console.warn('[QovaDownload] nothing was saved', error)
        await onFailure(error, file.url)
      }
    })

  return { isBusy, progressOf, save }
}
