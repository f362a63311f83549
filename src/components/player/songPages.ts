/**
 * The player's pages: the current song between its neighbours of the queue. Three pages turn in a ring, so
 * that a swipe draws nothing under the finger and the queue seems endless.
 */
import { computed, nextTick, onScopeDispose, type Ref, ref, watch } from 'vue'
import { findSongIndex } from '@/composables/player/playQueue'
import type { ClientSong } from '@/services/songMapper'

const TURN_TIME = 300
/** Delay in ms, so that quick swipes play only the last song. */
const REST = 50
/** Delay in ms before the next page is filled, so that the new song is drawn first. */
const FILL_AFTER = 400

const inRing = (index: number, count: number) => ((index % count) + count) % count

export function useSongPages({
  song,
  queue,
  play,
}: {
  song: Readonly<Ref<ClientSong | undefined>>
  queue: Readonly<Ref<ClientSong[]>>
  /** Plays the song to which the user has swiped. */
  play(song: ClientSong): void
}) {
  /** The page on screen. */
  const page = ref(1)
  /** The page that the other two are filled around, and its song's place in the queue. */
  const centre = ref({ page: 1, place: -1 })
  /** Duration of the turn in ms; 0 while the pages follow the player without an animation. */
  const turnTime = ref(TURN_TIME)
  /** The song to which the user has swiped, until the player has it. */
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

  /** Makes the page on screen the centre. Only the page beyond it gets a new song. */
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
      clearTimeout(landing) // the queue was replaced, so the swipe in the old one no longer counts
      wanted = undefined
    }
    const place = findSongIndex(queue.value, wanted ?? song.value)
    if (place >= 0 && !isAlone.value && placeOf(page.value) === place) return // already shown, e.g. after a swipe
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
    /** Call this when a finger touches the pages, so that both neighbours are ready. */
    hold() {
      clearTimeout(landing)
      centrePages()
    },
    /** Call this when the finger is lifted. */
    release() {
      clearTimeout(landing)
      const shown = shownSong.value
      wanted = shown && findSongIndex([shown], song.value) < 0 ? shown : undefined
      if (wanted) landing = setTimeout(applySwiperChange, TURN_TIME + REST)
      else fillLater()
    },
  }
}
