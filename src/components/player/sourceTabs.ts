/** The three lists that the player can play from by itself. */
import type { PlaySource } from '@/composables/player/playQueue'

export const playerSourceTabs = ['liked', 'fm', 'mine'] as const
export type SourceTab = (typeof playerSourceTabs)[number]

/** Every list that is neither liked songs nor the user's own counts as recommended. */
export function tabForPlaySource(source: PlaySource): SourceTab {
  if (source === 'album') return 'mine'
  return source === 'liked' || source === 'mine' ? source : 'fm'
}
