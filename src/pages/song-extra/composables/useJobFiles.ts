/** Files that come with a song, on their way to the phone. */
import { type DownloadResultReport, qovaSaveFile } from '@/composables/files/saveFile'
import { songNumber } from '@/composables/player/playQueue'
import { translate } from '@/locales/translate'
import type { ClientSong } from '@/services/songMapper'
import { useFileSaves } from './useFileSaves'

export interface JobFile {
  url: string
  /** Behind the song's title. */
  suffix: string
  extension: string
  /** The same for the same file: "stem:vocal". */
  key: string
}

export function useJobFiles<Name extends string>(song: () => ClientSong, group: string) {
  const { run, isBusy, progressOf } = useFileSaves<Name>(song, group)

  /** A file whose address has to be asked for may turn out not to be there. */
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
