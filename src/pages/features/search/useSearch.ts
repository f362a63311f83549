/** The search page: the typed word and its results. */
import { computed, ref } from 'vue'
import { onLogout } from '@/composables/useAuth'
import { useFollowState } from '@/composables/social/useFollowState'
import { usePagedList } from '@/composables/usePagedList'
import type { PlainMessageKey } from '@/locales/translate'
import { unwrap } from '@/services/base/unwrap'
import { logservClient } from '@/services/logserv'
import { type FoundKind, searchService, type Suggestion } from '@/services/searchService'
import { searchHistory } from '@/utils/searchHistory'
import { keepTrying } from '@/utils/keepTrying'
import { type FoundRow, readAllKinds, readFound } from './found'
import { useSuggestions } from './useSuggestions'

/**
 * Tabs the user can pick. `all` is served differently from the others: its answer holds several
 * kinds of rows and has no further pages.
 */
export type SearchTab = FoundKind | 'all'
type SearchSource = 'manual' | 'suggest_click' | 'history_keyword' | 'hot_keyword'

/**
 * One search as it was asked. The loader and `noteAnswer` write their flags on this same object,
 * so a new search needs a new object to start with clean flags.
 */
interface Search {
  text: string
  tab: SearchTab
  /** Missing when the user only switches to another tab. */
  source?: SearchSource
  suggestion?: Suggestion
  isBlocked?: boolean
  isAnswered?: boolean
}

/** The app's own popular words, which are shown translated but searched as they are. */
const genres: Record<string, PlainMessageKey> = {
  流行: 'search.genre.pop',
  治愈: 'search.genre.healing',
  说唱: 'search.genre.rap',
  摇滚: 'search.genre.rock',
  电子: 'search.genre.electronic',
  民谣: 'search.genre.folk',
  甜酷: 'search.genre.cool',
  国风: 'search.genre.chinese',
}
/**
 * Looks at own keys only, so a word such as "constructor" gives undefined instead of something
 * inherited from the prototype. Undefined means that the word has no translation and can be shown
 * as it is.
 */
export const genreKeyOf = (word: string): PlainMessageKey | undefined =>
  Object.hasOwn(genres, word) ? genres[word] : undefined

export function useSearch() {
  const { fetchFollowStatuses } = useFollowState()
  const text = ref('')
  const tab = ref<SearchTab>('all')
  const history = ref(searchHistory.read())
  const clearHistory = () => void (history.value = searchHistory.clear())
  onLogout(clearHistory)
  const popular = ref<string[]>([])
  const suggestions = useSuggestions()
  /** Undefined while the user types. */
  const search = ref<Search>()

  const results = usePagedList<FoundRow>(
    async (page, pageSize) => {
      // Held in a constant before the wait: `type` may set `search` to undefined meanwhile, and
      // the block flag must still land on the search that was sent. The assertion relies on
      // `begin` filling `search` before it refreshes.
      const asked = search.value!
      const data = unwrap(
        await searchService.search({
          q: asked.text,
          type: asked.tab,
          page,
          page_size: pageSize,
          track: page === 1 && asked.source ? 1 : 0,
        }),
      )
      asked.isBlocked = data.blocked === true
      if (asked.tab === 'all') return { list: readAllKinds(data), hasMore: false }
      // With 3 pages in total, page 2 gives true and page 3 gives false. An answer without
      // pagination counts as 0 pages, so loading stops there.
      return {
        list: readFound(asked.tab, data.list),
        hasMore: page < (data.pagination?.total_pages ?? 0),
      }
    },
    {
      onPage(rows) {
        void fetchFollowStatuses(rows.flatMap((row) => (row.kind === 'user' ? row.number : [])))
        noteAnswer(search.value!)
      },
    },
  )

  // Runs after every page, but acts once per search. A blocked word is taken out of the history,
  // while any other is added to it.
  function noteAnswer(answered: Search): void {
    if (answered.isAnswered) return
    answered.isAnswered = true
    const { text: keyword, suggestion } = answered
    history.value = answered.isBlocked ? searchHistory.remove(keyword) : searchHistory.add(keyword)
    // A tab switch carries no source, so it is kept out of the log though it has updated the
    // history.
    if (!answered.source) return
    logservClient.track('search_submit', {
      page: 'search_page',
      keyword,
      source: answered.source,
      suggest_type: suggestion?.type,
      suggest_id: suggestion?.id,
      result_tab: answered.tab,
      keyword_length: keyword.length,
    })
  }

  // Starts a search from the current field and tab; a blank field leaves everything as it was. The
  // old rows go first, and `search` must be set before the refresh because the page loader reads
  // it.
  function begin(source?: SearchSource, suggestion?: Suggestion): void {
    const keyword = text.value.trim()
    if (!keyword) return
    suggestions.clear()
    results.reset()
    search.value = { text: keyword, tab: tab.value, source, suggestion }
    void results.refresh()
  }

  /** Takes over what the user types: closes the results, and looks for completions. */
  function type(typed: string): void {
    text.value = typed
    search.value = undefined
    results.reset()
    suggestions.askSoon(typed.trim())
  }

  const loadPopular = keepTrying('[Search] the popular words', async () => {
    // The built-in genres stand in if the request throws: `finally` shows them, and the error
    // still reaches `keepTrying`. A successful answer replaces them, even with an empty list.
    let words = Object.keys(genres)
    try {
      const answer = unwrap(await searchService.hot())
      if (answer.suggest_enabled === false) suggestions.isEnabled.value = false
      const list = answer.enabled === false ? [] : (answer.list ?? [])
      words = list.map(({ keyword }) => String(keyword ?? '').trim()).filter(Boolean)
    } finally {
      popular.value = words
    }
  })
  void loadPopular()

  return {
    text,
    tab,
    history,
    popular,
    suggestions,
    results,
    isShowingResults: computed(() => search.value !== undefined),
    type,
    /** Handles the keyboard's search key: searches in the open tab. */
    submit: () => begin('manual'),
    /** Searches for a word, and opens the tab with results of all kinds. */
    searchAll(word: string, source: SearchSource = 'manual', suggestion?: Suggestion): void {
      // Word and tab are set before `begin`, which reads both.
      text.value = word
      tab.value = 'all'
      begin(source, suggestion)
    },
    choose(kind: SearchTab): void {
      if (kind === tab.value) return
      tab.value = kind
      // Without open results only the tab changes. Otherwise the word is searched again in the new
      // tab, without a source and therefore without tracking.
      if (search.value) begin()
    },
    clearHistory,
    /** Closes the results and clears the field. Returns false if there are no results to close. */
    leaveResults(): boolean {
      if (!search.value) return false
      type('')
      tab.value = 'all'
      return true
    },
  }
}
