/** Splits a song into tracks on the server: two jobs with their files. */
import { songNumber } from '@/composables/player/playQueue'
import { useConfig } from '@/composables/useConfig'
import { translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import { extensionOf } from '@/runtime/files'
import { logservClient } from '@/services/logserv'
import type { StemJobs } from '@/services/songJobRecords'
import type { ClientSong } from '@/services/songMapper'
import { songService } from '@/services/songService'
import { jobStates } from './jobStates'
import { describeDownloadError, offerLink, tellDownloadFailure } from './downloadFailure'
import { reportDownloadOutcome, trackDownloadTap } from './downloadReport'
import { useJobFiles } from './useJobFiles'
import { useSongJob } from './useSongJob'

/** The vocals, the backing track, and each instrument alone. */
export type StemKind = 'vocal' | 'instrumental' | 'full'

/**
 * Derived from `two`, but it fits `full` too, since both come from `useSongJob<StemJobs>`.
 */
export type StemJob = ReturnType<typeof useStems>['two']

/**
 * Cuts the address at the first "?", "!" or "#", so that parameters don't end up in the extension:
 * "a.WAV?x=1" is looked up as "a.WAV". Anything other than mp3, wav or m4a is saved as mp3.
 */
function audioExtension(url: string): string {
  const extension = extensionOf(url.split(/[?!#]/, 1)[0]!).toLowerCase()
  return /^(mp3|wav|m4a)$/.test(extension) ? extension : 'mp3'
}

/**
 * The two jobs run independently, but share one set of running downloads. `open` connects them: it
 * starts from a job's state and ends in a saved file or a question.
 */
export function useStems(song: () => ClientSong) {
  const { vipFeatures } = useConfig()
  const { isBusy, progressOf, save } = useJobFiles<StemKind>(song, 'stems')
  // One answer covers both jobs. Each keeps its own copy and picks its own status field in
  // `stateOf`.
  const read = () => songService.getStemStatus(songNumber(song()))
  // Returns the function that a job calls once an order is confirmed and allowed, so the tap isn't
  // tracked when the question is merely shown. The song is looked up at that moment.
  const start = (mode: 'two' | 'twelve', action: string) => () => {
    trackDownloadTap(song(), action)
    return songService.dispatchStem(songNumber(song()), mode)
  }

  // 40 checks at intervals of 3 seconds make about two minutes before the `late` text appears.
  const two = useSongJob<StemJobs>({
    feature: () => vipFeatures.value.stemTwo,
    gate: 'stem_two',
    read,
    start: start('two', 'dispatch_stem_two'),
    // A record without this field is treated like status 0.
    stateOf: ({ two_status }) => jobStates[two_status ?? 0],
    every: 3000,
    limit: 40,
    texts: {
      unstarted: 'song.download.processing_failed',
      late: 'song.download.processing_timeout_please_check_later',
    },
  })
  // Checked far less often than the other job: 60 checks, one a minute, last about an hour.
  const full = useSongJob<StemJobs>({
    feature: () => vipFeatures.value.stemFull,
    gate: 'stem_full',
    read,
    start: start('twelve', 'dispatch_stem_full'),
    stateOf: ({ full_status }) => jobStates[full_status ?? 0],
    every: 60_000,
    limit: 60,
    texts: {
      unstarted: 'song.download.processing_failed',
      late: 'song.download.full_track_separation_is_still_being_processed_please_check',
    },
  })

  /** Saves the file, or asks whether to make it if there is none. */
  async function open(kind: StemKind, name: string): Promise<void> {
    // The vocals and the backing track come from the same job, so once it is done both can be
    // saved.
    const job = kind === 'full' ? full : two
    // While the job is running, `ask` returns without doing anything, so a tap then has no effect.
    if (job.state !== 'done') return job.ask()
    trackDownloadTap(song(), `download_stem_${kind === 'full' ? 'full_zip' : kind}`)
    const url = {
      vocal: job.record?.vocal_url,
      instrumental: job.record?.instrumental_url,
      full: job.record?.all_tracks_zip_url,
    }[kind]
    // A job can be done and still have no address for this file. The user is told so, and no new
    // order is offered.
    if (!url) return showToast(translate('song.download.the_track_file_is_temporarily_unavailable'))
    // The archive gets no suffix, so it is named after the song alone, and `name` is used only for
    // single tracks.
    const [suffix, extension] = kind === 'full' ? ['', 'zip'] : [name, audioExtension(url)]
    // Built before the download starts, so the outcome is reported for this song and id even if
    // the page shows another song by then.
    const report = {
      song: song(),
      downloadId: songService.createDownloadId(),
      kind: 'stem' as const,
      type: kind,
      extension,
      origin: 'stem_sheet',
      isOwner: true,
      direct: { entry: 'client_direct', url },
    }
    await save(
      kind,
      { url, suffix, extension, key: `stem:${kind}` },
      (error) => tellFailure(url, extension, error),
      (outcome) => reportDownloadOutcome(report, outcome),
    )
  }

  // Archives and WAV files get a second way out, the link itself, before the plain error message.
  // MP3 and M4A files go straight to that message.
  async function tellFailure(url: string, extension: string, error: unknown): Promise<void> {
    if (extension === 'zip' || extension === 'wav') {
      const reason = describeDownloadError(error)
      const isArchive = extension === 'zip'
      const label = translate(
        isArchive ? 'song.download.stems_zip' : 'song.download.lossless_stems',
      )
      // Tracked before the offer, so it is counted whether or not the user takes the link.
      logservClient.track('download_fallback_copy', {
        song_id: song().id,
        song_name: song().title,
        type: label,
        error_reason: reason,
        action_origin: 'stem_sheet',
        object_type: 'song',
        object_id: songNumber(song()),
      })
      const key = 'song.download.the_extraction_of_failed_due_to_the_backup_download'
      // If the offer resolves to false, the plain message below still tells the user about the
      // failure.
      if (await offerLink(error, url, translate(key, { value1: reason, value2: label }))) return
    }
    tellDownloadFailure(error)
  }

  return { two, full, isBusy, progressOf, open }
}
