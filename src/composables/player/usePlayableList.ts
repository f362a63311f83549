/** The songs of a list on a screen. After them, the player loads more itself if `loadPlaylistPage` can. */
import { type MaybeRefOrGetter, toValue, watch } from 'vue'
import type { ClientSong } from '@/services/songMapper'
import { withoutDeleted } from '@/services/songRecords'
import { onUserChanged } from '@/utils/authToken'
import { loadPlaylistPage, type QueueLoadConfig } from './playlistLoader'
import { type PlaySource, songNumber } from './playQueue'
import { useMinorMode } from '../useMinorMode'
import { type ListPage, type PagedListOptions, usePagedList } from '../usePagedList'
import { type PlayOptions, usePlayer } from './usePlayer'
import { useSocialState } from '../social/useSocialState'

const DOUBLE_TAP = 300

const sourceOf = ({ type }: QueueLoadConfig): PlaySource =>
  type === 'user_library' ? 'mine' : type

export function usePlayableList(
  config: MaybeRefOrGetter<QueueLoadConfig>,
  {
    onPage,
    loadPage = (page, size) => loadPlaylistPage(toValue(config), page, size),
  }: Pick<PagedListOptions<ClientSong>, 'onPage'> & {
    /** Loads a page for the screen. The player still uses `loadPlaylistPage`. */
    loadPage?(page: number, size: number): Promise<ListPage<ClientSong>>
  } = {},
) {
  const player = usePlayer()
  const { beginCountRead, updateCounts, fetchLikeStatuses } = useSocialState()
  const { isEnabled: isMinorMode } = useMinorMode()

  /** Reloads the likes, which may have changed on another phone. */
  function renewHearts(shown: ClientSong[]): void {
    if (!isMinorMode.value) void fetchLikeStatuses(shown.map(songNumber), true)
  }

  const songs = usePagedList(
    async (page, size) => {
      const read = beginCountRead()
      const answer = await loadPage(page, size)
      for (const song of answer.list) updateCounts(song.id, song, read)
      return { hasMore: answer.list.length >= size, ...answer, list: withoutDeleted(answer.list) }
    },
    {
      onPage(found) {
        renewHearts(found)
        onPage?.(found)
      },
    },
  )
  onUserChanged(() => renewHearts(songs.items.value))
  watch(
    () => songs.items.value.some(({ isDeleted }) => isDeleted),
    (isOneGone) => isOneGone && songs.change(withoutDeleted),
  )
  let begunAt = 0

  /** Returns these songs for the player, with a way to load more. */
  const queue = (): PlayOptions => ({
    source: sourceOf(toValue(config)),
    newQueue: songs.items.value,
    loadConfig: toValue(config),
    currentPage: songs.pagesRead(),
    currentPageSize: songs.pageSize,
  })

  /** Handles a tap on a song: plays it, or pauses or resumes it if it is the current one. */
  function play(song: ClientSong): void {
    if (song.id === player.currentSong.value?.id) {
      // the second half of a double tap must not pause the song again
      if (Date.now() - begunAt > DOUBLE_TAP) player.togglePlay()
      return
    }
    begunAt = Date.now()
    player.handlePlaySong(song, true, queue())
  }

  return { ...songs, queue, play }
}
