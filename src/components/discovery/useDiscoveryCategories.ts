/** The server's song categories, in the user's language. */
import { unwrap } from '@/services/base/unwrap'
import { songService } from '@/services/songService'
import { sharedResource } from '@/utils/sharedResource'
import type { DiscoveryCategory } from './feedItems'

/**
 * Loaded categories don't grow stale with time, but are dropped when the language changes, as
 * their labels depend on it.
 */
const categories = sharedResource<DiscoveryCategory[]>({
  async load() {
    const list = unwrap(await songService.getDiscoveryCategories())
    return Array.isArray(list) ? (list as DiscoveryCategory[]) : []
  },
  initial: [],
  freshFor: Infinity,
  dropOn: ['locale'],
})

const find = (id: string) => categories.value.value.find((category) => category.id === id)

export function useDiscoveryCategories() {
  void categories.refresh()
  return {
    list: categories.value,
    find,
    async tagOf(id: string): Promise<string> {
      // A link may name a category before the list has loaded, so an unknown id waits for a
      // refresh and is looked up again.
      if (!find(id)) await categories.refresh()
      const tag = find(id)?.tag
      // Prefers the load's own error, so a failed request isn't reported as an unknown category.
      if (!tag) throw categories.error.value ?? new Error(`no category ${id}`)
      return tag
    },
  }
}
