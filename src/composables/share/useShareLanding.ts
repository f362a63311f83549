/**
 * Handles a shared link's query for a page: plays its song in the page's place, or opens its page.
 * `<LandingPage>` shows the one or the other.
 */
import { ref } from 'vue'
import { landingSongOf, routeShareJump } from '@/services/launch/shareEntry'
import { useInvite } from '../useInvite'
import { useMinorMode } from '../useMinorMode'
import { followProfileTab } from '../useTabNavigation'
import { useSongLanding } from './useSongLanding'
import { useSongSharePayload } from './useSongSharePayload'

export type ShareLanding = ReturnType<typeof useShareLanding>

/** @param page as analytics name it */
export function useShareLanding(page: string) {
  const { experience, getSharePayload } = useSongSharePayload(page)
  const landing = useSongLanding(page, experience)
  const { isEnabled: isMinorMode } = useMinorMode()
  const songId = ref('')

  /** Returns true if the link opens something other than the page. It never waits for the server. */
  function land(query: Record<string, string>, path: string): boolean {
    useInvite().extractAndStoreInviteUid(query)
    songId.value = isMinorMode.value ? '' : landingSongOf(query)
    if (songId.value) {
      void landing.arrive(query)
      return true
    }
    if (query.share_exp) void experience.initializeInbound(query)
    followProfileTab(query)
    return routeShareJump(query, path)
  }

  return { ...landing, page, songId, land, getSharePayload }
}
