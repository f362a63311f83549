/** The lists of a person's followers, followed people, and those who are both. */
import { computed, ref } from 'vue'
import { openLogin } from '@/composables/renewSession'
import { useAuth } from '@/composables/useAuth'
import { useFollowState } from '@/composables/social/useFollowState'
import { usePagedList } from '@/composables/usePagedList'
import { unwrap } from '@/services/base/unwrap'
import { socialService } from '@/services/socialService'
import { onUserChanged } from '@/utils/authToken'
import {
  asRecord,
  firstPresent,
  numberOf,
  parseBoolFlag,
  positiveWhole,
} from '@/utils/serverFields'
import { mapRelationUser, type RelationUser } from './relationUser'

export type RelationTab = 'mutual' | 'following' | 'fans'

const HIDDEN = 403

/**
 * True if the server refused a list as private, with a status or only in words. Other private lists come with a total,
 * but no rows.
 */
const isRefusedAsPrivate = (error: unknown) => {
  const { statusCode, status, message } = asRecord(error)
  return statusCode === HIDDEN || status === HIDDEN || /隐私|权限|不可见|无权/.test(String(message))
}

/** Reads a page's rows, their total and whether more follow, which servers put in different places. */
function readPage(data: unknown) {
  const outer = asRecord(data)
  const inner = asRecord(outer.data)
  const first = (...names: string[]) =>
    firstPresent(...[outer, inner].flatMap((record) => names.map((name) => record[name])))
  const rows: unknown = Array.isArray(data)
    ? data
    : (first('list', 'items', 'records') ?? outer.data)
  const hasMore = first('has_more', 'hasMore', 'more')
  return {
    rows: Array.isArray(rows) ? rows : [],
    total: numberOf(
      first('total', 'total_count', 'totalCount', 'count') ?? asRecord(outer.pagination).total,
    ),
    hasMore: hasMore === undefined ? undefined : parseBoolFlag(hasMore),
  }
}

export function useRelations() {
  const { isAuthenticated } = useAuth()
  const { fetchFollowStatuses } = useFollowState()
  /** Undefined for the user's own lists. */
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
      const { rows, total: told, hasMore } = readPage(unwrap(await ask()))
      total.value = told ?? (page === 1 ? rows.length : total.value)
      isPrivate.value = ownerId.value !== undefined && total.value > 0 && page === 1 && !rows.length
      const list = rows.flatMap((row) => mapRelationUser(row, isFan) ?? [])
      return { list, total: told, hasMore: told === undefined ? hasMore : undefined }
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
  /** The loaded people that match the search. While there are none, `PagedList` loads further pages. */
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

  // Loads the list for the new user, who may have signed in because this page asked for it.
  onUserChanged(() => show(tab.value))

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
      if (!ownerId.value && !isAuthenticated()) void openLogin()
      const wanted = tabs.value.find((known) => known === query.tab)
      show(wanted ?? tabs.value[0]!)
    },
  }
}
