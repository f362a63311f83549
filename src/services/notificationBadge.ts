/** How many notifications the user has not read, for the bottom bar and the app's icon. */
import { readonly, ref } from 'vue'
import { setIconBadge } from '@/runtime/device'
import { appEvents } from '@/runtime/events'
import { onUserChanged, readAuthToken } from '@/utils/authToken'
import { singleFlight } from '@/utils/singleFlight'
import { apiClient } from './base/apiClient'
import { unwrap } from './base/unwrap'

declare module '@/runtime/events' {
  interface AppEvents {
    /** Without a number the count is to be asked for. */
    refreshUnreadCount: number | undefined
  }
}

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

const count = ref(0)
let countedAt = -Infinity
/** Grows with every write: an answer to an older question is dropped. */
let generation = 0

export const unreadBadgeCount = readonly(count)

export function toUnreadCount(value: unknown): number {
  const number = Number(value)
  return Number.isFinite(number) && number > 0 ? number : 0
}

export function setUnreadCount(value: unknown): void {
  generation++
  count.value = toUnreadCount(value)
  countedAt = Date.now()
  appEvents.emit('refreshUnreadCount', count.value)
}

const load = singleFlight(async () => {
  const asked = generation
  const token = readAuthToken()
  try {
    const { unread } = unwrap(await notificationBadgeApi.unreadCount())
    if (generation === asked && readAuthToken() === token) setUnreadCount(unread)
  } catch (error) {
    // What is known stays: a failure doesn't mean that everything has been read.
    console.warn('[NotificationBadge] sync failed:', error)
  }
  return count.value
})

export function resetUnreadBadge(): void {
  setUnreadCount(0)
  countedAt = -Infinity
  load.forget()
}

onUserChanged(resetUnreadBadge)

/** The count after the sync. Never rejects; without an answer it is the one known before. */
export async function syncUnreadCount(force = false): Promise<number> {
  if (!readAuthToken()) {
    resetUnreadBadge()
    return 0
  }
  if (!force && Date.now() - countedAt <= FRESH_FOR) {
    appEvents.emit('refreshUnreadCount', count.value)
    return count.value
  }
  return load()
}

export function applyAppBadge(value: unknown): void {
  setIconBadge(toUnreadCount(value)).catch((error: unknown) => {
    console.warn('[NotificationBadge] the icon took no number', error)
  })
}

export async function refreshUnreadBadge(): Promise<void> {
  await syncUnreadCount(true)
  applyAppBadge(count.value)
}
