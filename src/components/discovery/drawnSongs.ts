/** Refreshes the counts and likes of the drawn songs when their page is shown again. */
import { type InjectionKey, provide } from 'vue'
import { songNumber } from '@/composables/player/playQueue'
import { useSocialState } from '@/composables/social/useSocialState'
import { onPageShow } from '@/runtime/lifecycle'
import type { ClientSong } from '@/services/songMapper'

export const drawnSongsKey: InjectionKey<Set<ClientSong>> = Symbol('drawn songs')

export function renewDrawnSongs(): void {
  const { refreshCounts, fetchLikeStatuses } = useSocialState()
  const drawn = new Set<ClientSong>()
  provide(drawnSongsKey, drawn)
  onPageShow(() => {
    const ids = [...drawn].map(songNumber).filter(Boolean)
    if (!ids.length) return
    void refreshCounts(ids)
    void fetchLikeStatuses(ids, true)
  })
}
