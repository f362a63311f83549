/** The lists of the notification centre with their unread counts. Each page that shows them creates its own. */
import { ref, shallowRef, watch } from 'vue'
import { effectiveLocale } from '@/locales/translate'
import { onReachable } from '@/runtime/network'
import { unwrap } from '@/services/base/unwrap'
import { setUnreadCount } from '@/services/notificationBadge'
import {
  notificationCategories,
  notificationCenterApi,
  type NotificationCategory,
  type NotificationRecord,
  type UnreadCounts,
} from '@/services/notificationCenterApi'
import { keepTrying } from '@/utils/keepTrying'
import { useAuth } from '../useAuth'
import { type PagedList, usePagedList } from '../usePagedList'

const noCounts = (): UnreadCounts => ({
  total: 0,
  categories: { likes: 0, follows: 0, comments: 0, system: 0 },
})

/** Rises when notifications are marked as read. Counts that were requested earlier are then dropped. */
let countsRevision = 0
/** Calls that mark as read reach the server one at a time, in the order of the user's taps. */
let readQueue: Promise<void> = Promise.resolve()

/** `mayLoad` returns false while the page is covered. Then nothing is refreshed or marked as read. */
export function useNotificationCenter(mayLoad: () => boolean) {
  const { currentUser } = useAuth()
  const activeCategory = ref<NotificationCategory>('likes')
  const unreadCounts = shallowRef(noCounts())
  /** The category whose read state didn't reach the server. */
  const unsynced = ref<NotificationCategory>()
  const toRead = new Set<NotificationCategory>()
  const snapshots = new Map<NotificationCategory, string | undefined>()
  /** Rises when the user or the language changes. Answers to earlier requests are then dropped. */
  let generation = 0

  const lists = Object.fromEntries(
    notificationCategories.map((category) => [category, createList(category)]),
  ) as Record<NotificationCategory, PagedList<NotificationRecord>>

  function applyCounts(counts: UnreadCounts | undefined, revision: number): void {
    if (!counts?.categories || revision !== countsRevision) return
    unreadCounts.value = counts
    setUnreadCount(counts.total)
  }

  function createList(category: NotificationCategory) {
    return usePagedList<NotificationRecord>(
      async (page, pageSize) => {
        const revision = countsRevision
        const asked = generation
        const answer = unwrap(
          await notificationCenterApi.list({
            category,
            page,
            page_size: pageSize,
            snapshot_id: page > 1 ? snapshots.get(category) : undefined,
          }),
        )
        if (asked === generation) {
          if (page === 1) toRead.add(category)
          snapshots.set(category, answer.pagination?.snapshot_id)
          applyCounts(answer.unread_counts, revision)
        }
        return {
          list: answer.list.filter(({ id }) => id !== undefined && id !== null),
          hasMore: answer.pagination?.has_more,
        }
      },
      { onPage: () => void acknowledge(category) },
    )
  }

  /** Marks the visible notifications as read. Never rejects, see `unsynced`. */
  function acknowledge(category = activeCategory.value): Promise<void> {
    const asked = generation
    readQueue = readQueue.then(async () => {
      const isSeen = category === activeCategory.value && mayLoad()
      if (asked !== generation || !isSeen || !toRead.has(category)) return
      unsynced.value = undefined
      countsRevision += 1
      try {
        const answer = unwrap(await notificationCenterApi.markCategoryRead(category))
        if (asked !== generation) return
        countsRevision += 1
        toRead.delete(category)
        applyCounts(answer.unread_counts, countsRevision)
        markRead(lists[category])
      } catch (error) {
        if (asked !== generation) return
        console.warn('[Notifications] not marked as read', error)
        countsRevision += 1
        unsynced.value = category
      }
    })
    return readQueue
  }

  onReachable(() => {
    if (unsynced.value === activeCategory.value) void acknowledge()
  })

  function markRead(list: PagedList<NotificationRecord>): void {
    if (list.items.value.every(({ status }) => status === 1)) return
    list.change((items) => items.map((item) => ({ ...item, status: 1 })))
  }

  const refreshCounts = keepTrying('[Notifications] the counts', async () => {
    const revision = countsRevision
    const asked = generation
    const counts = unwrap(await notificationCenterApi.unreadCounts())
    if (asked === generation) applyCounts(counts, revision)
  })

  /** Reloads the open list. Loaded pages stay if it still begins with the same notification. */
  async function refresh(): Promise<void> {
    if (currentUser.value && mayLoad())
      await lists[activeCategory.value].refresh({ keepTail: true })
  }

  function selectCategory(category: NotificationCategory): void {
    activeCategory.value = category
    void refresh()
  }

  /** Marks the person as followed in every list. */
  function markFollowing(userId: number): void {
    for (const list of Object.values(lists)) {
      const isMeant = ({ presentation }: NotificationRecord) =>
        presentation?.cta?.action?.type === 'follow' && presentation.cta.action.user_id === userId
      if (!list.items.value.some(isMeant)) continue
      list.change((items) =>
        items.map((item) => {
          const { presentation } = item
          if (!presentation?.cta || !isMeant(item)) return item
          const { label, success_label = label } = presentation.cta
          const cta = { label: success_label, success_label, disabled: true, action: null }
          return { ...item, presentation: { ...presentation, cta } }
        }),
      )
    }
  }

  watch(
    [() => currentUser.value?.id, effectiveLocale],
    ([userId], [previousId]) => {
      generation += 1
      countsRevision += 1
      toRead.clear()
      snapshots.clear()
      unsynced.value = undefined
      unreadCounts.value = noCounts()
      for (const list of Object.values(lists)) list.reset()
      if (userId && userId === previousId) void refresh()
    },
    { flush: 'sync' },
  )

  return {
    activeCategory,
    lists,
    unreadCounts,
    unsynced,
    acknowledge,
    refresh,
    refreshCounts,
    selectCategory,
    markFollowing,
  }
}
