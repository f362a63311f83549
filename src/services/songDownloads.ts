/** Links to a song's files, which are valid for minutes, and reports on the downloads. */
import type { Id } from '@/utils/serverFields'
import { translate } from '@/locales/translate'
import { encodeQueryString } from '@/utils/queryString'
import { randomText } from '@/utils/randomText'
import { apiBaseUrl, apiClient } from './base/apiClient'
import { buildApiError } from './base/apiError'
import { getCommonParams } from './base/commonParams'
import { type ApiResponse, isSuccess } from './base/unwrap'

type Query = Record<string, unknown>

export type DownloadKind = 'audio' | 'lyrics' | 'cover' | 'stem'

export interface SecureDownloadLink {
  url: string
  /** In seconds. */
  expiresIn: number
  /** Names this attempt in the link and in the report of its result. */
  downloadId: string
}

/**
 * The answer may hold a complete `url`, a `url_path` below the API's address or just a `token`.
 * `getSecureDownloadUrl` tries them in this order.
 */
interface DownloadToken {
  url?: string
  url_path?: string
  token?: string
  expires_in?: number
  download_id?: string
}

export interface DownloadFormatStatus {
  generated: boolean
  has_download_permission: boolean
  /** "NEED_EVIDENCE", "NEED_VIP", "NEED_TIER_UPGRADE" … */
  deny_reason?: string
  deny_message?: string
}

export interface SongDownloadStatus {
  song_id: number
  audio_url?: string
  audio_wav_url?: string
  /** Read it with `mapDownloadRights`. */
  download_rights?: unknown
  mp3?: DownloadFormatStatus
  wav?: DownloadFormatStatus
}

export interface DownloadContext {
  version: string
  os: string
  client_type: string
}

export function buildDownloadContextParams(): DownloadContext {
  const { version, os, client_type } = getCommonParams()
  return { version: version || '', os: os || '', client_type }
}

/**
 * Without parameters no question mark is added, so a `url_path` from the server comes out
 * unchanged behind the base address.
 */
function buildDownloadUrl(path: string, params: Query = {}): string {
  const query = encodeQueryString(params)
  return apiBaseUrl + path + (query && `?${query}`)
}

/**
 * Two attempts can fall into the same millisecond, so the time alone wouldn't tell them apart; the
 * random text does.
 */
export function createDownloadId(): string {
  return `dl_${Date.now()}_${randomText()}`
}

/**
 * Builds the link when the server sent only a token. A cover's token is itself the end of the
 * path, so its type, the context and the attempt's id are left out. The other kinds carry all of
 * these in the query.
 */
function linkOf(songId: Id, kind: DownloadKind, type: string, token: string, id: string): string {
  if (kind === 'cover') return buildDownloadUrl(`/serv/api/d/${encodeURIComponent(token)}`)
  // Gives the endpoint and the name of the type parameter: lyrics of type "lrc" lead to
  // `lyrics-download` with `format=lrc`. Covers have returned already, so `kind` is one of these
  // three and the lookup can't miss.
  const [file, typeName] = {
    audio: ['download', 'type'] as const,
    lyrics: ['lyrics-download', 'format'] as const,
    stem: ['stem-download', 'type'] as const,
  }[kind]
  return buildDownloadUrl(`/serv/api/v1/songs/${encodeURIComponent(songId)}/${file}`, {
    ...buildDownloadContextParams(),
    [typeName]: type,
    token,
    download_id: id,
  })
}

/**
 * Returns a link to one file. A refusal is thrown with its `errorKey`. For "NEED_VIP", "NEED_TIER_UPGRADE"
 * and "NEED_EVIDENCE", the app offers the user what is missing.
 */
export async function getSecureDownloadUrl(
  songId: Id,
  kind: DownloadKind,
  type: string,
  downloadId = '',
  revision?: number,
): Promise<SecureDownloadLink> {
  // Chosen before the request, so that the server hears the same id that the link will carry.
  const wantedId = downloadId || createDownloadId()
  // Spreading `false` adds nothing, so `revision` is missing from the body if it is undefined,
  // while revision 0 is still sent.
  const answer = await apiClient.post<DownloadToken>(
    `/serv/api/v1/songs/${encodeURIComponent(songId)}/download-token`,
    { kind, type, download_id: wantedId, ...(revision !== undefined && { revision }) },
    { repeatable: true },
  )
  if (!isSuccess(answer)) throw linkError(answer)

  const { url, url_path, token, expires_in, download_id } = answer.data ?? {}
  // An id from the server replaces the wanted one. Report the result under the returned
  // `downloadId`, not under the one passed in.
  const id = String(download_id || wantedId)
  const link = url || (url_path && buildDownloadUrl(url_path))
  // A success can still lack everything needed for a link. This check is also what makes `token!`
  // below hold: without a link, there is a token.
  if (!link && !token) throw linkError(answer)
  return {
    url: link || linkOf(songId, kind, type, token!, id),
    expiresIn: Number(expires_in) || 600,
    downloadId: id,
  }
}

/**
 * Puts the whole answer into the error as its data, which is how the `errorKey` gets to the
 * caller. The translated text steps in only if the server sent no message.
 */
const linkError = (answer: ApiResponse) =>
  buildApiError(
    { data: answer },
    answer.msg || translate('song.download.download_link_generation_failed'),
  )

/** Never rejects and never signs the user out. */
export async function reportDownloadResult(downloadId: string, fields: Query): Promise<void> {
  // Without an id there is no record to address, so nothing is sent.
  if (!downloadId) return
  try {
    await apiClient.post(
      `/serv/api/v1/download-records/${encodeURIComponent(downloadId)}/callback`,
      { download_id: downloadId, ...fields },
      { timeout: 5000, clearTokenOnUnauthorized: false },
    )
  } catch (error) {
    console.warn('[QovaDownload] the result was not reported', error)
  }
}
