/** Messages of the phone's push service: they refresh the unread count, and a tap opens their page. */
import { getPageDefinition, isTabRoute } from '@/runtime/definition'
import { wasCancelled } from '@/runtime/error'
import { reLaunch, switchTab } from '@/runtime/navigation'
import { onPushMessage } from '@/runtime/push'
import {
  buildNotificationsUrl,
  buildPushOpenContext,
  flattenPushPayload,
  NOTIFICATIONS,
  readPushJobId,
} from '@/utils/pushPayload'
import type { ServerRecord } from '@/utils/serverFields'
import { captureAppOpen } from './appOpenAnalytics'
import { notificationBadgeApi, syncUnreadCount } from '../notificationBadge'
import { arriveAt } from '../openPage'

const REPEAT_WITHIN = 5_000
const SECOND_TRY_AFTER = 1_000

const categories = new Set(['likes', 'follows', 'comments', 'system'])
const reportedAt = new Map<number, number>()
let isRegistered = false

/**
 * Reports that a push message was tapped. Further calls for the same tap are ignored. Set `silent` if the
 * payload may have no push job.
 */
export function reportPushJobClick(payload: unknown, { silent = false } = {}): void {
  const id = readPushJobId(flattenPushPayload(payload))
  if (!id) {
    if (!silent) console.warn('[PushRuntime] push_job_id missing in click payload:', payload)
    return
  }
  if (Date.now() - (reportedAt.get(id) ?? -Infinity) < REPEAT_WITHIN) return
  reportedAt.set(id, Date.now())
  notificationBadgeApi.reportPushClick(id).catch(() => {
    reportedAt.delete(id)
    setTimeout(() => {
      notificationBadgeApi.reportPushClick(id).catch((error: unknown) => {
        console.warn('[PushRuntime] report push click failed:', error)
      })
    }, SECOND_TRY_AFTER)
  })
}

/** True for addresses that open the list of notifications, as a single notification has no page. */
const isDetail = (route: string) =>
  route.includes('pages/profile/notification-detail') || route.includes('profileTab=notices')

function urlOf({ route, notification_category }: ServerRecord): string {
  const category = categories.has(notification_category) ? notification_category : ''
  const url = typeof route === 'string' ? route.trim() : ''
  const path = url.split(/[?#]/, 1)[0]!.replace(/^\/?/, '/')
  if (url && path === NOTIFICATIONS) return buildNotificationsUrl(url, category)
  const isInner = getPageDefinition(path.slice(1))?.isInner === true
  return !url || isInner || isDetail(url) ? buildNotificationsUrl('', category) : url
}

/** Opens the page on top of the others, which keeps unsent text. Closes the others only if that fails. */
async function openRoute(fields: ServerRecord): Promise<void> {
  const url = urlOf(fields)
  try {
    await arriveAt(url)
  } catch (error) {
    if (wasCancelled(error)) return
    await (isTabRoute(url.replace(/^\//, '')) ? switchTab(url) : reLaunch(url))
  }
}

export function registerPushHandler(): void {
  if (isRegistered) return
  isRegistered = true
  onPushMessage((message) => {
    void syncUnreadCount(true)
    if (message.type !== 'click') return
    const fields = flattenPushPayload(message.data ?? message)
    captureAppOpen('click', buildPushOpenContext(fields))
    reportPushJobClick(fields)
    openRoute(fields).catch((error: unknown) => {
      console.warn('[PushRuntime] the page of the notification did not open:', error)
    })
  })
}
