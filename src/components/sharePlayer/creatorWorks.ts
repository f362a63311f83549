/** The number of songs that a shared song's creator has published, as the text of a link to them. */
import { computed, shallowRef, watch } from 'vue'
import { translate } from '@/locales/translate'
import { unwrap } from '@/services/base/unwrap'
import type { ClientSong } from '@/services/songMapper'
import { userService } from '@/services/userService'
import { keepTrying } from '@/utils/keepTrying'

/** Smaller numbers aren't shown. */
const WORTH_TELLING = 3
/**
 * Larger numbers are cut: 1200 becomes "999+", while 999 is still shown in full.
 */
const MOST = 999

export function useCreatorWorks(song: () => ClientSong | undefined) {
  // The count is stored with its creator's ID, so it can't be shown for the creator of the next
  // song.
  const known = shallowRef({ creatorId: 0, count: 0 })
  const creatorId = () => song()?.creator?.id ?? 0

  const load = keepTrying('[SharePlayer] the number of songs', async (id: number) => {
    if (!id) return
    const { song_count: count } = unwrap(await userService.getEffectiveSongCount(id))
    // The song may have changed during the request, so an answer for an earlier creator is
    // dropped.
    if (Number.isInteger(count) && creatorId() === id) known.value = { creatorId: id, count }
  })
  watch(creatorId, load, { immediate: true })

  // Until the answer arrives, the number that came with the song is used, which may be undefined.
  const count = computed(() =>
    known.value.creatorId === creatorId() ? known.value.count : song()?.creator?.songCount,
  )
  // An unknown count, 0, 1 and 2 all give the general text without a number.
  const label = computed(() => {
    if (!count.value || count.value < WORTH_TELLING) return translate('song.share.more_works')
    const value1 = count.value > MOST ? `${MOST}+` : count.value
    return translate('song.share.song_count', { value1 })
  })
  return { count, label }
}
