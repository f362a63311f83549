/** The player's three tabs, each with a list of songs. */
import type { PlaySource } from '@/composables/player/playQueue'

export const playerSourceTabs = ['liked', 'fm', 'mine'] as const
export type SourceTab = (typeof playerSourceTabs)[number]

/** Returns "mine" for albums, and "fm" (the recommendations) for every list without a tab of its own. */
export function tabForPlaySource(source: PlaySource): SourceTab {
  if (source === 'album') return 'mine'
  return source === 'liked' || source === 'mine' ? source : 'fm'
}
