/** Downloads a song as MP3 or WAV, checks who may, and finds files that are on the phone already. */
import { computed, reactive, type Ref, shallowRef, watch } from 'vue'
import { downloadFormatTag } from '@/components/downloads/downloadFormatTag'
import { showDownloadResult } from '@/composables/files/downloadResult'
import { type DownloadResultReport, qovaSaveFile } from '@/composables/files/saveFile'
import { buildCertPayUrl } from '@/composables/evidence/evidenceEntry'
import { songNumber } from '@/composables/player/playQueue'
import { mayAct } from '@/composables/renewSession'
import { useConfig } from '@/composables/useConfig'
import { translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import { usePage } from '@/runtime/lifecycle'
import { getTopPage } from '@/runtime/navigation'
import { readRefusal } from '@/services/base/refusal'
import { isSuccess } from '@/services/base/unwrap'
import { logservClient } from '@/services/logserv'
import { openPage } from '@/services/openPage'
import type { SongDownloadStatus } from '@/services/songDownloads'
import { type ClientSong, mapDownloadRights } from '@/services/songMapper'
import { patchSong } from '@/services/songRecords'
import { songService } from '@/services/songService'
import { singleFlight } from '@/utils/singleFlight'
import {
  type DownloadEntry,
  isMember,
  renewMembership,
  showTierGate,
  showVipGate,
} from './downloadAccess'
import { describeDownloadError, offerLink, tellDownloadFailure } from './downloadFailure'
import { reportDownloadOutcome, trackDownloadTap } from './downloadReport'
import {
  type AudioFormat,
  checkLocalDownloadRecord,
  type LocalDownload,
  saveLocalDownloadRecord,
  songAudioFileName,
} from './localDownloads'
import { type OnProgress, useFileSaves } from './useFileSaves'

/**
 * How the pages with audio downloads differ. `entry` chooses the wording of the membership gates,
 * `origin` also decides whether taps are tracked, and the optional rules are off when missing.
 */
export interface AudioDownloadRules {
  entry: DownloadEntry
  /** The name of the page in analytics and reports. */
  origin: 'download_sheet' | 'open_download_page'
  /** Allows only one download at a time. */
  oneAtATime?: boolean
  /** Also uses signed links for songs with a proof of creation, not just where a membership is needed. */
  signsProven?: boolean
  /** Copies the link of a WAV that can't be saved. */
  offersLink?: boolean
}

/**
 * What `save` hands on once the checks have passed. It holds the song itself, so the record and
 * the report stay with that song even if the page's song changes during the download.
 */
interface WantedFile {
  song: ClientSong
  songId: number
  format: AudioFormat
  isForced: boolean
  onProgress: OnProgress
}

/**
 * In milliseconds. The notice stays this long, and the certificate page opens when the time is up.
 */
const PROOF_NOTICE = 4000
/**
 * The order of the rows. `openSaved` also goes by it, so MP3 comes before WAV.
 */
const formats: AudioFormat[] = ['mp3', 'wav']

/**
 * A tap goes through `save`: first the file on the phone, then the server's permission in
 * `isAllowed`, then `fetchFile`. `status` holds what the server offers and `local` what the phone
 * has, and `formats` joins both with the progress for display. Call it during a component's setup,
 * as it uses the page and sets up a watcher.
 */
export function useAudioDownload(song: Ref<ClientSong | undefined>, rules: AudioDownloadRules) {
  const { entry, origin } = rules
  const page = usePage()
  const { vipFeatures } = useConfig()
  const files = useFileSaves<AudioFormat>(() => song.value, 'audio')
  // Undefined until the server has answered for this song. Until then no row counts as pending,
  // and the first download loads it.
  const status = shallowRef<SongDownloadStatus>()
  const local = reactive<Record<AudioFormat, LocalDownload>>({
    mp3: { state: 'none' },
    wav: { state: 'none' },
  })

  const featureOf = (format: AudioFormat) =>
    format === 'wav' ? vipFeatures.value.wavDownload : vipFeatures.value.mp3Download
  const sceneOf = (format: AudioFormat) => `download_${format}` as const
  // An empty string means that no address is known, on which `fetchFile` stops.
  const urlOf = (format: AudioFormat) =>
    (format === 'wav' ? status.value?.audio_wav_url : status.value?.audio_url) ?? ''

  const shown = computed(() =>
    formats
      .map((format) => {
        const { state } = local[format]
        return {
          format,
          /** A file on the phone can be opened even if the server no longer offers it. */
          isOffered: featureOf(format).enabled || state !== 'none',
          /** The server is still making the file. */
          isPending: status.value !== undefined && !status.value[format]?.generated,
          isSaved: state === 'current_valid',
          isBusy: files.isBusy(format),
          progress: files.progressOf(format),
          tag: downloadFormatTag(format, {
            ...vipFeatures.value,
            isVip: isMember(),
            hasEvidenceRecord: song.value?.downloadRights?.hasEvidenceRecord ?? false,
            shouldPromptEvidence: song.value?.downloadRights?.shouldPromptEvidence ?? false,
          }),
        }
      })
      .filter(({ isOffered }) => isOffered),
  )

  // The two checks can run side by side, because each reads the stored list again before it
  // writes.
  const refreshLocal = (songId: number): Promise<unknown> =>
    Promise.all(
      formats.map(async (type) => {
        local[type] = await checkLocalDownloadRecord({ songId, type })
      }),
    )

  // Runs when the last download has ended, even one that was started by an earlier instance, whose
  // result this one wouldn't learn otherwise.
  watch(files.isAnyBusy, (isBusy) => !isBusy && void refreshLocal(songNumber(song.value)))

  // Carries the error from `refreshStatus`, which swallows it, to `isAllowed`, which shows it if
  // there is still no status.
  let statusFailure: unknown
  /** Never rejects: a failure keeps the last state. */
  const refreshStatus = singleFlight(async (): Promise<void> => {
    const songId = songNumber(song.value)
    if (!songId) return
    try {
      const answer = await songService.getDownloadStatus(songId)
      // The song may have changed during the request, so the answer has to name the song that was
      // asked for. `Number` lets an id sent as text match: "9" counts as 9.
      if (!isSuccess(answer) || Number(answer.data?.song_id) !== songId) return
      status.value = answer.data
      const downloadRights = mapDownloadRights(answer.data.download_rights)
      // An answer without rights leaves those already known in place.
      if (downloadRights) patchSong(songId, { downloadRights })
    } catch (error) {
      console.warn('[QovaDownload] the status is not known', error)
      statusFailure = error
    }
    await refreshLocal(songId)
  })

  // `extra` is spread last, so a caller's value would win over a common one of the same name.
  function track(stage: string, format: AudioFormat, extra: Record<string, unknown> = {}): void {
    const { require_vip, enabled } = featureOf(format)
    const id = songNumber(song.value)
    logservClient.track('audio_download_behavior', {
      stage,
      type: format,
      song_id: song.value?.id || id,
      song_name: song.value?.title ?? '',
      object_type: 'song',
      object_id: id,
      action_origin: origin,
      require_vip,
      feature_enabled: enabled,
      is_vip: isMember(),
      ...extra,
    })
  }

  let proofTimer: ReturnType<typeof setTimeout> | undefined

  /** Shows a notice, then opens the page that sells the certificate, unless the user has left by then. */
  function promptProof(format: AudioFormat): void {
    track('evidence_required', format)
    const text = translate('song.download.register_proof_of_creation_to_download')
    showToast(text, { duration: PROOF_NOTICE })
    // Remembers the current visit. If the count differs when the timer fires, the user has been
    // away, and a page opening by itself would come as a surprise.
    const visit = page.foregroundCount
    // A further tap restarts the wait, so the page opens once and not once for each notice.
    clearTimeout(proofTimer)
    proofTimer = setTimeout(() => {
      if (!song.value || getTopPage()?.id !== page.id || page.foregroundCount !== visit) return
      // The status takes precedence over the song. With `||`, an empty address falls back to the
      // song's own as well.
      const audioUrl = urlOf('mp3') || song.value.audioUrl
      const audioWavUrl = urlOf('wav') || song.value.audioWavUrl
      const proven = { ...song.value, audioUrl, audioWavUrl }
      void openPage(buildCertPayUrl(proven, { entry, trigger: 'evidence_required' }))
    }, PROOF_NOTICE)
  }

  /** Offers the certificate or membership that the refusal asks for. Returns false for other refusals. */
  function follow(key: string, format: AudioFormat, error?: unknown): boolean {
    if (!['NEED_EVIDENCE', 'NEED_VIP', 'NEED_TIER_UPGRADE'].includes(key)) return false
    if (!mayAct()) return true // `mayAct` opened the login: the account may have what is missing
    // On the open download page NEED_VIP also ends at the tier gate, where the text depends on
    // `entry`. `error` may name the required tier; a refusal from the status comes without one, so
    // the configured tier is used, or 1 if that is 0.
    if (key === 'NEED_EVIDENCE') promptProof(format)
    else if (key === 'NEED_VIP' && entry === 'song_download') showVipGate(sceneOf(format))
    else {
      if (entry === 'song_open_download') track('vip_denied', format)
      showTierGate(featureOf(format), sceneOf(format), error, entry)
    }
    return true
  }

  /** Resolves true if the user may download the format. Otherwise says why, unless the row shows it already. */
  async function isAllowed(of: ClientSong, format: AudioFormat): Promise<boolean> {
    if (!status.value) {
      await refreshStatus()
      if (!status.value) {
        tellDownloadFailure(statusFailure, 'song.actions.network_abnormality_try_again_later')
        return false
      }
    }
    if (!status.value[format]?.generated) return false
    if (!featureOf(format).enabled) {
      track('feature_disabled', format)
      showToast(translate('song.download.this_download_option_is_currently_unavailable'))
      return false
    }
    // Counted before the permission is known, so refused taps are included. Taps that only show a
    // saved file never get here.
    if (origin === 'download_sheet') trackDownloadTap(of, `download_audio_${format}`)
    if (status.value[format].has_download_permission) return true
    // Asks again, as the user may have bought what was missing, or the session may have ended.
    await Promise.all([refreshStatus(), renewMembership()])
    // Read anew, as the refresh may have replaced the status. If it failed, the earlier refusal
    // still stands.
    const { has_download_permission, deny_reason = '', deny_message } = status.value[format] ?? {}
    if (has_download_permission) return true
    if (!follow(deny_reason, format)) {
      const key = 'song.download.currently_do_not_have_permission_to_download_this_audio'
      showToast(deny_message || translate(key))
    }
    track('status_denied', format, { reason: deny_reason })
    return false
  }

  const showSaved = (format: AudioFormat, mode: 'completed' | 'downloaded'): void => {
    const { record: file } = local[format]
    if (!file) return
    // Clears only the state on display. The stored record stays until a new file replaces it, so
    // after a failed attempt `refreshLocal` can bring the old file back.
    const onRedownload = () => {
      local[format] = { state: 'none' }
      void save(format, true)
    }
    showDownloadResult({ file, mode, onRedownload })
  }

  /** Downloads the format, or shows the file on the phone unless `isForced`. */
  async function save(format: AudioFormat, isForced = false): Promise<void> {
    if (!song.value || (rules.oneAtATime && files.isAnyBusy())) return
    const songId = songNumber(song.value)
    if (!songId) {
      track('invalid_song', format)
      const key = 'song.download.song_information_is_abnormal_please_refresh_and_try_again'
      showToast(translate(key))
      return
    }
    // The checks are part of the run, so the format is busy from the tap on and not just while the
    // file is being transferred.
    await files.run(format, async (onProgress) => {
      if (!isForced) {
        // Looks at the phone again, as the file may have been deleted since the last check. A file
        // that is found is shown without asking the server, which also works offline.
        local[format] = await checkLocalDownloadRecord({ songId, type: format })
        if (local[format].record) return showSaved(format, 'downloaded')
      }
      // The song may have gone during the check above.
      if (!song.value || !(await isAllowed(song.value, format))) return
      await fetchFile({ song: song.value, songId, format, isForced, onProgress })
    })
  }

  async function fetchFile(wanted: WantedFile): Promise<void> {
    const { song: of, songId, format, isForced, onProgress } = wanted
    const { require_vip } = featureOf(format)
    const hasProof = of.downloadRights?.hasEvidenceRecord ?? false
    // With a proof of creation but no required membership, the link is signed only if
    // `signsProven` is set. Otherwise the address from the status is used directly.
    const isSigned = require_vip || (rules.signsProven === true && hasProof)
    const directUrl = urlOf(format)
    const delivery = isSigned ? 'secure_signed_url' : 'direct_url'
    track('attempt', format, {
      delivery,
      has_evidence_record: hasProof,
      should_prompt_evidence: of.downloadRights?.shouldPromptEvidence ?? false,
    })
    // Applies to signed downloads too: without an address in the status, no link is requested.
    if (!directUrl) {
      track('missing_url', format)
      return showToast(translate('song.download.invalid_audio_link'))
    }

    // The answer with the signed link sets the id again. The report reads the variable when the
    // result arrives, so it carries the final one.
    let downloadId = songService.createDownloadId()
    // Stays empty if the request for the signed link fails, and `tellFailure` then has no link to
    // offer.
    let url = isSigned ? '' : directUrl
    let outcome: DownloadResultReport | undefined
    try {
      if (isSigned) {
        const link = await songService.getSecureDownloadUrl(songId, 'audio', format, downloadId)
        ;({ url, downloadId } = link)
      }
      // The saver shows neither loading nor a notice, as the row has the progress and `showSaved`
      // the result. A forced download bypasses the dedupe key, which would be the same as the
      // first time.
      const file = await qovaSaveFile({
        url,
        fileName: songAudioFileName(of.title || translate('song.download.music_2'), songId),
        extension: format,
        dedupeKey: `song:${songId}:audio:${format}`,
        bypassDedupe: isForced,
        appendTimestamp: false,
        showSavedNotice: false,
        showLoading: false,
        onProgress,
        onDownloadResult: (report) => {
          outcome = report
          const direct = isSigned ? undefined : { entry: 'client_direct', url: directUrl }
          const facts = { song: of, downloadId, kind: 'audio', type: format } as const
          return reportDownloadOutcome({ ...facts, extension: format, origin, direct }, report)
        },
      })
      if (file) {
        const record = saveLocalDownloadRecord({ songId, type: format, file })
        local[format] = { state: 'current_valid', record }
        showSaved(format, 'completed')
      }
      // On iOS `file` is always missing, and only the report tells the result.
      track(outcome?.status === 'failed' ? 'failed' : 'success', format, { delivery })
    } catch (error) {
      console.warn('[QovaDownload] nothing was saved', error)
      // A forced download has reset the state to "none", although the earlier file may still
      // exist.
      await refreshLocal(songId)
      // The server can refuse the link even after the status allowed the download. A refusal that
      // leads to a gate or the login isn't tracked as a failure.
      if (follow(readRefusal(error).errorKey, format, error)) return
      const reason = describeDownloadError(error)
      const message = error instanceof Error ? error.message : String(error)
      track('failed', format, { delivery, error_reason: reason, error_message: message })
      await tellFailure(of, format, url, error)
    }
  }

  async function tellFailure(of: ClientSong, format: AudioFormat, url: string, error: unknown) {
    // Only a WAV has this way out, and only once there is an address. If nothing could be copied,
    // the plain message follows.
    if (rules.offersLink && format === 'wav' && url) {
      const reason = describeDownloadError(error)
      logservClient.track('download_fallback_copy', {
        song_id: of.id,
        song_name: of.title,
        type: '无损音频',
        error_reason: reason,
        action_origin: 'audio_sheet',
        object_type: 'song',
        object_id: songNumber(of),
      })
      const key = 'song.download.lossless_audio_extraction_failed_due_to_the_backup_download'
      if (await offerLink(error, url, translate(key, { value1: reason }))) return
    }
    tellDownloadFailure(error)
  }

  /** Offers the file on the phone when there is no network. */
  function openSaved(): boolean {
    // Relies on `local`, so `refreshLocal` has to have run before. The result tells the caller
    // whether there was a file to show.
    const format = formats.find((candidate) => local[candidate].record)
    if (format) showSaved(format, 'downloaded')
    return format !== undefined
  }

  return { formats: shown, refreshStatus, refreshLocal, save, openSaved }
}
