/** The data that the phone shares for the home page: the current song or list, or else the app. */
import { useSongSharePayload } from '@/composables/share/useSongSharePayload'
import { useAuth } from '@/composables/useAuth'
import { useInvite } from '@/composables/share/useInvite'
import { tabRoutes } from '@/composables/navigation/useTabNavigation'
import { translate } from '@/locales/translate'
import type { SharePayload } from '@/runtime/lifecycle'
import { buildUrl } from '@/runtime/navigation'

export function buildHomeSharePayload(): SharePayload {
  const userId = useAuth().currentUser.value?.id
  return (
    useSongSharePayload('index_page').getSharePayload() ?? {
      title: translate('discovery.home.songwriting_slogan'),
      path: useInvite().generateInvitePath(buildUrl(tabRoutes.chat, { from: 'share' }), userId),
    }
  )
}
