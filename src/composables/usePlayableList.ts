/** The songs of a list on a screen, which the player plays on where the screen ends. */
import { type MaybeRefOrGetter, toValue, watch } from 'vue'
import type { ClientSong } from '@/services/songMapper'
import { withoutDeleted } from '@/services/songRecords'
import { loadPlaylistPage, type QueueLoadConfig } from './player/playlistLoader'
import type { PlaySource } from './player/playQueue'
import { type ListPage, type PagedListOptions, usePagedList } from './usePagedList'
import { type PlayOptions, usePlayer } from './usePlayer'

const DOUBLE_TAP = 300

const sourceOf = ({ type }: QueueLoadConfig): PlaySource =>
  type === 'user_library' ? 'mine' : type

export function usePlayableList(
  config: MaybeRefOrGetter<QueueLoadConfig>,
  {
    onPage,
    loadPage = (page, size) => loadPlaylistPage(toValue(config), page, size),
  }: Pick<PagedListOptions<ClientSong>, 'onPage'> & {
    /** For lists that a queue can't go on with by itself. */
    loadPage?(page: number, size: number): Promise<ListPage<ClientSong>>
  } = {},
) {
  const player = usePlayer()
  const songs = usePagedList(
    async (page, size) => {
      const answer = await loadPage(page, size)
      return { hasMore: answer.list.length >= size, ...answer, list: withoutDeleted(answer.list) }
    },
    { onPage },
  )
  watch(
    () => songs.items.value.some(({ isDeleted }) => isDeleted),
    (isOneGone) => isOneGone && songs.change(withoutDeleted),
  )
  let begunAt = 0

  /** For the player: these songs, and how they go on. */
  const queue = (): PlayOptions => ({
    source: sourceOf(toValue(config)),
    newQueue: songs.items.value,
    loadConfig: toValue(config),
    currentPage: songs.pagesRead(),
    currentPageSize: songs.pageSize,
  })

  /** A tap on a song: plays it, or pauses and goes on when it is the current one. */
  function play(song: ClientSong): void {
    if (song.id === player.currentSong.value?.id) {
      // the second half of a double tap must not silence what the first began
      if (Date.now() - begunAt > DOUBLE_TAP) player.togglePlay()
      return
    }
    begunAt = Date.now()
    player.handlePlaySong(song, true, queue())
  }

  return { ...songs, queue, play }
}
