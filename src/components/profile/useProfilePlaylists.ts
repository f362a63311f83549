/** The playlists and albums of a profile. Each kind has its own list, which loads when it is first opened. */
import { computed, reactive, ref, watch } from 'vue'
import { fetchUserPlaylists, type PlaylistQuery } from '@/composables/playlist/usePlaylist'
import {
  applyPlaylistPatch,
  getPlaylistPatchRevision,
} from '@/composables/playlist/playlistPatches'
import { usePagedList } from '@/composables/usePagedList'
import { translate } from '@/locales/translate'
import { appEvents } from '@/runtime/events'
import { showToast } from '@/runtime/feedback'
import { navigateTo } from '@/runtime/navigation'
import { mapPlaylist, type Playlist } from '@/services/playlistRecord'
import type { UserProfile } from './userProfile'

/**
 * The types that a host can choose between. Each is also a key of `lists`, so the chosen type
 * picks its list directly.
 */
export type PlaylistsType = 'created_playlists' | 'created_albums' | 'collected_all'

const PAGE_SIZE = 50

export function useProfilePlaylists(
  profile: () => UserProfile | undefined,
  isHostView: () => boolean,
  activeTab: () => string,
) {
  // IDs of lists deleted while this profile is open. They keep a late or repeated answer from
  // bringing a list back, and keep a second report from lowering the counts again.
  const deleted = new Set<number>()
  const playlistsType = ref<PlaylistsType>('created_playlists')
  const counts = reactive({ albums: 0, playlists: 0, collected: 0 })
  // A newly loaded profile overwrites the counts that were adjusted here. While it is undefined,
  // Object.assign copies nothing and the counts stay.
  watch(profile, (known) => Object.assign(counts, known?.counts), { immediate: true })

  function listOf(query: Pick<PlaylistQuery, 'type' | 'playlistType'>) {
    return usePagedList<Playlist>(
      async (page, pageSize) => {
        // Read before the request, so that applyPlaylistPatch gets the revision from the time of
        // asking, not from the time of the answer.
        const asked = getPlaylistPatchRevision()
        const id = profile()?.id
        if (!id) return []
        const { list, hasMore } = await fetchUserPlaylists(id, { ...query, page, pageSize })
        // The answer may hold other types than the one asked for, so they are filtered here.
        // hasMore still comes from the answer itself, so a page that shrinks through filtering
        // doesn't end the list.
        const shown = list
          .filter((one) => !deleted.has(one.id))
          .filter(({ type }) => !query.playlistType || type === query.playlistType)
        return { list: shown.map((one) => applyPlaylistPatch(one, asked)), hasMore }
      },
      { pageSize: PAGE_SIZE },
    )
  }

  const lists = {
    created_playlists: listOf({ type: 'created', playlistType: 'playlist' }),
    created_albums: listOf({ type: 'created', playlistType: 'album' }),
    collected_all: listOf({ type: 'collected' }),
    guest_playlists: listOf({ type: 'all', playlistType: 'playlist' }),
  }
  const all = Object.values(lists)

  /** The list on screen; undefined on other tabs. */
  const current = computed(() => {
    // The albums tab shows created albums to hosts and guests alike. On the playlists tab, only a
    // host can choose a type.
    if (activeTab() === 'albums') return lists.created_albums
    if (activeTab() !== 'playlists') return undefined
    return isHostView() ? lists[playlistsType.value] : lists.guest_playlists
  })
  // Runs when another list comes on screen or the person changes, which is how a list loads when
  // it is first opened.
  watch(
    [current, () => profile()?.id],
    ([list, id], [, idBefore]) => {
      // All lists are emptied, not just the shown one, or the previous person's rows would wait on
      // the other tabs.
      if (id !== idBefore) for (const one of all) one.reset()
      if (list && id) void list.refresh({ keepTail: true })
    },
    { immediate: true },
  )

  const countOf = ({ type }: Pick<Playlist, 'type'>) => (type === 'album' ? 'albums' : 'playlists')
  const lower = (count: keyof typeof counts) => (counts[count] = Math.max(0, counts[count] - 1))
  // The same list can be in several of the lists, so all of them are searched. Those without it
  // keep their array, which spares needless updates.
  const patch = (id: number, edit: (list: Playlist) => Playlist) => {
    for (const list of all) {
      if (!list.items.value.some((one) => one.id === id)) continue
      list.items.value = list.items.value.map((one) => (one.id === id ? edit(one) : one))
    }
  }

  // Handles both the app's event and the menu's report. A deletion may arrive through both, so the
  // ID is remembered first and a repeat ends here.
  function drop(id: number, facts: { type: Playlist['type']; ownerId: number }) {
    if (!Number.isSafeInteger(id) || id <= 0 || deleted.has(id)) return
    deleted.add(id)
    // The owner's count and the collection's count are independent: a collected album of another
    // person lowers only the latter.
    if (facts.ownerId === profile()?.id) lower(countOf(facts))
    // Must run before the rows are removed below, since it looks for the row to decide whether to
    // count.
    if (lists.collected_all.items.value.some((one) => one.id === id)) lower('collected')
    for (const list of all) {
      if (list.items.value.some((one) => one.id === id)) {
        list.change((items) => items.filter((one) => one.id !== id))
      }
    }
  }

  // An event with another action, or with no details, can't be applied to single rows, so the
  // current list is loaded again.
  appEvents.on('playlist-data-changed', (change) => {
    if (change?.action === 'updated') patch(change.id, (list) => applyPlaylistPatch(list))
    else if (change?.action === 'deleted') drop(change.id, change)
    else void current.value?.refresh({ whole: true })
  })

  // Called by the creation page through its `created` event. A record that can't be mapped changes
  // nothing.
  function created(record: unknown) {
    const list = mapPlaylist(record)
    if (!list) return
    counts[countOf(list)]++
    const type = list.type === 'album' ? 'created_albums' : 'created_playlists'
    if (playlistsType.value === type) void current.value?.refresh({ keepTail: true })
    else playlistsType.value = type // this also loads the lists of that type
  }

  // A second tap during the navigation would open the page twice.
  let isOpening = false
  async function openCreatePlaylist() {
    // Collected lists are made by others, so there is nothing to create under that type.
    if (isOpening || playlistsType.value === 'collected_all') return
    isOpening = true
    const type = playlistsType.value === 'created_albums' ? 'album' : 'playlist'
    try {
      await navigateTo(`/pages/playlist/create?type=${type}`, { events: { created } })
    } catch (error) {
      console.warn('[Profile] the page for a new list did not open', error)
      showToast(translate('profile.home.creation_page_failed_open_try_again'))
    } finally {
      isOpening = false
    }
  }

  return {
    playlistsType,
    counts,
    current,
    openCreatePlaylist,
    /** Call this after a list was deleted in its menu. */
    listDeleted: (list: Playlist) => drop(list.id, { type: list.type, ownerId: list.user_id }),
    /** Call this after the user has added a list to their collection, or removed it from there. */
    collectChanged(list: Playlist, isCollected: boolean) {
      // The mark changes for guests too, but the count and the rows below belong to the host's own
      // collection.
      patch(list.id, (one) => ({ ...one, is_collected: isCollected }))
      if (isCollected || !isHostView()) return
      lower('collected')
      lists.collected_all.change((items) => items.filter(({ id }) => id !== list.id))
    },
  }
}
