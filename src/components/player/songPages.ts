/**
 * The player's pages: the current song, and its neighbours of the queue above and below. Three pages
 * turn in a ring, so that a swipe draws nothing anew under the finger, and the queue seems endless.
 */
import { computed, nextTick, onScopeDispose, type Ref, ref, watch } from 'vue'
import { findSongIndex } from '@/composables/player/playQueue'
import type { ClientSong } from '@/services/songMapper'

const TURN_TIME = 300
/** Quick swipes play only the song that they end on. */
const REST = 50
/** ms that the new song has for itself before the next page is filled. */
const FILL_AFTER = 400

const inRing = (index: number, count: number) => ((index % count) + count) % count

export function useSongPages({
  song,
  queue,
  play,
}: {
  song: Readonly<Ref<ClientSong | undefined>>
  queue: Readonly<Ref<ClientSong[]>>
  /** The user has turned to this song. */
  play(song: ClientSong): void
}) {
  /** The page in sight. */
  const page = ref(1)
  /** The pages are filled as seen from this page, which shows the song at this place of the queue. */
  const centre = ref({ page: 1, place: -1 })
  /** ms; 0 while the pages follow the player unseen. */
  const turnTime = ref(TURN_TIME)
  /** The user has turned to this song, and the player doesn't have it yet. */
  let wanted: ClientSong | undefined
  let landing: ReturnType<typeof setTimeout> | undefined
  let filling: ReturnType<typeof setTimeout> | undefined

  const placeOf = (index: number) => {
    const apart = inRing(index - centre.value.page + 1, 3) - 1
    return inRing(centre.value.place + apart, queue.value.length)
  }
  const isAlone = computed(() => centre.value.place < 0 || !queue.value[centre.value.place])
  const displayQueue = computed<(ClientSong | undefined)[]>(() =>
    isAlone.value ? [song.value] : [0, 1, 2].map((index) => queue.value[placeOf(index)]),
  )
  const shownSong = computed(() => displayQueue.value[isAlone.value ? 0 : page.value])

  /** Fills the page beyond the one in sight; its neighbours keep their songs. */
  function centrePages() {
    clearTimeout(filling)
    if (centre.value.page === page.value || isAlone.value) return
    centre.value = { page: page.value, place: placeOf(page.value) }
  }
  function fillLater() {
    clearTimeout(filling)
    filling = setTimeout(centrePages, FILL_AFTER)
  }

  function applySwiperChange() {
    wanted = undefined
    const target = shownSong.value
    if (target && findSongIndex([target], song.value) < 0) play(target)
    fillLater()
  }

  function syncDisplayQueue() {
    if (wanted && findSongIndex(queue.value, wanted) < 0) {
      clearTimeout(landing) // another list has come, and what it plays counts
      wanted = undefined
    }
    const place = findSongIndex(queue.value, wanted ?? song.value)
    if (place >= 0 && !isAlone.value && placeOf(page.value) === place) return // it follows the pages
    const known =
      isAlone.value || wanted
        ? -1
        : displayQueue.value.findIndex((entry) => entry && findSongIndex([entry], song.value) >= 0)
    if (place < 0) page.value = 0
    else if (known >= 0 && findSongIndex([shownSong.value!], song.value) < 0) {
      turnTime.value = 0
      page.value = known
      void nextTick(() => (turnTime.value = TURN_TIME))
    }
    centre.value = { page: page.value, place }
  }
  watch([song, queue, () => queue.value.length], syncDisplayQueue, { immediate: true })
  onScopeDispose(() => {
    clearTimeout(landing)
    clearTimeout(filling)
  })

  return {
    page,
    turnTime,
    displayQueue,
    shownSong,
    /** A finger touches the pages: what it may turn to has to be there. */
    hold() {
      clearTimeout(landing)
      centrePages()
    },
    /** It has let go. */
    release() {
      clearTimeout(landing)
      const shown = shownSong.value
      wanted = shown && findSongIndex([shown], song.value) < 0 ? shown : undefined
      if (wanted) landing = setTimeout(applySwiperChange, TURN_TIME + REST)
      else fillLater()
    },
  }
}
