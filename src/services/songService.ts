/**
 * Songs on the server: lists, details, counters, lyrics, extras, rankings and downloads. Answers are returned
 * unchanged: check them with `unwrap`, and read songs with `mapSong`.
 */
import { normalizeLyricsTimelineResponse } from '@/utils/lyricsDocument'
import type { Id, ServerRecord } from '@/utils/serverFields'
import { apiClient } from './base/apiClient'
import { type ApiResponse, unwrap } from './base/unwrap'
import type { MidiJob, ScoreJob, StemJobs } from './songJobRecords'
import {
  buildDownloadContextParams,
  createDownloadId,
  type SongDownloadStatus,
  getSecureDownloadUrl,
  reportDownloadResult,
} from './songDownloads'

type Params = Record<string, unknown>

/**
 * The total may stand at the top or inside `pagination`, and both are optional, so a reader has to
 * allow for either.
 */
export interface SongListData {
  /** Records for `mapSongs`. */
  list: unknown[]
  total?: number
  pagination?: { total?: number; total_pages?: number }
  [field: string]: unknown
}

const SONGS = '/serv/api/v1/songs'

/**
 * The id is encoded, so a slash in it can't add a path segment. `part` is not encoded, which lets
 * callers pass 'lrc/plain', so pass only fixed text there. songPath(42, 'pin') gives
 * /serv/api/v1/songs/42/pin, and without a part no slash is added at the end.
 */
const songPath = (id: Id, part = '') => `${SONGS}/${encodeURIComponent(id)}${part && `/${part}`}`

/**
 * Used by the three timeline methods, which therefore return a normalized document instead of the
 * server's answer and reject when the server refuses. Callers must not unwrap their result again.
 */
async function timelineOf(id: Id, request: Promise<ApiResponse>) {
  const answer = await request
  unwrap(answer) // else the editor would take a refusal for a song without lyrics, and save that
  return normalizeLyricsTimelineResponse(answer, id)
}

export const songService = {
  /** The list for minors has its own time limit, so that it doesn't keep the other lists waiting. */
  getList: (params: Params = {}) =>
    apiClient.get<SongListData>(SONGS, params, params.minor_mode ? { timeout: 10_000 } : {}),
  getDetail: (id: Id, params: Params = {}) => apiClient.get<ServerRecord>(songPath(id), params),
  // Placeholders are requested only if the option is exactly true. Both settings are sent with
  // each request, with false and 0 as the standard.
  getBasicInfoBatch: (
    songIds: Id[],
    options: { includeUnavailablePlaceholders?: boolean; rankingWeekOffset?: number } = {},
  ) =>
    apiClient.post<ServerRecord>(`${SONGS}/batch-info`, {
      song_ids: songIds,
      include_unavailable_placeholders: options.includeUnavailablePlaceholders === true,
      ranking_week_offset: options.rankingWeekOffset ?? 0,
    }),
  getSongItemByFields: (id: Id, fields: string[]) =>
    apiClient.post<ServerRecord>(songPath(id, 'item-fields'), { fields }),
  getLikedSongs: (params: Params = {}) => apiClient.get<SongListData>(`${SONGS}/liked`, params),
  getFollowingSongs: (params: Params = {}) =>
    apiClient.get<SongListData>(`${SONGS}/following`, params),
  // This list and the one by tag live outside the songs path but are typed with the same list
  // shape.
  getCategorySongs: (params: Params = {}) =>
    apiClient.get<SongListData>('/serv/api/v1/discovery/category', params),
  getTagSongs: (params: Params = {}) =>
    apiClient.get<SongListData>('/serv/api/v1/search/tag', params),
  getDiscoveryCategories: () => apiClient.get<ServerRecord>('/serv/api/v1/discovery/categories'),
  getCoverColor: (id: Id) => apiClient.get<ServerRecord>(songPath(id, 'cover-color')),
  getProfile: (id: Id) => apiClient.get<ServerRecord>(songPath(id, 'profile')),
  getNotePlayback: (id: Id) => apiClient.get<ServerRecord>(songPath(id, 'wechat-note/playback')),
  /** Returns the progress of a song that is being made. */
  getQueueStatus: (taskId: Id) =>
    apiClient.get<ServerRecord>(`/serv/api/v1/queue/${encodeURIComponent(taskId)}`),

  update: (id: Id, fields: Params) => apiClient.put<ServerRecord>(songPath(id), fields),
  // Uses the same address as `update` but sends the one field, so the song's other fields aren't
  // part of the request.
  setVisibility: (id: Id, isPublic: boolean) =>
    apiClient.put<ServerRecord>(songPath(id), { is_public: isPublic }),
  // Sends the wanted state and not a switch, so asking twice for the same state means the same.
  // `replaceSongId` names another song and can be left out.
  setPinnedState: (id: Id, isPinned: boolean, replaceSongId?: Id) =>
    apiClient.put<ServerRecord>(songPath(id, 'pin'), {
      is_pinned: isPinned,
      replace_song_id: replaceSongId,
    }),
  delete: (id: Id) => apiClient.delete<ServerRecord>(songPath(id)),
  getRecycleBinSummary: () => apiClient.get<ServerRecord>(`${SONGS}/recycle-bin/summary`),
  getRecycleBin: (params: Params = {}) =>
    apiClient.get<SongListData>(`${SONGS}/recycle-bin`, params),
  restoreFromRecycleBin: (id: Id) => apiClient.post<ServerRecord>(songPath(id, 'restore')),

  // The play's id is sent only if there is one; an empty id counts as none, and the body is then
  // an empty object. `incrementPlayEndCount` takes its id in the same way.
  incrementPlayCount: (id: Id, playId?: string) =>
    apiClient.post<ServerRecord>(songPath(id, 'play'), playId ? { play_id: playId } : {}),
  incrementPlayEndCount: (id: Id, playId?: string) =>
    apiClient.post<ServerRecord>(songPath(id, 'play_end'), playId ? { play_id: playId } : {}),
  incrementShareCount: (id: Id, channel?: string) =>
    apiClient.post<ServerRecord>(songPath(id, 'share'), channel ? { channel } : {}),
  /** Counts for a festival's badge only, not as a share. */
  triggerFestivalShare: (id: Id, channel = 'copy_link') =>
    apiClient.post<ServerRecord>(songPath(id, 'share'), { channel, badge_only: true }),
  // The options are the third argument, so `undefined` has to hold the place of the parameters.
  // The timeline, the ranking rules and the download status turn `dedupe` off in the same way.
  getShareClientIp: () =>
    apiClient.get<ServerRecord>('/serv/api/v1/config/client-ip', undefined, { dedupe: false }),

  getLrcLyrics: (id: Id, params: { scope?: string; revision?: number } = {}) =>
    apiClient.get<ServerRecord>(songPath(id, 'lrc'), params),
  getPlainLrcLyrics: (id: Id) => apiClient.get<ServerRecord>(songPath(id, 'lrc/plain')),
  getLyricsTimeline: (id: Id) =>
    timelineOf(
      id,
      apiClient.get<ServerRecord>(songPath(id, 'lyrics-timeline'), undefined, { dedupe: false }),
    ),
  // Marked as not repeatable, in contrast to the requests for videos. The answer goes through
  // `timelineOf`, so the caller gets the timeline as the server returned it after saving.
  saveLyricsTimeline: (id: Id, body: Params) =>
    timelineOf(
      id,
      apiClient.put<ServerRecord>(songPath(id, 'lyrics-timeline'), body, { repeatable: false }),
    ),
  // Takes no timeline from the caller, only the revision it starts from, and returns the resulting
  // timeline like a save does.
  restoreAutoLyricsTimeline: (id: Id, baseRevision: number) =>
    timelineOf(
      id,
      apiClient.post<ServerRecord>(songPath(id, 'lyrics-timeline/restore-auto'), {
        base_revision: baseRevision,
      }),
    ),

  // Starting and asking share one address: POST starts the job and GET reads its state. Both
  // answers have the same type, so one reader serves both. Transcription and MIDI follow this
  // pattern.
  dispatchStem: (id: Id, stemMode: string) =>
    apiClient.post<StemJobs>(songPath(id, 'stem'), { stem_mode: stemMode }),
  getStemStatus: (id: Id) => apiClient.get<StemJobs>(songPath(id, 'stem')),
  dispatchMusicTranscription: (id: Id) =>
    apiClient.post<ScoreJob>(songPath(id, 'transcription'), {}),
  getMusicTranscriptionStatus: (id: Id) => apiClient.get<ScoreJob>(songPath(id, 'transcription')),
  // The download context is built anew for each call, so it fits the moment of the request.
  generateMidi: (id: Id) =>
    apiClient.post<MidiJob>(songPath(id, 'midi'), { ...buildDownloadContextParams() }),
  getMidiStatus: (id: Id) => apiClient.get<MidiJob>(songPath(id, 'midi')),

  // `songVideos.create` passes its whole request as the body, including the optional cover and
  // `force`. Like the local authorization it is marked as repeatable.
  createVideo: (id: Id, body: Params) =>
    apiClient.post<ServerRecord>(songPath(id, 'videos'), body, { repeatable: true }),
  getVideoOptions: (id: Id) => apiClient.get<ServerRecord>(songPath(id, 'videos/options')),
  authorizeLocalVideo: (id: Id, body: Params) =>
    apiClient.post<ServerRecord>(songPath(id, 'videos/local-authorization'), body, {
      repeatable: true,
    }),
  // The request that `createVideo` sends as a body goes here as parameters, which lets the server
  // look for the matching video.
  getLatestVideo: (id: Id, params: Params = {}) =>
    apiClient.get<ServerRecord>(songPath(id, 'videos/latest'), params),
  // Addressed by the id of the video and not of the song, so `songPath` doesn't fit.
  getVideo: (videoId: Id) =>
    apiClient.get<ServerRecord>(`/serv/api/v1/song-videos/${encodeURIComponent(videoId)}`),

  getSongRanking: (id: Id) => apiClient.get<ServerRecord>(songPath(id, 'ranking')),
  // An offset of 0 is the standard and is sent too.
  getBatchRanking: (songIds: Id[], weekOffset = 0) =>
    apiClient.post<ServerRecord>(`${SONGS}/batch-ranking`, {
      song_ids: songIds,
      week_offset: weekOffset,
    }),
  getWeekRanking: (params: { limit?: number; offset?: number; week_offset?: number } = {}) =>
    apiClient.get<ServerRecord>(`${SONGS}/ranking/week`, params),
  getRankingRulesConfig: () =>
    apiClient.get<ServerRecord>(`${SONGS}/ranking/config`, undefined, {
      skipToken: true,
      dedupe: false,
    }),

  getDownloadStatus: (id: Id) =>
    apiClient.get<SongDownloadStatus>(songPath(id, 'download-status'), undefined, {
      dedupe: false,
    }),
  getSecureDownloadUrl,
  reportDownloadResult,
  createDownloadId,
}
