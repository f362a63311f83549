/**
 * The user's latest changes to playlists and albums, for lists that were requested before them:
 *
 *     const asked = getPlaylistPatchRevision()
 *     const lists = await loadLists()
 *     return lists.map((list) => applyPlaylistPatch(list, asked))
 */
import { appEvents } from '@/runtime/events'
import type { ServerRecord } from '@/utils/serverFields'
import { onLogout } from '../useAuth'

export interface PlaylistPatch {
  title?: string
  description?: string
  cover_url?: string
  updated_at?: string
  is_public?: boolean | 0 | 1
}

declare module '@/runtime/events' {
  interface AppEvents {
    /** Without a payload anything may have changed. */
    'playlist-data-changed':
      | { action: 'updated'; id: number; patch: PlaylistPatch }
      | { action: 'deleted'; id: number; type: 'playlist' | 'album'; ownerId: number }
      | undefined
  }
}

const TEXTS = ['title', 'description', 'cover_url', 'updated_at'] as const

const patches = new Map<number, { revision: number; patch: PlaylistPatch }>()
let newest = 0

onLogout(() => patches.clear())

function readPatch(changes: ServerRecord): PlaylistPatch {
  const texts = TEXTS.filter((name) => typeof changes[name] === 'string')
  const patch: PlaylistPatch = Object.fromEntries(texts.map((name) => [name, changes[name]]))
  const isPublic = changes.is_public
  if (typeof isPublic === 'boolean' || isPublic === 0 || isPublic === 1) patch.is_public = isPublic
  return patch
}

/** Called once a change is saved, with all that is known of the list now. */
export function patchPlaylistCache(id: number, changes: ServerRecord): void {
  if (!Number.isSafeInteger(id) || id <= 0) return
  const patch = readPatch(changes)
  patches.set(id, { revision: ++newest, patch: { ...patches.get(id)?.patch, ...patch } })
  appEvents.emit('playlist-data-changed', { action: 'updated', id, patch })
}

/** Read it before lists are asked for. */
export const getPlaylistPatchRevision = (): number => newest

/** Applies the changes made since the revision `asked`. Without one, the last change is always applied. */
export function applyPlaylistPatch<List extends { id: unknown }>(list: List, asked = -1): List {
  const known = patches.get(Number(list.id))
  return !known || asked >= known.revision ? list : { ...list, ...known.patch }
}
