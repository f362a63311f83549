/** Search for songs, people and lists, with completions and popular words. */
import type { ServerRecord } from '@/utils/serverFields'
import { apiClient } from './base/apiClient'

export type FoundKind = 'song' | 'user' | 'playlist' | 'album'

export interface SearchParams {
  q: string
  type: FoundKind | 'all'
  page: number
  page_size: number
  /** 1 for a search that counts among the popular ones. */
  track: 0 | 1
}

/** A search for "all" returns a few results of each kind; any other search returns a page of one kind. */
export interface SearchData {
  songs?: unknown[]
  creators?: unknown[]
  users?: unknown[]
  playlists?: unknown[]
  albums?: unknown[]
  list?: unknown[]
  pagination?: { total_pages?: number }
  /** The server refuses to search for these words. */
  blocked?: boolean
}

export interface Suggestion {
  text: string
  type?: string
  id?: number | string
}

const SEARCH = '/serv/api/v1/search'

export const searchService = {
  search: (params: SearchParams) => apiClient.get<SearchData>(SEARCH, { ...params }),
  suggest: (q: string, limit = 10) =>
    apiClient.get<{ enabled?: boolean; blocked?: boolean; list?: Suggestion[] }>(
      `${SEARCH}/suggest`,
      { q, limit },
    ),
  hot: (limit = 8) =>
    apiClient.get<{ enabled?: boolean; suggest_enabled?: boolean; list?: ServerRecord[] }>(
      `${SEARCH}/hot`,
      { limit },
    ),
}
