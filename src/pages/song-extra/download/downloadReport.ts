/** Reports on downloads: each tap to analytics, and each result to the server. */
import type { DownloadResultReport } from '@/composables/files/saveFile'
import { songNumber } from '@/composables/player/playQueue'
import { logservClient } from '@/services/logserv'
import type { ClientSong } from '@/services/songMapper'
import { songService } from '@/services/songService'
import { getLogUserId } from '@/utils/logUserIds'

export const trackDownloadTap = (song: ClientSong, actionType: string): void =>
  logservClient.track('download_sheet_action', {
    action_type: actionType,
    song_id: song.id,
    song_name: song.title,
    object_type: 'song',
    object_id: songNumber(song),
  })

export interface ReportedDownload {
  song: ClientSong
  downloadId: string
  kind: 'audio' | 'stem' | 'lyrics'
  type: string
  extension: string
  /** The page or section with the download button, e.g. "lyrics_sheet". */
  origin: string
  /** The file's address. Missing for audio from a signed link, and for text saved without a link. */
  direct?: { entry: string; url: string }
  isOwner?: boolean
}

/** Returns host and path only, as the rest of an address may contain a secret. */
function resourceOf(url: string) {
  const [, host, path] = /^https?:\/\/([^/?#]+)([^?#]*)/i.exec(url) ?? []
  return host && { resource_host: host, resource_key: path }
}

export function reportDownloadOutcome(
  download: ReportedDownload,
  outcome: DownloadResultReport,
): Promise<void> {
  const { song, downloadId, kind, type, extension, origin, direct } = download
  const owner = Number(song.userId) || undefined
  const isOwner = owner && String(owner) === getLogUserId()
  return songService.reportDownloadResult(downloadId, {
    status: outcome.status,
    song_id: songNumber(song),
    song_owner_id: owner,
    download_kind: kind,
    download_type: type,
    file_extension: extension,
    entry: direct?.entry,
    delivery: outcome.extra?.delivery,
    is_owner: download.isOwner ?? isOwner,
    ...(direct && resourceOf(direct.url)),
    duration_ms: outcome.durationMs,
    started_at: outcome.startedAt,
    reason_code: outcome.reasonCode,
    reason_message: outcome.reasonMessage,
    http_status: outcome.httpStatus,
    file_size: outcome.fileSize,
    extra: { action_origin: origin, ...outcome.extra },
  })
}
