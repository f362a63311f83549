/** The tabs of Discover, each with a list that stays loaded while another tab is open. */
import { computed, getCurrentScope, nextTick, ref, watch } from 'vue'
import {
  canShowTab,
  discoveryFixedTabs,
  isCategoryTab,
  needsUser,
} from '@/components/discovery/discoveryTabs'
import { useDiscoveryCategories } from '@/components/discovery/useDiscoveryCategories'
import { loadPlaylistPage, type QueueLoadConfig } from '@/composables/player/playlistLoader'
import { useMinorMode } from '@/composables/useMinorMode'
import { usePlayableList } from '@/composables/player/usePlayableList'
import { localeRevision } from '@/locales/translate'
import { onPageShow } from '@/runtime/lifecycle'
import { unwrap } from '@/services/base/unwrap'
import { mapSongs } from '@/services/songMapper'
import { songService } from '@/services/songService'
import { onUserChanged } from '@/utils/authToken'
import { pendingTab } from '@/utils/pendingTab'
import { useFeedExtras } from './useFeedExtras'

type TabList = ReturnType<typeof usePlayableList>

/**
 * The random part keeps two seeds apart even if both are made within the same millisecond.
 */
const newSeed = () => `${Date.now()}-${Math.random().toString(36).slice(2, 8)}`

export function useDiscoveryTabs(initialCategory: () => string) {
  const { isEnabled: isMinorMode } = useMinorMode()
  const categories = useDiscoveryCategories()
  const extras = useFeedExtras(isMinorMode)
  // Lists are created later, when a computed first asks for them, and this scope need not be the
  // current one by then. Keeping it ties their effects to the life of the page. The composable
  // must therefore be called where a scope is active.
  const scope = getCurrentScope()!

  // Only read here and not used up, as the categories may still be loading. Whether a pending
  // category exists is settled in takePending.
  const pending = pendingTab.read()
  const activeTab = ref(!isMinorMode.value && canShowTab(pending) ? pending : 'recommend')
  /** Decides the random order of the songs. Changes only on a refresh, as all pages of the list share it. */
  let seed = newSeed()

  // Works out from the total whether more pages follow: with 45 songs and pages of 20, page 2
  // gives 40 < 45, and page 3 gives 60 and ends the list. A missing total counts as 0, so the
  // first page is then the last.
  async function loadCategory(id: string, page: number, page_size: number) {
    const tag = await categories.tagOf(id)
    const data = unwrap(await songService.getCategorySongs({ tag, page, page_size }))
    const total = (data.pagination as { total?: number } | undefined)?.total ?? 0
    return { list: mapSongs(data.list), hasMore: page * page_size < total }
  }

  function createList(id: string): TabList {
    if (isCategoryTab(id)) {
      const config = (): QueueLoadConfig => ({ type: 'category', tag: categories.find(id)?.tag })
      return usePlayableList(config, { loadPage: (page, size) => loadCategory(id, page, size) })
    }
    if (id === 'liked') return usePlayableList({ type: 'liked' })
    if (id === 'follow') return usePlayableList({ type: 'following' })
    // A function rather than a fixed object, so that each page request reads the seed and teen
    // mode as they are at that time.
    const config = (): QueueLoadConfig => ({
      type: 'recommend',
      minorMode: isMinorMode.value,
      refreshSeed: seed,
    })
    const recommended = usePlayableList(config, {
      async loadPage(page, size) {
        // The first page also waits for the extras, so they are in place when its songs arrive.
        // Later pages don't load them again.
        const [answer] = await Promise.all([
          loadPlaylistPage(config(), page, size),
          page === 1 && extras.load(),
        ])
        return answer
      },
    })
    // The seed has to change before the request starts, because config reads it while the first
    // page is being loaded.
    const refresh: TabList['refresh'] = (options) => {
      seed = newSeed()
      return recommended.refresh(options)
    }
    return { ...recommended, refresh }
  }

  const lists = new Map<string, TabList>()
  function listOf(id: string): TabList {
    // Creates a list at the first visit and hands out the same one afterwards, which is why a tab
    // still has its songs when the user returns.
    const list = lists.get(id) ?? scope.run(() => createList(id))!
    lists.set(id, list)
    return list
  }
  const list = computed(() => listOf(activeTab.value))
  const needsLogin = computed(() => needsUser(activeTab.value) && !canShowTab(activeTab.value))

  /** Loads the open tab if needed. Liked songs and those of followed people are loaded anew at each visit. */
  function load() {
    const { items, isLoading, isEnd, error, refresh } = list.value
    if (isLoading.value || needsLogin.value) return
    // An empty list that has reached its end or failed doesn't count as untouched. Otherwise an
    // empty category would be requested again at each visit.
    const isUntouched = !items.value.length && !isEnd.value && !error.value
    if (isUntouched || needsUser(activeTab.value)) void refresh({ whole: true })
  }
  watch(activeTab, load, { immediate: true })

  // Empties the stale lists at once but loads only the open tab, and that a tick later, when
  // changes of the same turn have settled. The other lists stay empty until they are opened.
  function drop(isStale: (id: string) => boolean) {
    for (const [id, known] of lists) if (isStale(id)) known.reset()
    void nextTick(load)
  }
  onUserChanged(() => drop(needsUser))
  watch(localeRevision, () => drop((id) => !needsUser(id)), { flush: 'sync' })
  watch(isMinorMode, () => {
    // Set before the lists are dropped, so that the load that follows is for the recommended
    // songs. Lists of categories are kept.
    activeTab.value = 'recommend'
    drop((id) => !isCategoryTab(id))
  })

  function takePending() {
    if (isMinorMode.value) return
    // A category counts only once it is among the loaded ones, so this runs again whenever the
    // categories change. If nothing fits, the open tab stays.
    const isThere = (id: string) =>
      canShowTab(id) && (!isCategoryTab(id) || categories.find(id) !== undefined)
    activeTab.value = pendingTab.take(isThere) ?? activeTab.value
  }
  onPageShow(takePending)

  /** Opens the tab that a link names by its label, tag or id. */
  function openNamed(name: string) {
    if (!name || isMinorMode.value) return
    // A fixed tab wins over a category with the same name. For a category, 'Folk' and 'folk' can
    // both lead to 'tag_folk', one as its label and the other as its tag.
    const fixed = discoveryFixedTabs.find(({ id, label }) => id === name || label === name)
    const category = categories.list.value.find(({ id, label, tag }) =>
      [id, label, tag].includes(name),
    )
    const id = fixed?.id ?? category?.id
    if (id && canShowTab(id)) activeTab.value = id
  }
  watch(initialCategory, openNamed, { immediate: true })
  watch(categories.list, (_, before) => {
    takePending()
    // Opens the named tab only when the list of categories was empty before, so a later reload
    // doesn't pull the user away from a tab chosen since.
    if (!before.length) openNamed(initialCategory())
    const isGone = isCategoryTab(activeTab.value) && !categories.find(activeTab.value)
    if (isGone) activeTab.value = 'recommend'
  })

  return { activeTab, categories: categories.list, list, needsLogin, extras }
}
