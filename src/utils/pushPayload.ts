/** Reads a push message, which the services in between may have wrapped several times. */
import { decoded } from '@/runtime/navigation'
import { parseRecord, recordOf, type ServerRecord } from './serverFields'

export interface PushOpenContext {
  push_job_id: number
  push_type: string
  push_group: string
  route: string
  /** 0 if there is none. */
  notification_id: number
}

const DEEPEST = 6

/** Merges nested records into a flat one. Deeper values win. */
export function flattenPushPayload(value: unknown, depth = 0): ServerRecord {
  const record = depth > DEEPEST ? undefined : parseRecord(value)
  if (!record) return {}
  const flat = { ...record }
  for (const key of ['payload', 'data']) {
    if (record[key] !== undefined) Object.assign(flat, flattenPushPayload(record[key], depth + 1))
  }
  return flat
}

const queryOf = (route: string) => route.split('#', 1)[0]!.split('?').slice(1).join('?')

/** Returns 0 if there is none. */
export function readPushJobId(fields: ServerRecord): number {
  const query = /\?[^#]*/.exec(String(fields.route ?? ''))?.[0] // also behind a "#"
  const inRoute = new URLSearchParams(query).get('push_job_id')
  const id = Number(fields.push_job_id || fields.pushJobId || inRoute)
  return Number.isFinite(id) && id > 0 ? id : 0
}

export function buildPushOpenContext(fields: ServerRecord): PushOpenContext | undefined {
  const push_job_id = readPushJobId(fields)
  if (!push_job_id) return undefined
  return {
    push_job_id,
    push_type: String(fields.push_type || fields.type || ''),
    push_group: String(fields.group || ''),
    route: String(fields.route || ''),
    notification_id: Number(fields.notification_id || fields.notificationId) || 0,
  }
}

/** Merges the app's launch options with those in their query. The query's values win. */
export function flattenOpenOptions(options: unknown): ServerRecord {
  return { ...flattenPushPayload(options), ...flattenPushPayload(recordOf(options)?.query) }
}

export const NOTIFICATIONS = '/pages/profile/notifications'

const isCategory = (piece: string) => decoded(piece.split('=', 1)[0]!) === 'category'

/** Returns the address of the notification centre, with the route's query and, if given, with the category. */
export function buildNotificationsUrl(route: string, category = ''): string {
  const hash = route.includes('#') ? route.slice(route.indexOf('#')) : ''
  let pieces = queryOf(route).split('&').filter(Boolean)
  if (category) {
    pieces = pieces.filter((piece) => !isCategory(piece))
    pieces.push(`category=${encodeURIComponent(category)}`)
  }
  return NOTIFICATIONS + (pieces.length > 0 ? `?${pieces.join('&')}` : '') + hash
}
