/** Builds the report of a conversion, which the server passes on to the campaign that brought the user. */
import { getAppInfo } from '@/runtime/device'
import { storage } from '@/runtime/storage'
import { getInstallId } from '@/utils/installId'
import { getLogUserId } from '@/utils/logUserIds'
import { positiveWhole } from '@/utils/serverFields'
import { detectAppPlatform, getReleaseChannel } from '@/utils/systemInfo'
import { getCommonParams } from '../base/commonParams'
import { buildIdentityPayload } from '../deviceIdentity'
import { buildSourceData } from './sourceData'

export interface ConversionDetails {
  /** The same conversion has the same id, and counts once. */
  eventId: string
  /**
   * Unless this is a positive whole number, the user id kept for the logs is used instead.
   */
  userId?: unknown
  /**
   * A number or numeric text. It is sent only together with an `orderId`.
   */
  revenue?: unknown
  currency?: string
  orderId?: string
  properties?: Record<string, unknown>
}

/**
 * The body as it is posted. If sending fails, this same object is queued and posted again at a
 * later start, so it has to stay plain data that can be stored.
 */
export interface AttributionEvent {
  event_id: string
  event_name: string
  app_instance_id: string
  qova_user_id?: number
  oaid: string
  android_id?: string
  idfv?: string
  device_platform?: string
  package_name: string
  /**
   * Milliseconds since 1970 when the report was built. A resend keeps it, so it can be days older
   * than the request.
   */
  event_time: number
  revenue?: number
  currency?: string
  order_id?: string
  /**
   * A fixed value, as `sendAttributionEvent` returns before building anything if the user hasn't
   * agreed.
   */
  consent_state: 'granted'
  client_type: 'app'
  caids: never[]
  properties: Record<string, unknown>
}

/** Rounds to whole cents, halves up. */
function roundRevenue(revenue: unknown): number | undefined {
  // `Number` would turn blank text and null into 0, and so report a purchase of nothing. Both
  // become NaN here and end as undefined.
  const amount =
    typeof revenue === 'string' && !revenue.trim() ? Number.NaN : Number(revenue ?? NaN)
  if (!Number.isFinite(amount)) return undefined
  const cents = Number((amount * 100).toFixed(6)) // 8.575 * 100 is a little less than 857.5
  // 19.999 gives 1999.9 cents, rounded to 2000, so 20. The text "8.575" gives 857.5, rounded to
  // 858, so 8.58.
  return Math.round(cents) / 100
}

/** Removes the user's WeChat ids at any depth, as they must never leave the phone. */
export function withoutWechat<T>(value: T): T {
  // Arrays have to be handled before objects, as `Object.fromEntries` would turn them into objects
  // with the indexes as names.
  if (Array.isArray(value)) return value.map(withoutWechat) as T
  if (typeof value !== 'object' || value === null) return value
  // Builds new objects and leaves the given one unchanged. Only own enumerable fields are copied,
  // so this suits plain data, not class instances such as dates.
  return Object.fromEntries(
    Object.entries(value)
      .filter(([name]) => !/^wechat_/i.test(name))
      .map(([name, field]) => [name, withoutWechat(field)]),
  ) as T
}

export async function buildAttributionEvent(
  name: string,
  details: ConversionDetails,
): Promise<AttributionEvent> {
  const identity = await buildIdentityPayload()
  const common = getCommonParams()
  const system = detectAppPlatform()
  // "app" doesn't tell which system it is, so the platform from the identity is preferred, then
  // the system from the common parameters. Other results are used as they are.
  const platform = system === 'app' ? identity.platform || common.os : system
  // Gives the value of the first key of this type, or undefined if the device has none. Only the
  // oaid is then replaced by empty text, as its field is required.
  const key = (type: string) =>
    identity.identity_keys.find((candidate) => candidate.type === type)?.value
  const revenue = roundRevenue(details.revenue)

  // The filter wraps the whole report, so it also covers the source data and the caller's
  // properties. Those are spread last and win over a default of the same name.
  return withoutWechat({
    event_id: details.eventId,
    event_name: name,
    app_instance_id: identity.install_id || getInstallId(),
    qova_user_id: positiveWhole(details.userId) ?? positiveWhole(getLogUserId()),
    oaid: key('oaid') ?? '',
    android_id: key('android_id'),
    idfv: key('idfv'),
    device_platform: platform,
    package_name: getAppInfo().packageName,
    event_time: Date.now(),
    ...(details.orderId && {
      revenue,
      currency: details.currency || 'CNY',
      order_id: details.orderId,
    }),
    consent_state: 'granted',
    client_type: 'app',
    caids: [],
    properties: {
      app_channel: getReleaseChannel(),
      source_type: storage.get('app_source_type') ?? '',
      source_data: buildSourceData(),
      version: common.version,
      version_code: common.versionCode,
      os: common.os,
      os_version: common.osVersion,
      brand: common.brand,
      model: common.model,
      client_type: 'app',
      device_platform: platform,
      device_identity: {
        has_oaid: !!key('oaid'),
        has_android_id: !!key('android_id'),
        has_idfv: !!key('idfv'),
        identity_key_types: identity.identity_keys.map(({ type }) => type),
      },
      ...details.properties,
    },
  })
}
