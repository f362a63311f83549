/**
 * A list that the server sends page by page. Its items stay on screen while it reloads, and a failed request
 * is repeated when it may succeed. `PagedList.vue` draws it.
 */
import { computed, ref, type Ref, shallowRef, watch } from 'vue'
import { localeRevision } from '@/locales/translate'
import { onReachable } from '@/runtime/network'
import { asksForLogin } from '@/services/base/refusal'
import { readAuthToken } from '@/utils/authToken'
import { latestOnly } from '@/utils/latestOnly'
import { mergeRefreshedFirstPage } from '@/utils/mergeRefreshedFirstPage'
import { rowsOf } from '@/utils/serverFields'

/** The end is known from `hasMore` or `total`; without both, a page that is not full is the last one. */
export interface ListPage<Item> {
  list: Item[]
  total?: number
  hasMore?: boolean
}

/** Page size of song lists, and of the queues that go on where they end. */
export const defaultPageSize = 20

/** Time in ms within which an answer replaces the old items directly, so that nothing flickers. */
const SOON = 250

/** The largest number of rows in one request. */
const MOST_ROWS = 500

/**
 * Number of pages in a row that may bring nothing new (e.g. after many additions above) before the list
 * counts as ended.
 */
const MOST_KNOWN_PAGES = 3

export interface PagedListOptions<Item> {
  pageSize?: number
  /** Tells equal items apart from new ones when the list has moved between two pages; default: `id`. */
  keyOf?(item: Item): unknown
  /** Loads more data for a page's items. It isn't called for late pages. */
  onPage?(items: Item[]): void
}

export interface RefreshOptions {
  /** Reloads the first page, and the others only if rows have moved or gone. */
  keepTail?: boolean
  /** Reloads all loaded pages, as any row may have been added, removed or moved. */
  whole?: boolean
  /** Loads another list, e.g. after a search. The old items are removed if the answer is late or fails. */
  anew?: boolean
}

type Load = RefreshOptions & { kind: 'refresh' | 'more' }

export type PagedList<Item> = ReturnType<typeof usePagedList<Item>>

/**
 * The part that `PagedList.vue` needs. A caller may pass `items` of its own, e.g. with other rows in
 * between.
 */
export type ShownList<Item> = Omit<PagedList<Item>, 'items' | 'change'> & {
  items: Readonly<Ref<readonly Item[]>>
}

export function usePagedList<Item>(
  loadPage: (page: number, pageSize: number) => Promise<Item[] | ListPage<Item>>,
  {
    pageSize = defaultPageSize,
    keyOf = (item) => (item as { id?: unknown }).id,
    onPage,
  }: PagedListOptions<Item> = {},
) {
  const items = shallowRef<Item[]>([])
  const error = shallowRef<unknown>(null)
  const isEnd = ref(false)
  const running = ref<Load['kind'] | null>(null)
  const question = ref(0)
  const begin = latestOnly()
  let latest: Load = { kind: 'refresh' }
  /** Number of rows of the server's current list that were read. */
  let rowsRead = 0
  let knownPages = 0
  /** True if something may have changed anywhere in the list since it was loaded. */
  let isOutdated = false
  /** Number of changes made by the user. */
  let edition = 0

  const pagesRead = () => Math.floor(rowsRead / pageSize)
  const sizeOfAll = () =>
    Math.max(pageSize, Math.min(Math.ceil(rowsRead / pageSize) * pageSize, MOST_ROWS))

  /** Appends items that aren't in the list yet. Items without a key always count as new. */
  function append(known: Item[], found: Item[]): Item[] {
    const keys = new Set(known.map(keyOf))
    return [
      ...known,
      ...found.filter((item) => keyOf(item) === undefined || !keys.has(keyOf(item))),
    ]
  }

  function isLastPage(
    page: number,
    { list, total, hasMore }: ListPage<Item>,
    size = pageSize,
  ): boolean {
    const isFull = total === undefined ? list.length >= size : page * size < total
    return list.length === 0 || !(hasMore ?? isFull)
  }

  /** Returns the list with a reloaded first page, or undefined if the other pages have to be reloaded, too. */
  function joinTail(answer: ListPage<Item>, size: number): Item[] | undefined {
    return isLastPage(1, answer, size) || rowsRead <= size
      ? answer.list
      : mergeRefreshedFirstPage(items.value, answer.list, keyOf)
  }

  function renew(answer: ListPage<Item>, size: number, joined: Item[]): void {
    const before = items.value.length
    items.value = joined
    knownPages = 0
    if (joined.length > answer.list.length) {
      rowsRead += joined.length - before
    } else {
      rowsRead = size
      isEnd.value = isLastPage(1, answer, size)
    }
  }

  function goOn(answer: ListPage<Item>, page: number): void {
    const before = items.value.length
    items.value = append(items.value, answer.list)
    knownPages = items.value.length > before ? 0 : knownPages + 1
    rowsRead = page * pageSize
    isEnd.value = isLastPage(page, answer) || knownPages >= MOST_KNOWN_PAGES
  }

  async function load(wanted: Load): Promise<void> {
    const isLatest = begin()
    latest = wanted
    isOutdated = !wanted.anew && (isOutdated || !!wanted.whole)
    running.value = wanted.kind
    error.value = null
    const clear = () => isLatest() && (items.value = [])
    const late = wanted.anew && setTimeout(clear, SOON)
    try {
      let asked: number
      let page: number
      let size: number
      let found: ListPage<Item>
      let renewed: Item[] | undefined
      do {
        asked = edition
        page = wanted.kind === 'refresh' ? 1 : pagesRead() + 1
        size = wanted.kind === 'refresh' && isOutdated ? sizeOfAll() : pageSize
        const answer = await loadPage(page, size)
        if (!isLatest()) return
        found = Array.isArray(answer) ? { list: answer } : { ...answer }
        if (found.total === undefined) found.hasMore ??= (found.list?.length ?? 0) >= size
        found.list = rowsOf(found.list)
        renewed = wanted.keepTail || wanted.whole ? joinTail(found, size) : found.list
        if (isOutdated) renewed ??= found.list
        isOutdated ||= !renewed
      } while (!renewed || asked !== edition) // the page may contain an item that the user has deleted meanwhile
      if (wanted.kind === 'refresh') {
        isOutdated = false
        if (wanted.anew) question.value++
        renew(found, size, renewed)
      } else goOn(found, page)
      onPage?.(found.list)
    } catch (failure) {
      if (wanted.anew) clear()
      if (isLatest()) error.value = failure
    } finally {
      if (late) clearTimeout(late)
      if (isLatest()) running.value = null
    }
  }

  onReachable(() => {
    const needsLogin = asksForLogin(error.value) && !readAuthToken()
    if (error.value && !needsLogin) void load(latest)
  })
  // Reloads the items, as they may contain texts of the server in the app's language.
  watch(localeRevision, () => {
    if (rowsRead > 0) void load({ kind: 'refresh', whole: true })
  })

  return {
    items,
    /** The reason why the last call failed. The items stay, except with `anew`. */
    error,
    isEnd,
    /** Rises when another list was loaded with `anew`, which is then shown from its top. */
    question,
    isLoading: computed(() => running.value !== null),
    isRefreshing: computed(() => running.value === 'refresh'),
    isLoadingMore: computed(() => running.value === 'more'),
    pageSize,
    /** Returns the number of loaded pages, for a queue that continues the list. */
    pagesRead,
    /** Starts over from the first page. Never rejects, see `error`. */
    refresh: (options: RefreshOptions = {}) => load({ kind: 'refresh', ...options }),
    /** Does nothing at the end and while a page is on its way. */
    loadMore: async () => {
      if (!running.value && !isEnd.value) await load({ kind: 'more' })
    },
    /** Repeats the call that has failed. */
    retry: () => load(latest),
    /**
     * Edits the items on screen after a change on the server. A running request is repeated, and the next
     * page continues from the remaining rows.
     */
    change(edit: (items: Item[]) => Item[]): void {
      const before = items.value.length
      items.value = edit(items.value)
      rowsRead = Math.max(0, rowsRead + items.value.length - before)
      edition++
      if (items.value.length === 0 && !isEnd.value && !running.value) void load({ kind: 'refresh' })
    },
    /** Clears the list, and drops running requests. */
    reset() {
      begin()
      items.value = []
      error.value = null
      isEnd.value = false
      running.value = null
      rowsRead = 0
      knownPages = 0
      isOutdated = false
    },
  }
}
