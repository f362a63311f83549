/** The ids of a list's selected songs. */
import { computed, reactive } from 'vue'
import { songNumber } from '@/composables/player/playQueue'
import type { ClientSong } from '@/services/songMapper'

export function useSongSelection(shown: () => ClientSong[]) {
  const selected = reactive(new Set<number>())
  const isSelected = (song: ClientSong) => selected.has(songNumber(song))
  const isAllSelected = computed(() => shown().length > 0 && shown().every(isSelected))

  function toggle(song: ClientSong) {
    const number = songNumber(song)
    if (!selected.delete(number)) selected.add(number)
  }

  /** Selects or deselects all shown songs. Those hidden by a search stay as they are. */
  function toggleAll() {
    const wasOn = isAllSelected.value
    for (const song of shown()) {
      if (wasOn) selected.delete(songNumber(song))
      else selected.add(songNumber(song))
    }
  }

  return { selected, isSelected, isAllSelected, toggle, toggleAll }
}
