/**
 * A list that the server gives page by page. What is on screen stays there while it is renewed, and what
 * failed is tried again with the next connection.
 */
import { computed, ref, shallowRef } from 'vue'
import { onNetworkChange } from '@/runtime/network'
import { latestOnly } from '@/utils/latestOnly'

/** The end is known from `hasMore` or `total`; without both, a page that is not full is the last one. */
export interface ListPage<Item> {
  list: Item[]
  total?: number
  hasMore?: boolean
}

/** Of song lists and of the queues that go on where they end. */
export const defaultPageSize = 20

export interface PagedListOptions<Item> {
  pageSize?: number
  /** Tells equal items apart from new ones when the list has moved between two pages; default: `id`. */
  keyOf?(item: Item): unknown
}

export function usePagedList<Item>(
  loadPage: (page: number, pageSize: number) => Promise<Item[] | ListPage<Item>>,
  {
    pageSize = defaultPageSize,
    keyOf = (item) => (item as { id?: unknown }).id,
  }: PagedListOptions<Item> = {},
) {
  const items = shallowRef<Item[]>([])
  const error = shallowRef<unknown>(null)
  const isEnd = ref(false)
  const running = ref<'refresh' | 'more' | null>(null)
  const begin = latestOnly()
  let nextPage = 1
  let latest: 'refresh' | 'more' = 'refresh'

  /** Appends what is not in the list yet; items without a key are always new. */
  function append(known: Item[], found: Item[]): Item[] {
    const keys = new Set(known.map(keyOf))
    return [
      ...known,
      ...found.filter((item) => keyOf(item) === undefined || !keys.has(keyOf(item))),
    ]
  }

  async function load(kind: 'refresh' | 'more'): Promise<void> {
    const isLatest = begin()
    const page = kind === 'refresh' ? 1 : nextPage
    running.value = latest = kind
    error.value = null
    try {
      const answer = await loadPage(page, pageSize)
      if (!isLatest()) return
      const { list, total, hasMore }: ListPage<Item> = Array.isArray(answer)
        ? { list: answer }
        : answer
      items.value = kind === 'refresh' ? list : append(items.value, list)
      nextPage = page + 1
      const isFull = total === undefined ? list.length >= pageSize : page * pageSize < total
      isEnd.value = list.length === 0 || !(hasMore ?? isFull)
    } catch (failure) {
      if (isLatest()) error.value = failure
    } finally {
      if (isLatest()) running.value = null
    }
  }

  onNetworkChange(({ isConnected }) => {
    if (isConnected && error.value) void load(latest)
  })

  return {
    items,
    /** Why the last call failed; the items that were there still are. */
    error,
    isEnd,
    isLoading: computed(() => running.value !== null),
    isRefreshing: computed(() => running.value === 'refresh'),
    isLoadingMore: computed(() => running.value === 'more'),
    /** Starts over from the first page. Never rejects, see `error`. */
    refresh: () => load('refresh'),
    /** Does nothing at the end and while a page is on its way. */
    loadMore: async () => {
      if (!running.value && !isEnd.value) await load('more')
    },
    /** Empty again, as before the first page; what is on its way is dropped. */
    reset() {
      begin()
      items.value = []
      error.value = null
      isEnd.value = false
      running.value = null
      nextPage = 1
    },
  }
}
