/** Users' media libraries, newest item first. */
import { areaState } from './areaState'
import type { Fields } from './fields'
import type { Local } from './local'
import { broughtThings } from './seed/broughtThings'
import { demoAccount } from './seed/people'
import { newId, personNamed } from './world/world'

/**
 * A value as well as the source of the type, so the list can be checked at run time and the two
 * can't drift apart.
 */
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

/** Only the demo account starts with a full library. */
const libraries = areaState((world) => {
  const own = broughtThings([...world.songs.values()])
  // Object.assign adds the id to the object that it was given, so the library holds those same
  // objects and not copies.
  const items = own.map((facts) => Object.assign(facts, { id: newId(world) }))
  return new Map([[personNamed(world, demoAccount.person).id, items]])
})

/** The user's own statements about a recording. */
export const soundFactsOf = (fields: Fields) => ({
  audio_kind: fields.text('audio_kind', 'unknown'),
  audio_kind_label: fields.text('audio_kind_label'),
  license_confirmed: fields.flag('license_confirmed'),
  license_confirmed_at: fields.text('license_confirmed_at'),
  license_confirmed_version: fields.text('license_confirmed_version'),
})

export function mediaItemsOf(local: Local, userId: number): MediaItem[] {
  const known = libraries(local)
  const items = known.get(userId) ?? []
  // Stores the new empty list too. Callers get the live array, and without this line an item added
  // to a first-time user's list would be lost.
  known.set(userId, items)
  return items
}

export function addMediaItem(
  local: Local,
  userId: number,
  facts: Omit<MediaItem, 'id'>,
): MediaItem {
  // `facts` is spread last, so an id that slipped in past the type would replace the new one.
  const item = { id: newId(local.world), ...facts }
  // Added at the front, which is what keeps the newest item first.
  mediaItemsOf(local, userId).unshift(item)
  return item
}
