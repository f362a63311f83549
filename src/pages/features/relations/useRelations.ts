/** The people around somebody: those they follow, those who follow them, and those who do both. */
import { computed, ref } from 'vue'
import { useFollowState } from '@/composables/useFollowState'
import { usePagedList } from '@/composables/usePagedList'
import { unwrap } from '@/services/base/unwrap'
import { socialService } from '@/services/socialService'
import { asRecord, firstPresent, numberOf, positiveWhole } from '@/utils/serverFields'
import { mapRelationUser, type RelationUser } from './relationUser'

export type RelationTab = 'mutual' | 'following' | 'fans'

const HIDDEN = 403

/** Who opens the list of somebody who shows it to nobody gets one without rows, or a refusal. */
const isRefusedAsPrivate = (error: unknown) => {
  const { statusCode, status, message } = asRecord(error)
  return statusCode === HIDDEN || status === HIDDEN || /隐私|权限|不可见|无权/.test(String(message))
}

export function useRelations() {
  const { fetchFollowStatuses } = useFollowState()
  /** Undefined: the user's own lists. */
  const ownerId = ref<number>()
  const tab = ref<RelationTab>('mutual')
  const total = ref(0)
  const isPrivate = ref(false)
  const searchText = ref('')

  const tabs = computed((): RelationTab[] =>
    ownerId.value ? ['following', 'fans'] : ['mutual', 'following', 'fans'],
  )

  async function loadPage(page: number, pageSize: number) {
    const ask = () => {
      const owner = ownerId.value ?? ''
      return tab.value === 'fans'
        ? socialService.getFollowers(owner, page, pageSize)
        : socialService.getFollowing(
            owner,
            page,
            pageSize,
            tab.value === 'mutual' ? 'mutual' : 'all',
          )
    }
    const isFan = !ownerId.value && tab.value !== 'following'
    try {
      const data = unwrap(await ask())
      const records: unknown = firstPresent(data.list, data.items, data.records, data)
      const rows = Array.isArray(records) ? records : []
      const told = numberOf(
        firstPresent(data.total, data.total_count, asRecord(data.pagination).total),
      )
      total.value = told ?? (page === 1 ? rows.length : total.value)
      isPrivate.value = ownerId.value !== undefined && total.value > 0 && page === 1 && !rows.length
      const list = rows.flatMap((row) => mapRelationUser(row, isFan) ?? [])
      return { list, total: told }
    } catch (error) {
      if (!ownerId.value || !isRefusedAsPrivate(error)) throw error
      isPrivate.value = true
      total.value = 0
      return []
    }
  }

  const list = usePagedList<RelationUser>(loadPage, {
    onPage: (people) => void fetchFollowStatuses(people.map(({ id }) => id)),
  })
  /** Among those who are there already. */
  const found = computed(() => {
    const wanted = searchText.value.trim().toLocaleLowerCase()
    if (!wanted) return list.items.value
    return list.items.value.filter(({ name, qovaNo }) =>
      [name, qovaNo].some((text) => text.toLocaleLowerCase().includes(wanted)),
    )
  })

  function show(next: RelationTab) {
    tab.value = next
    total.value = 0
    isPrivate.value = false
    list.change(() => [])
    void list.refresh()
  }

  return {
    tab,
    tabs,
    total,
    isPrivate,
    searchText,
    ownerId,
    list: { ...list, items: found },
    show,
    open(query: Record<string, string>) {
      const { userId, user_id, uid, id, profileUserId } = query
      ownerId.value = positiveWhole(firstPresent(userId, user_id, uid, id, profileUserId))
      const wanted = tabs.value.find((known) => known === query.tab)
      show(wanted ?? tabs.value[0]!)
    },
  }
}
