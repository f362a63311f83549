/** The media library: pictures, videos, sounds and documents that a user has uploaded. */
import type { AudioUploadMeta } from '@/utils/audioKind'
import type { MediaKind } from '@/utils/selectedFile'
import type { Id } from '@/utils/serverFields'
import { apiClient } from './base/apiClient'

/**
 * The audio fields are optional here, as an item can be of another kind, while `update` takes the
 * complete set.
 */
export interface MediaLibraryItem extends Partial<AudioUploadMeta> {
  id: number
  type: MediaKind
  url?: string
  name?: string
  /** Bytes. */
  size?: number
  /** Seconds. */
  duration?: number
  thumb_url?: string
  /** "score": sheet music. */
  origin?: { kind?: string }
}

/**
 * Only the address is certain, so a caller must cope without the size and the number of pages.
 */
export interface DocumentPage {
  url: string
  width?: number
  height?: number
  total_pages?: number
}

const LIBRARY = '/serv/api/v1/media-library'
/**
 * Encoding keeps an id within one path segment: "a/b" becomes "a%2Fb".
 */
const itemPath = (id: Id) => `${LIBRARY}/${encodeURIComponent(id)}`

export const mediaLibraryService = {
  list: (query: { type: MediaKind | 'all'; page: number; page_size: number; focus_id?: Id }) =>
    apiClient.get<{
      list: MediaLibraryItem[]
      pagination?: { total: number; total_pages: number }
    }>(LIBRARY, query),
  // A kind may be absent from the answer, so read a missing count as undefined, not as a number.
  getCounts: () => apiClient.get<Partial<Record<MediaKind, number>>>(`${LIBRARY}/counts`),
  create: (item: Omit<MediaLibraryItem, 'id'>) => apiClient.post<MediaLibraryItem>(LIBRARY, item),
  // Setting the same details twice ends in the same state, hence `repeatable`, which `create`
  // doesn't pass. The answer may come without the item.
  update: (id: Id, meta: AudioUploadMeta) =>
    apiClient.patch<MediaLibraryItem | undefined>(itemPath(id), { ...meta }, { repeatable: true }),
  remove: (id: Id) => apiClient.delete(itemPath(id)),
  getDocumentPage: (id: Id, page: number, quality: 'standard' | 'large') =>
    apiClient.get<DocumentPage>(`${itemPath(id)}/preview`, { page, quality }, { timeout: 30_000 }),
}
