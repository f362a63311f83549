/** The unread count as a bar shows it: kept up to date while the bar exists. */
import { onMounted, watch } from 'vue'
import { appEvents } from '@/runtime/events'
import {
  applyAppBadge,
  setUnreadCount,
  syncUnreadCount,
  toUnreadCount,
  unreadBadgeCount,
} from '@/services/notificationBadge'
import { useAuth } from './useAuth'
import type { TabKey } from './useTabNavigation'

export function useUnreadCount(activeTab: () => TabKey) {
  const { currentUser } = useAuth()
  const refresh = () => void syncUnreadCount()

  appEvents.on('refreshUnreadCount', (count) => {
    // Without a count, the event asks for a sync. An equal count would not change the ref, so the
    // app's badge is applied directly.
    if (count === undefined) refresh()
    else if (toUnreadCount(count) === unreadBadgeCount.value) applyAppBadge(count)
    else setUnreadCount(count)
  })
  onMounted(refresh)
  watch(activeTab, (tab) => tab === 'mine' && refresh())
  // Follows the id and not the user object, so a reloaded profile of the same user causes no sync.
  watch(() => currentUser.value?.id, refresh)
  return unreadBadgeCount
}
