/** The songs on a person's profile: pinned ones first, then in the chosen order. */
import { computed, effectScope, type MaybeRefOrGetter, ref, toValue, watch } from 'vue'
import { appEvents } from '@/runtime/events'
import type { ClientSong } from '@/services/songMapper'
import { patchSong } from '@/services/songRecords'
import type { Id } from '@/utils/serverFields'
import { songIdentityKeys, songNumber } from '../player/playQueue'
import { onLogout, useAuth } from '../useAuth'
import { usePlayableList } from '../player/usePlayableList'
import { useWorkMarks } from './workMarks'

export type WorksSort = 'created_at' | 'likes_count'
export type WorksVisibility = 'all' | 'public' | 'private'

export type ProfileWorks = ReturnType<typeof useProfileWorksList>

export function useProfileWorksList(
  userId: MaybeRefOrGetter<Id | undefined>,
  { publicOnly = false, onPage }: { publicOnly?: boolean; onPage?(songs: ClientSong[]): void } = {},
) {
  const search = ref('')
  const sort = ref<WorksSort>('created_at')
  const everything = publicOnly ? 'public' : 'all'
  const visibility = ref<WorksVisibility>(everything)

  const list = usePlayableList(
    () => ({
      type: 'user_library',
      userId: toValue(userId),
      sort: sort.value,
      pinScope: 'profile',
      visibility: visibility.value,
      publicOnly: publicOnly || undefined,
      searchKeyword: search.value.trim(),
    }),
    { onPage },
  )

  watch(
    [() => search.value.trim(), sort, visibility],
    () => toValue(userId) && list.refresh({ anew: true }),
  )

  return {
    ...list,
    search,
    sort,
    visibility,
    /** True if a search or a filter is set, so that an empty list only means that nothing matches. */
    isNarrowed: computed(() => !!search.value.trim() || visibility.value !== everything),
    /** Updates a work's data wherever it is shown. */
    updateWork: (id: Id, facts: Partial<ClientSong>) => patchSong(id, facts),
    removeWork: (id: Id) =>
      list.change((songs) => songs.filter((song) => !songIdentityKeys(song).includes(String(id)))),
    /** Starts over, for another user. */
    reset() {
      search.value = ''
      sort.value = 'created_at'
      visibility.value = everything
      list.reset()
    },
  }
}

let library: ProfileWorks | undefined

/** The signed-in user's own works, the same list for every screen. */
export function useLibrary(): ProfileWorks {
  library ??= effectScope(true).run(() => {
    const { currentUser } = useAuth()
    const { load: loadMarks } = useWorkMarks()
    const works = useProfileWorksList(() => currentUser.value?.id, {
      onPage: (songs) => void loadMarks(songs.map(songNumber)),
    })
    onLogout(works.reset)
    appEvents.on('recycle-bin-changed', () => {
      if (currentUser.value) void works.refresh({ whole: true })
    })
    return works
  })!
  return library
}
