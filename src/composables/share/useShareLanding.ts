/** What a page does with the query of a shared link: play its song in the page's place, or open its page. */
import { ref } from 'vue'
import { hideSystemTabBar } from '@/runtime/navigation'
import { landingSongOf, routeShareJump } from '@/services/shareEntry'
import { useInvite } from '../useInvite'
import { useMinorMode } from '../useMinorMode'
import { useSongSharePayload } from './useSongSharePayload'

/** @param page as analytics name it */
export function useShareLanding(page: string) {
  const share = useSongSharePayload(page)
  const { initializeInbound, ensureRootContext } = share.experience
  const { isEnabled: isMinorMode } = useMinorMode()
  const landingSongId = ref('')

  /** True when the link is after something else than the page itself. Nothing waits for the server. */
  function land(query: Record<string, string>, path: string): boolean {
    useInvite().extractAndStoreInviteUid(query)
    const songId = isMinorMode.value ? '' : landingSongOf(query)
    if (!songId) {
      if (query.share_exp) void initializeInbound(query)
      return routeShareJump(query, path)
    }
    landingSongId.value = songId
    void initializeInbound(query).then(ensureRootContext)
    void hideSystemTabBar()
    return true
  }

  return { ...share, landingSongId, land }
}
