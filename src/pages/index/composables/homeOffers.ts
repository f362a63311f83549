/** The server's additions to the create tab, which works without them. */
import { authService } from '@/services/authService'
import { unwrap } from '@/services/base/unwrap'
import {
  composerService,
  type InspirationTopic,
  type QuickCreateEntry,
} from '@/services/composerService'
import { type SharedResource, sharedResource } from '@/utils/sharedResource'

const FRESH_FOR = 60_000

/** An empty answer keeps the last topics. */
export const topics: SharedResource<InspirationTopic[]> = sharedResource<InspirationTopic[]>({
  initial: [],
  async load() {
    const loaded = unwrap(await composerService.topics()) ?? []
    return loaded.length > 0 ? loaded : topics.value.value
  },
  freshFor: FRESH_FOR,
  dropOn: ['locale'],
})

/** Empty until the server has sent one. */
export const greeting = sharedResource({
  initial: '',
  load: async () => unwrap(await composerService.greeting())?.text?.trim() ?? '',
  freshFor: FRESH_FOR,
  dropOn: ['locale'],
})

export const quickCreateEntry = sharedResource<QuickCreateEntry>({
  initial: { enabled: false },
  async load() {
    if (!authService.isAuthenticated()) return { enabled: false }
    const entry = unwrap(await composerService.quickCreateEntry())
    return { enabled: entry?.enabled === true, entry_text: entry?.entry_text?.trim() }
  },
  dropOn: ['user', 'locale'],
})
