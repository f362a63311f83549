/** Opens a notification's page. Only pages of the app are allowed, whatever the server sends. */
import { useConfig } from '@/composables/useConfig'
import type { NotificationAction } from '@/services/notificationCenterApi'
import { openPage } from '@/services/openPage'

const IN_APP = /^\/pages\/[a-zA-Z0-9_/-]+(?:\?[^#]*)?$/

export function openNotification(action: NotificationAction | null | undefined): void {
  if (action?.type !== 'navigate' || !IN_APP.test(action.url ?? '')) return
  const url = action.url!
  if (useConfig().isSocialFeaturesDisabled.value && url.startsWith('/pages/profile/user')) return
  void openPage(url)
}
