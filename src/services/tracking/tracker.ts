/** Sends each event to the analytics server in a request of its own. A failed event isn't sent again. */
import { getSystemInfo } from '@/runtime/device'
import { request } from '@/runtime/http'
import { onAppHide } from '@/runtime/lifecycle'
import { buildUrl, getTopPage, type OpenPage } from '@/runtime/navigation'
import { getPageDefinition } from '@/runtime/start'
import { storage } from '@/runtime/storage'
import { buildEnv } from '@/utils/buildEnv'
import { redactLogText } from '@/utils/logText'
import { syncLogUserId } from '@/utils/logUserIds'
import { parseRecord } from '@/utils/serverFields'
import { getAppVersion, getReleaseChannel } from '@/utils/systemInfo'
import { clientLogger } from '../clientLogger'
import type { LogservAnalyticsMP, LogservProperties } from '../logserv'

/**
 * Names of stored values. With another name here, phones would lose the client id they have kept
 * and get a new one.
 */
const CLIENT_KEY = 'log_client_id'
const UTM_KEY = 'log_utm_params'
/**
 * Both the page options that count as a campaign and the campaign fields sent with an event come
 * from this list, so a name added here is read and sent at once.
 */
const UTM_NAMES = ['utm_source', 'utm_medium', 'utm_campaign', 'utm_content', 'utm_term'] as const

type UtmParams = Partial<Record<(typeof UTM_NAMES)[number], string>>

/** Query fields that a log must never hold: sign-in tokens, and the user's own words and files. */
const PRIVATE_OPTIONS = new Set(['open_token', 'token', 'prompt', 'attachments'])

/**
 * Null and undefined become "", but 0 becomes "0" and so still counts as a value in the `||`
 * defaults below.
 */
const text = (value: unknown) => String(value ?? '')

function getOrCreateClientId(): string {
  const stored = text(storage.get(CLIENT_KEY))
  if (stored) return stored
  const id = crypto.randomUUID()
  storage.keep(CLIENT_KEY, id)
  return id
}

/** A campaign counts until another one brings the user. */
function parseUTMParams(): UtmParams {
  const options = getTopPage()?.options ?? {}
  // Empty values are left out, so a page opened with a bare "utm_source=" doesn't displace the
  // kept campaign.
  const found = UTM_NAMES.filter((name) => options[name]).map((name) => [name, options[name]])
  if (found.length === 0) return parseRecord(storage.get(UTM_KEY)) ?? {}
  // Takes the place of the stored campaign as a whole: if only utm_source arrives, an earlier
  // utm_medium is dropped, not mixed in.
  const params = Object.fromEntries(found)
  storage.keep(UTM_KEY, JSON.stringify(params))
  return params
}

/** "UTC+8", "UTC-5", "UTC+5.5" */
function getTimezone(): string {
  // The offset is in minutes and negative east of UTC, hence the minus: -480 gives 8 and "UTC+8",
  // -330 gives "UTC+5.5", 300 gives "UTC-5".
  const hours = -new Date().getTimezoneOffset() / 60
  return Number.isFinite(hours) ? `UTC${hours < 0 ? '-' : '+'}${Math.abs(hours)}` : 'Unknown'
}

const browsers: Record<string, string> = { android: 'android_app', ios: 'ios_app' }

function collectDeviceInfo() {
  const info = getSystemInfo()
  const known = (value: string) => value || 'Unknown'
  return {
    user_agent: [info.platform, info.system, info.model].map(known).join(' '),
    os: known(info.platform),
    os_version: known(info.system),
    browser: browsers[info.platform] ?? 'app',
    browser_version: getAppVersion().versionName,
    device_model: known(info.model),
    screen_width: info.screenWidth || 0,
    screen_height: info.screenHeight || 0,
    language: known(info.language),
    timezone: getTimezone(),
    channel: getReleaseChannel(),
  }
}

/**
 * Removes private keys in any letter case, then redacts the values that are left. Without an open
 * page the address is "".
 */
function pageUrl(page?: OpenPage): string {
  if (!page) return ''
  const told = Object.entries(page.options)
    .filter(([key]) => !PRIVATE_OPTIONS.has(key.toLowerCase()))
    .map(([key, value]) => [key, redactLogText(value)]) // a value may be an address that contains a token
  return buildUrl(page.route, Object.fromEntries(told))
}

/** Delay in ms, so that the user's action and its effects come first. */
const SEND_AFTER = 500

/** Logs only refusals by the server, not failures of the connection. */
async function send(record: LogservProperties): Promise<void> {
  const url = `${buildEnv.LOG_BASE_URL}/log/track`
  const answer = await request<{ msg?: string } | string>({
    url,
    method: 'POST',
    body: record,
    headers: { 'Content-Type': 'application/json' },
    timeoutMs: 10_000,
  }).catch(() => undefined)
  // A rejected request has become undefined above and ends here, like any answer from 200 to 299.
  // Others, such as 500, go on to the log.
  if (!answer || (answer.statusCode >= 200 && answer.statusCode < 300)) return
  const reason = parseRecord(answer.data)?.msg || 'Unknown error'
  clientLogger.error('event_refused', new Error(`HTTP ${answer.statusCode}: ${reason}`))
}

export function createTracker(): LogservAnalyticsMP {
  const logSessionId = crypto.randomUUID()
  const clientId = getOrCreateClientId()
  // Read once for each tracker, so a language or time zone changed later doesn't show in its
  // events.
  const deviceInfo = collectDeviceInfo()
  let utmParams = parseUTMParams()
  // Holds a sender for each event that is still waiting. The timer and the hiding of the app call
  // the same function, and whichever comes first removes it and sends.
  const unsent = new Set<() => void>()
  // The phone may end an app in the background at any time.
  onAppHide(() => unsent.forEach((sendNow) => sendNow()))

  return {
    // The time and page are fixed at the call, because the user may be elsewhere when the event
    // leaves. A caller that passes the last argument must give both, as the default replaces only
    // the whole object.
    track(event, given = {}, { time, page } = { time: Date.now(), page: getTopPage() }) {
      // Also read before the delay, so that a change of user in the meantime doesn't move this
      // event to somebody else.
      const user_id = text(storage.get('log_user_id_sync') || storage.get('log_user_id'))
      const utm = utmParams
      // The fields named here get places of their own in the record; whatever else the caller gave
      // travels under `properties`.
      const {
        event_type,
        object_id,
        object_type,
        domain,
        product_line,
        entry_point,
        ...properties
      } = given
      const sendNow = () => {
        // `delete` returns false once the event has gone, so the timer that still fires after an
        // early send does nothing. A Set allows this removal while forEach walks through it.
        if (!unsent.delete(sendNow)) return
        void send({
          event,
          event_type: text(event_type) || 'custom',
          business: 'music',
          event_time: new Date(time).toISOString(),
          user_id,
          client_id: clientId,
          log_session_id: logSessionId,
          domain: domain || 'miniprogram',
          product_line: product_line || 'qova',
          env: 'production',
          entry_point: entry_point || '',
          object_id: text(object_id),
          object_type: text(object_type),
          page_url: pageUrl(page),
          page_title: (page && getPageDefinition(page.route)?.title) || '',
          referrer: '',
          ...deviceInfo,
          ...Object.fromEntries(UTM_NAMES.map((name) => [name, utm[name] || ''])),
          properties,
        })
      }
      unsent.add(sendNow)
      setTimeout(sendNow, SEND_AFTER)
    },
    setUserId: syncLogUserId,
    updateUTMParams(params) {
      // Makes a new object instead of changing the old one, since waiting events still hold the
      // campaign of their own moment. Unlike a campaign read from a page, these values are merged
      // with the earlier ones.
      utmParams = { ...utmParams, ...params }
      if (Object.keys(utmParams).length > 0) storage.keep(UTM_KEY, JSON.stringify(utmParams))
    },
  }
}
