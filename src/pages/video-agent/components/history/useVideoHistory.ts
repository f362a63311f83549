/** The newest conversations with the director and the newest films, as two separate lists. */
import { computed, ref } from 'vue'
import {
  loadVideoSessions,
  type VideoSession,
  type VideoSessionView,
} from '@/components/history/videoSessions'
import { onLogout } from '@/composables/useAuth'
import { usePagedList } from '@/composables/usePagedList'

function newest(view: VideoSessionView) {
  const sessions = usePagedList<VideoSession>(async (page, pageSize) => {
    const { list } = await loadVideoSessions(view, page, pageSize)
    return { list, hasMore: false } // older ones are in the creation history
  })
  onLogout(sessions.reset)
  return sessions
}

export function useVideoHistory() {
  const lists = { history: newest('history'), works: newest('works') }
  const shown = ref<VideoSessionView>('history')
  const search = ref('')

  const view = computed({
    get: () => shown.value,
    set(next) {
      shown.value = next
      search.value = ''
      const { items, isLoading, refresh } = lists[next]
      if (!items.value.length && !isLoading.value) void refresh()
    },
  })

  return {
    view,
    search,
    sessions: computed(() => lists[shown.value]),
    /** Keeps the shown list until the new one has loaded. */
    renew: () => lists[shown.value].refresh(),
  }
}
