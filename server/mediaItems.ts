/** What users have in their media libraries, newest first. */
import { areaState } from './areaState'
import type { Local } from './local'
import { newId } from './world/world'

export const mediaTypes = ['image', 'video', 'audio', 'file'] as const
export type MediaType = (typeof mediaTypes)[number]

export interface MediaItem {
  id: number
  type: MediaType
  url: string
  name: string
  size: number
  duration: number
  thumb_url?: string
  audio_kind?: string
  audio_kind_label?: string
  license_confirmed?: boolean
  license_confirmed_at?: string
  license_confirmed_version?: string
  origin?: { kind: string }
}

const libraries = areaState(() => new Map<number, MediaItem[]>())

export function mediaItemsOf(local: Local, userId: number): MediaItem[] {
  const known = libraries(local)
  const items = known.get(userId) ?? []
  known.set(userId, items)
  return items
}

export function addMediaItem(
  local: Local,
  userId: number,
  facts: Omit<MediaItem, 'id'>,
): MediaItem {
  const item = { id: newId(local.world), ...facts }
  mediaItemsOf(local, userId).unshift(item)
  return item
}
