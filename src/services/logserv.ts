/**
 * Product analytics. Events may be tracked at any time: those from before the user's consent wait, and are
 * sent in their order once it is given. The tracker itself is loaded after the first screen.
 */
import { getTopPage, type OpenPage } from '@/runtime/navigation'
import { isPrivacyAgreed } from '@/utils/privacy'

export type LogservProperties = Record<string, unknown>

export interface Logserv {
  track(event: string, properties?: LogservProperties): void
  setUserId(id?: string | number | null): void
  /** `utm_source`, `utm_medium`, `utm_campaign`, `utm_content`, `utm_term`. */
  updateUTMParams(params: Record<string, string>): void
}

/** The time and page of an event, which may be sent much later. */
export interface EventMoment {
  time: number
  page?: OpenPage
}

export interface LogservAnalyticsMP extends Logserv {
  track(event: string, properties?: LogservProperties, moment?: EventMoment): void
}

const FIRST_CHECK = 500
const CONSENT_CHECK = 3000

let activeTracker: LogservAnalyticsMP | undefined
let waiting: ((tracker: LogservAnalyticsMP) => void)[] = []

function whenTracking(call: (tracker: LogservAnalyticsMP) => void): void {
  if (!activeTracker) {
    waiting.push(call)
    return
  }
  try {
    call(activeTracker)
  } catch (error) {
    console.warn('[Logserv] an event was lost', error)
  }
}

export const logservClient: Logserv = {
  track(event, properties = {}) {
    const moment = { time: Date.now(), page: getTopPage() }
    const timed = { timestamp: moment.time, ...properties }
    whenTracking((tracker) => tracker.track(event, timed, moment))
  },
  setUserId: (id) => whenTracking((tracker) => tracker.setUserId(id)),
  updateUTMParams: (params) => whenTracking((tracker) => tracker.updateUTMParams(params)),
}

async function startLogservWhenConsented(): Promise<void> {
  try {
    if (isPrivacyAgreed()) {
      const { createTracker } = await import('./tracking/tracker')
      activeTracker = createTracker()
      const calls = waiting
      waiting = []
      calls.forEach(whenTracking)
      return
    }
  } catch (error) {
    console.warn('[Logserv] the tracker was not loaded', error)
  }
  setTimeout(() => void startLogservWhenConsented(), CONSENT_CHECK)
}

/** Call this once when the app starts. */
export function setupLogserv(): void {
  setTimeout(() => void startLogservWhenConsented(), FIRST_CHECK)
}
