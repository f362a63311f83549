/** The unread count for a tab bar, kept up to date while the bar exists. */
import { onMounted, watch } from 'vue'
import { syncUnreadCount, unreadBadgeCount } from '@/services/notificationBadge'
import { useAuth } from '../useAuth'
import type { TabKey } from '../navigation/useTabNavigation'

export function useUnreadCount(activeTab: () => TabKey) {
  const { currentUser } = useAuth()
  const refresh = () => void syncUnreadCount()

  onMounted(refresh)
  watch(activeTab, (tab) => tab === 'mine' && refresh())
  watch(() => currentUser.value?.id, refresh)
  return unreadBadgeCount
}
