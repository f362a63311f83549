/** The number of unread notifications, for the bottom bar and the app's icon. */
import { computed, watch } from 'vue'
import { setIconBadge } from '@/runtime/device'
import { readAuthToken } from '@/utils/authToken'
import { sharedResource } from '@/utils/sharedResource'
import { apiClient } from './base/apiClient'
import { unwrap } from './base/unwrap'

const FRESH_FOR = 3_000

export const notificationBadgeApi = {
  unreadCount: () =>
    apiClient.get<{ unread?: unknown }>('/serv/api/v1/notifications/unread_count', undefined, {
      clearTokenOnUnauthorized: false,
    }),
  reportPushClick: (jobId: string | number) =>
    apiClient.post(
      `/serv/api/v1/push/jobs/${encodeURIComponent(jobId)}/click`,
      {},
      { clearTokenOnUnauthorized: false },
    ),
}

function toUnreadCount(value: unknown): number {
  const number = Number(value)
  return Number.isFinite(number) && number > 0 ? number : 0
}

const { value: count, refresh } = sharedResource<number>({
  load: async () => toUnreadCount(unwrap(await notificationBadgeApi.unreadCount()).unread),
  freshFor: FRESH_FOR,
  dropOn: ['user'],
})

/** The count starts as undefined, not 0, so that a first answer of 0 also clears the icon's old number. */
watch(count, (known = 0) => void setIconBadge(known))

export const unreadBadgeCount = computed(() => count.value ?? 0)

/** Call this after the user has read notifications, or when a newer count has arrived. */
export function setUnreadCount(value: unknown): void {
  count.value = toUnreadCount(value)
}

/** Never rejects. A failure keeps the count. */
export async function syncUnreadCount(force = false): Promise<void> {
  if (readAuthToken()) await refresh(force)
  else setUnreadCount(0)
}
