/** Asks the server for a new badge to celebrate each time the user opens a tab. */
import { onScopeDispose, watch } from 'vue'
import { unwrap } from '@/services/base/unwrap'
import { badgeCelebrationApi } from '@/services/badgeService'
import { readAuthToken } from '@/utils/authToken'
import { readCelebrations } from '@/utils/badges'
import { latestOnly } from '@/utils/latestOnly'
import { isCommentsDrawerOpen } from './commentsDrawerState'
import { useCelebrations } from './useCelebrations'

/** Delay in ms, until the page has settled. */
const DELAY = 600

/** `entryKey` changes each time the tab is shown. At most one badge is celebrated per value. */
export function usePendingCelebration(entryKey: () => number, isEnabled: () => boolean) {
  const celebrations = useCelebrations()
  const { celebration, add, clear } = celebrations
  const begin = latestOnly()
  let timer: ReturnType<typeof setTimeout> | undefined
  let celebratedKey: number | undefined

  const mayShow = () => isEnabled() && !isCommentsDrawerOpen.value && !celebration.value

  function schedule(): void {
    clearTimeout(timer)
    const isLatest = begin()
    const key = entryKey()
    if (!mayShow() || !readAuthToken() || key === celebratedKey) return
    timer = setTimeout(async () => {
      try {
        const { items } = unwrap(await badgeCelebrationApi.pending()) ?? {}
        const found = readCelebrations(items).slice(0, 1)
        if (!isLatest() || !mayShow() || found.length === 0) return
        celebratedKey = key
        add(found)
      } catch (error) {
        console.warn('[FestivalBadge] nobody knows whether there is one', error)
      }
    }, DELAY)
  }

  watch(
    [entryKey, isEnabled],
    () => {
      if (!isEnabled()) clear()
      schedule()
    },
    { immediate: true },
  )
  watch(isCommentsDrawerOpen, schedule)
  onScopeDispose(() => {
    begin()
    clearTimeout(timer)
  })

  return celebrations
}
