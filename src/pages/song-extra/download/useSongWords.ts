/** A song's lyrics, and their files for players and video editors. */
import { computed, type Ref, shallowRef } from 'vue'
import { qovaSaveFile } from '@/composables/files/saveFile'
import { songNumber } from '@/composables/player/playQueue'
import { type PlainMessageKey, translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import { unwrap } from '@/services/base/unwrap'
import type { ClientSong } from '@/services/songMapper'
import { songService } from '@/services/songService'
import { countOf } from '@/utils/serverFields'
import { keepTrying } from '@/utils/keepTrying'
import { tellDownloadFailure } from './downloadFailure'
import { reportDownloadOutcome, trackDownloadTap } from './downloadReport'
import { type OnProgress, useFileSaves } from './useFileSaves'

export type WordsFormat = 'lrc' | 'srt'

/**
 * Holds the text of each format under the format's name, so `save` can pick it by key. An empty
 * string means that there is no such file.
 */
interface SongWords extends Record<WordsFormat, string> {
  /** False if the server has no lyrics for the song, and so no LRC file. */
  isSung: boolean
  /** 0 if the server doesn't count revisions. */
  revision: number
}

const texts: Record<WordsFormat, { untitled: PlainMessageKey; failure: PlainMessageKey }> = {
  lrc: {
    untitled: 'song.lyrics',
    failure: 'song.download.lyrics_download_failed_please_try_again_later',
  },
  srt: {
    untitled: 'song.download.subtitles',
    failure: 'song.download.subtitle_download_failed_please_try_again_later',
  },
}

/** Leaves out section names in brackets and remarks in parentheses. */
const sungText = (lyrics: string) =>
  lyrics
    .replace(/\[[^\]\n]*\]/g, '')
    .replace(/\([^)\n]*\)/g, '')
    .trim()

/**
 * `load` puts the server's answer into `words`, which both `isInstrumental` and `save` read. The
 * song may still be undefined when this is called, so it is read anew at each use.
 */
export function useSongWords(song: Ref<ClientSong | undefined>) {
  const { run, isBusy, progressOf } = useFileSaves<WordsFormat>(() => song.value, 'words')
  /** Undefined until the server has answered. */
  const words = shallowRef<SongWords>()

  const load = keepTrying(
    '[QovaDownload] the words',
    async (id: number = songNumber(song.value)) => {
      const data = unwrap(await songService.getPlainLrcLyrics(id))
      const isSung = Boolean(data.has_lyrics)
      // An LRC text that comes with `has_lyrics` false is dropped, so `save` has nothing to offer
      // for such a song.
      const lrc = isSung ? String(data.lrc_lyrics ?? '') : ''
      // The second field counts only if the first is null or missing. A `revision` of 0 is kept
      // and not replaced by `lyrics_revision`.
      const revision = countOf(data.revision ?? data.lyrics_revision)
      // Set in one piece, so the texts and the revision belong to the same answer.
      words.value = { isSung, lrc, srt: String(data.srt_content ?? ''), revision }
    },
  )

  const isInstrumental = computed(() => {
    const lyrics = song.value?.lyrics.trim()
    // Text such as "[Intro]\n(humming)" leaves nothing sung, so the result is true. Without text,
    // the comparison with `false` matters: before the server has answered, `isSung` is undefined,
    // and the song doesn't count as instrumental yet.
    return lyrics ? !sungText(lyrics) : words.value?.isSung === false
  })

  // Each format has its own key in `run`, so LRC and SRT can be saved side by side, but a second
  // tap on the same format does nothing.
  const save = (format: WordsFormat): Promise<void> =>
    run(format, async (onProgress) => {
      // Loads on demand, so saving also works if the page never called `load` or its attempt
      // failed. The song and the words are checked only afterwards, as both may have changed
      // during the wait.
      if (!words.value) await load()
      if (!song.value) return
      if (!words.value) {
        return showToast(translate('song.actions.network_abnormality_try_again_later'))
      }
      const { [format]: text, revision } = words.value
      if (!text) return
      // Comes after the check for text, so a tap that can't lead to a file isn't counted.
      trackDownloadTap(song.value, `download_${format}`)
      try {
        // The request for the address happens inside as well, so its failure ends in the same
        // message as a failed download.
        await saveText(song.value, format, text, revision, onProgress)
      } catch (error) {
        console.warn('[QovaDownload] nothing was saved', error)
        tellDownloadFailure(error, texts[format].failure)
      }
    })

  return { words, isInstrumental, load, save, isBusy, progressOf }
}

/** Downloads the file of this revision. If the server doesn't count revisions, it saves `text` instead. */
async function saveText(
  song: ClientSong,
  format: WordsFormat,
  text: string,
  revision: number,
  onProgress: OnProgress,
): Promise<void> {
  const id = songNumber(song)
  const newId = songService.createDownloadId()
  // Asks for the revision whose text was loaded. For 0 no address is requested, and `link` stays
  // undefined, which makes the call below save `text`.
  const link = revision
    ? await songService.getSecureDownloadUrl(id, 'lyrics', format, newId, revision)
    : undefined
  // The revision is part of `dedupeKey`, so a newer version of the lyrics has a different key from
  // an older one: "song:5:lyrics:lrc:3" becomes "song:5:lyrics:lrc:4".
  await qovaSaveFile({
    ...(link ? { url: link.url } : { content: text }),
    fileName: song.title || translate(texts[format].untitled),
    extension: format,
    isText: true,
    lineEnding: 'crlf',
    dedupeKey: `song:${id}:lyrics:${format}:${revision}`,
    showLoading: false,
    onProgress,
    // Reports under the id that came with the address, and under the id made here if the text was
    // saved directly. `direct` is undefined in that second case.
    onDownloadResult: (outcome) => {
      const report = {
        song,
        downloadId: link?.downloadId ?? newId,
        kind: 'lyrics' as const,
        type: format,
        extension: format,
        origin: 'lyrics_sheet',
        direct: link && { entry: 'direct', url: link.url },
      }
      return reportDownloadOutcome(report, outcome)
    },
  })
}
