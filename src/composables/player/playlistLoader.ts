/** Loads lists of songs page by page, for their screens and for the queue that continues them. */
import { type ApiResponse, unwrap } from '@/services/base/unwrap'
import { playlistService } from '@/services/playlistService'
import { type ClientSong, mapSongs } from '@/services/songMapper'
import { songService } from '@/services/songService'
import type { ServerRecord } from '@/utils/serverFields'
import { defaultPageSize } from '../usePagedList'

/**
 * Describes a list and how to ask for it; requestPage picks the request by `type`. The ids are
 * optional, so a config may lack one: "user_library", "playlist" and "album" then give an empty
 * page and a warning, while "liked" is requested without a user.
 */
export type QueueLoadConfig =
  | {
      type: 'user_library'
      userId?: number | string
      sort?: string
      /** "profile": the order of the profile, its pinned songs first. */
      pinScope?: string
      /** Used only with the profile's order. */
      visibility?: string
      publicOnly?: boolean
      searchKeyword?: string
    }
  | { type: 'playlist'; playlistId?: number | string }
  | { type: 'album'; albumId?: number | string }
  | { type: 'liked'; userId?: number | string }
  | { type: 'recommend'; minorMode?: boolean; refreshSeed?: number | string }
  | { type: 'following' }
  /** The queue can't load more songs of this and the following lists. Only their screens can. */
  | { type: 'rank' }
  | { type: 'category'; tag?: string }
  | { type: 'tag'; tag?: string; sort?: string }

export interface PlaylistPage {
  list: ClientSong[]
  hasMore: boolean
}

type Answer = ApiResponse<ServerRecord>

/**
 * A request that is already under way, with the test for further pages that suits its kind of
 * answer. loadPlaylistPage calls `hasMore` only once it knows that `list` is an array, so the test
 * may read its length.
 */
interface PageRequest {
  answer: Promise<Answer>
  hasMore(data: ServerRecord): boolean
}

/**
 * One shared object for lists that can't be requested and for answers without a list. Callers must
 * not change it or its `list`.
 */
const NOTHING: PlaylistPage = { list: [], hasMore: false }

/** Rejects if the server fails, as an empty page would mean that the list has no more songs. */
export async function loadPlaylistPage(
  config: QueueLoadConfig,
  page: number,
  pageSize = defaultPageSize,
): Promise<PlaylistPage> {
  const request = requestPage(config, page, pageSize)
  if (!request) return NOTHING
  // The answer is unwrapped before its list is looked at, so that a refusal rejects here instead
  // of passing for the end of the list.
  const data = unwrap(await request.answer)
  if (!Array.isArray(data?.list)) return NOTHING
  return { list: mapSongs(data.list), hasMore: request.hasMore(data) }
}

function requestPage(
  config: QueueLoadConfig,
  page: number,
  pageSize: number,
): PageRequest | undefined {
  const range = { page, page_size: pageSize }
  // Without a page count, a full page is taken to mean that more follow: with a page size of 20,
  // 20 songs give true and 19 give false. If the list ends exactly with a full page, one more
  // request brings an empty page and ends it.
  const isFull = ({ list }: ServerRecord) => list.length >= pageSize
  // The server's page count goes first: page 3 of 3 is the last even if it is full.
  const byPagination = (data: ServerRecord) =>
    data.pagination ? data.pagination.page < data.pagination.total_pages : isFull(data)

  switch (config.type) {
    case 'user_library':
      if (!config.userId) return missing(config.type, 'userId')
      return { answer: songService.getList(libraryQuery(config, range)), hasMore: byPagination }
    case 'recommend': {
      const query = {
        ...range,
        source: 'recommend',
        public_only: true,
        minor_mode: config.minorMode ? 1 : undefined,
        refresh_seed: config.refreshSeed,
      }
      return { answer: songService.getList(query), hasMore: byPagination }
    }
    case 'playlist':
      if (!config.playlistId) return missing(config.type, 'playlistId')
      return { answer: playlistService.getSongs(config.playlistId, range), hasMore: isFull }
    case 'album':
      if (!config.albumId) return missing(config.type, 'albumId')
      return { answer: playlistService.getSongs(config.albumId, range), hasMore: isFull }
    case 'liked': {
      const query = { ...range, user_id: config.userId }
      return { answer: songService.getLikedSongs(query), hasMore: isFull }
    }
    case 'following':
      return {
        answer: songService.getFollowingSongs(range),
        // Here the total number of songs decides: with 41 songs and 20 to a page, page 2 has more
        // after it (40 < 41) and page 3 has not. Without a total the list ends after this page.
        hasMore: ({ pagination }) => page * pageSize < (pagination?.total ?? 0),
      }
    default:
      return undefined
  }
}

function libraryQuery(
  config: QueueLoadConfig & { type: 'user_library' },
  range: { page: number; page_size: number },
) {
  const {
    userId,
    sort = 'newest',
    pinScope,
    visibility = 'all',
    publicOnly,
    searchKeyword,
  } = config
  // `visibility` is sent only along with the profile's order; spreading `false` adds no fields. An
  // empty keyword becomes undefined, so it isn't sent as a search for nothing.
  return {
    ...range,
    user_id: userId,
    shuffle: 0,
    sort,
    ...(pinScope === 'profile' && { pin_scope: 'profile', visibility }),
    public_only: publicOnly,
    search: searchKeyword || undefined,
  }
}

/**
 * Returns undefined, so that requestPage can warn and give up in one statement.
 */
function missing(type: string, field: string): undefined {
  console.warn(`[playlistLoader] ${field} is required for ${type}`)
}
