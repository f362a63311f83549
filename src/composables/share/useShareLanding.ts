/**
 * Handles the query of a shared link that has opened a page: the shared song is shown instead of the page,
 * or the link's own page is opened. `<LandingPage>` shows the song or the page.
 */
import { ref } from 'vue'
import { landingSongOf, routeShareJump } from '@/services/launch/shareEntry'
import { useInvite } from './useInvite'
import { useMinorMode } from '../useMinorMode'
import { followProfileTab } from '../navigation/useTabNavigation'
import { useSongLanding } from './useSongLanding'
import { useSongSharePayload } from './useSongSharePayload'

export type ShareLanding = ReturnType<typeof useShareLanding>

/** @param page the page's name in analytics */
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
