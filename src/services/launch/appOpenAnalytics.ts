/** Reports each opening of the app to analytics, with the notification that led to it, if any. */
import { getAppInfo } from '@/runtime/device'
import { storage } from '@/runtime/storage'
import { readAuthToken } from '@/utils/authToken'
import { getLogUserId } from '@/utils/logUserIds'
import { isPrivacyAgreed } from '@/utils/privacy'
import { buildPushOpenContext, flattenOpenOptions, type PushOpenContext } from '@/utils/pushPayload'
import { randomText } from '@/utils/randomText'
import { parseRecord, recordOf } from '@/utils/serverFields'
import { formatUtc8LogTime } from '@/utils/time'
import { createAppOpenAttribution } from './appOpenAttribution'
import { logservClient, type LogservProperties } from '../logserv'

export type AppMoment = 'launch' | 'show' | 'hide' | 'click'

const DAY_KEY = 'push_analytics_day_v1'
/**
 * Tap reports wait up to 1.5 seconds, so that those arriving close together go out in one pass.
 * Any other event, or hiding the app, sends them sooner.
 */
const CALLBACKS_TOGETHER_AFTER = 1_500

/**
 * Made once when the module loads, so all events of one run share it, while each event gets its
 * own `event_id`.
 */
const runtimeId = `${Date.now().toString(36)}-${randomText()}`
const createId = () => [Date.now().toString(36), randomText(), randomText()].join('-')

/** Days begin at midnight in China, wherever the phone is. */
const dayOf = (at: number) => formatUtc8LogTime(at).slice(0, 10)

/**
 * Reads the stored day record and writes it back updated. Opens at 9:00 and 14:00 of one day both
 * give 9:00 as the first; the next day starts with its own first open but keeps `initialized_day`.
 * A record of another user is replaced, so that history starts again.
 */
function dayContext(at: number, userId: string) {
  const today = dayOf(at)
  const stored = parseRecord(storage.get(DAY_KEY))
  const own = stored?.user_id === userId ? stored : undefined
  const initialized_day = own?.initialized_day ?? today
  // The smaller value wins, so a clock that was set back during the day can't leave a later time
  // as the first.
  const first_at = own?.day === today ? Math.min(own.first_at, at) : at
  storage.keep(DAY_KEY, { user_id: userId, initialized_day, day: today, first_at })
  return {
    first_open_of_day_ms: first_at,
    day_history_complete: userId !== '' && initialized_day < today,
  }
}

/**
 * A failure ends here as a warning, so one bad event doesn't stop the others in the loop of
 * `flushCallbacks`.
 */
function track(event: string, properties: LogservProperties): void {
  try {
    logservClient.track(event, properties)
  } catch (error) {
    console.warn('[AppOpenAnalytics] track failed:', error)
  }
}

let waiting: LogservProperties[] = []
let flushing: ReturnType<typeof setTimeout> | undefined

function flushCallbacks(): void {
  clearTimeout(flushing)
  flushing = undefined
  // The list is swapped for an empty one before sending, so a report added meanwhile belongs to
  // the next batch.
  const events = waiting
  waiting = []
  for (const properties of events) track('push_click_callback', properties)
}

const appOpenAttribution = createAppOpenAttribution({
  now: Date.now,
  createId,
  baseContext: (at) => ({
    analytics_user_id: readAuthToken() ? getLogUserId() : '',
    app_version: getAppInfo().versionName || '',
    app_runtime_id: runtimeId,
    analytics_version: 2,
    attribution_rule_version: 2,
    event_id: createId(),
    occurred_at_ms: at,
  }),
  dayContext,
  emit(event, properties) {
    if (event === 'push_click_callback') {
      waiting.push(properties)
      // A running timer is kept: the wait counts from the first report, and later ones don't
      // prolong it.
      flushing ??= setTimeout(flushCallbacks, CALLBACKS_TOGETHER_AFTER)
      return
    }
    // Tap reports that came earlier leave first, which keeps the order in which the events were
    // emitted.
    flushCallbacks()
    track(event, properties)
  },
  schedule: (run, delay) => setTimeout(run, delay),
  cancel: (timer) => clearTimeout(timer as ReturnType<typeof setTimeout>),
})

/** Ignores everything before the user has agreed. */
export function captureAppOpen(moment: AppMoment, context?: PushOpenContext, launcher = ''): void {
  try {
    if (!isPrivacyAgreed()) return
    if (moment === 'launch' || moment === 'show') appOpenAttribution[moment](context, launcher)
    else if (moment === 'click') appOpenAttribution.click(context)
    else {
      appOpenAttribution.hide()
      // `hide` flushes by itself only if it still has an open to report; this covers the other
      // case.
      flushCallbacks()
    }
  } catch (error) {
    console.warn('[AppOpenAnalytics] capture failed:', error)
  }
}

export function captureAppLifecycle(
  moment: Exclude<AppMoment, 'click'>,
  options?: { launcher?: unknown; query?: unknown },
): void {
  const launcher = recordOf(options)?.launcher
  const context = buildPushOpenContext(flattenOpenOptions(options))
  captureAppOpen(moment, context, typeof launcher === 'string' ? launcher : '')
}
