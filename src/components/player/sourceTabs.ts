/** The player's three own lists. */
import type { PlaySource } from '@/composables/player/playQueue'

export const playerSourceTabs = ['liked', 'fm', 'mine'] as const
export type SourceTab = (typeof playerSourceTabs)[number]

/** Returns "recommended" for every list other than the liked songs and the user's own. */
export function tabForPlaySource(source: PlaySource): SourceTab {
  if (source === 'album') return 'mine'
  return source === 'liked' || source === 'mine' ? source : 'fm'
}
