/** Leaves the home page for another tab when needed. */
import { onMounted, watch } from 'vue'
import { openLogin } from '@/composables/renewSession'
import { useAuth } from '@/composables/useAuth'
import { useMinorMode } from '@/composables/useMinorMode'
import { tabRoutes, useTabNavigation } from '@/composables/navigation/useTabNavigation'
import { usePage } from '@/runtime/lifecycle'
import { pendingTab } from '@/utils/pendingTab'

export function useHomeTab(): void {
  const { switchTab } = useTabNavigation()
  const { isEnabled: isMinorMode } = useMinorMode()
  const { isVisible } = usePage()

  // Opens a tab that was chosen before a login, or by another page.
  onMounted(() => {
    const tab = pendingTab.take((name) => Object.hasOwn(tabRoutes, name))
    const needsLogin = tab === 'mine' && !useAuth().isAuthenticated()
    if (needsLogin) void openLogin()
    else if (tab) void switchTab(tab)
  })

  // Nothing can be created in teen mode, so a tab for listening opens instead.
  watch(
    () => isVisible.value && isMinorMode.value,
    (isClosed) => isClosed && void switchTab('vibe'),
    { immediate: true },
  )
}
