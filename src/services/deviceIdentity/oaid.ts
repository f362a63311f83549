/** Reads Android's advertising id from the maker's SDK or the phone itself, and reports how that went. */
import { getPlugin } from '@/native'
import { getPrivacyConsent } from '@/runtime/consent'
import { getDeviceIdentifier } from '@/runtime/device'
import { RuntimeError } from '@/runtime/error'
import { getAppVersion, getReleaseChannel, getSystemInfoCached } from '@/utils/systemInfo'
import { singleFlight } from '@/utils/singleFlight'
import { TimeoutError, withinTime } from '@/utils/withinTime'
import { asRecord } from '@/utils/serverFields'
import { logservClient } from '../logserv'
import { cleanIdentifier, describeReadError, fnv1aHex, READ_TIMEOUT } from './identifiers'

/**
 * Tries two routes to one identifier and describes either outcome as an `OaidReadResult`.
 * `readOaid` checks the stored consent, asks the maker's plugin, and turns to the runtime only if
 * the plugin gave no value and didn't report missing consent itself. Errors and timeouts become
 * statuses on the way. The chosen result passes through `logOaidReadResult` before it reaches the
 * caller; only the early return without stored consent skips that report.
 */
const SOURCES = ['honor_sdk', 'huawei_hms', 'plus_device'] as const
/**
 * Serves both as the type and as the check at run time: `toOaidReadResult` turns a status that
 * isn't listed here into "exception".
 */
const STATUSES = [
  'success',
  'empty',
  'unsupported',
  'timeout',
  'exception',
  'privacy_not_agreed',
] as const

export interface OaidReadResult {
  /** Empty when there is none. */
  value: string
  source: (typeof SOURCES)[number] | 'none'
  status: (typeof STATUSES)[number]
  error_message: string
  timeout_ms?: number
  is_limited_ad_tracking?: unknown
  native_source?: string
  native_status?: string
  plus_status?: string
  has_method?: boolean
}

export function toOaidReadResult(answer: unknown): OaidReadResult {
  const fields = asRecord(answer)
  const value = cleanIdentifier(fields.value)
  const source = SOURCES.find((name) => name === fields.source) ?? 'none'
  const told = STATUSES.find((name) => name === fields.status) ?? 'exception'
  // A usable value outranks the reported status: "ab12" with the status "timeout" counts as
  // "success".
  const status = value ? 'success' : told
  return {
    value,
    source,
    status,
    error_message: String(fields.error_message ?? ''),
    is_limited_ad_tracking: fields.is_limited_ad_tracking,
    native_source: source,
    native_status: status,
  }
}

/**
 * A timeout is reported under the name that the caller passes, which tells the two routes apart.
 * Other errors keep their own text.
 */
function failed(error: unknown, timeoutName: string): OaidReadResult {
  const isLate = error instanceof TimeoutError
  return {
    value: '',
    source: 'none',
    status: isLate ? 'timeout' : 'exception',
    error_message: isLate ? timeoutName : describeReadError(error),
    ...(isLate && { timeout_ms: READ_TIMEOUT }),
  }
}

/**
 * Call this only after the consent check, as it tells the plugin `privacy_agreed: true` without
 * looking.
 */
async function readFromMaker(): Promise<OaidReadResult> {
  const { brand, manufacturer, deviceBrand } = getSystemInfoCached()
  try {
    const plugin = getPlugin('qovaDeviceId')
    if (!plugin) return toOaidReadResult({ status: 'unsupported' })
    const reading = plugin.getOAIDFromNative({
      privacy_agreed: true,
      brand,
      manufacturer: manufacturer || deviceBrand || brand,
      channel: getReleaseChannel(),
    })
    // A rejection with a status has the same fields as an answer, and is read like one.
    const answer = reading.catch((error: unknown) => {
      // An error without a status is thrown again, so that the outer `catch` reports it as an
      // "exception".
      if (asRecord(error).status) return error
      throw error
    })
    return toOaidReadResult(await withinTime(answer, READ_TIMEOUT))
  } catch (error) {
    return failed(error, 'native_oaid_timeout')
  }
}

async function readRuntimeOaid(): Promise<OaidReadResult> {
  const found = { source: 'plus_device', error_message: '', has_method: true } as const
  try {
    const value = cleanIdentifier(await withinTime(getDeviceIdentifier('oaid'), READ_TIMEOUT))
    return { ...found, value, status: value ? 'success' : 'empty' }
  } catch (error) {
    // Here the runtime doesn't offer the call, which is told apart from a call that failed:
    // `has_method` is false only in this case.
    if (error instanceof RuntimeError && error.reason === 'unavailable') {
      return { ...found, value: '', status: 'unsupported', has_method: false }
    }
    const failure = failed(error, 'plus_device_getoaid_timeout')
    // `failed` sets the source to "none", so the real one has to be put back after the spread.
    return { ...failure, source: 'plus_device', has_method: true }
  }
}

/**
 * Never rejects, and reads nothing without the consent stored on the phone. Several callers at the start
 * share one request.
 */
export const readOaid = singleFlight(async (): Promise<OaidReadResult> => {
  // Compares with `true`, so that a choice not yet made counts as a refusal.
  if (getPrivacyConsent() !== true) {
    return { value: '', source: 'none', status: 'privacy_not_agreed', error_message: '' }
  }
  const native = await readFromMaker()
  if (native.value || native.status === 'privacy_not_agreed') return logOaidReadResult(native)

  const phone = await readRuntimeOaid()
  const steps = {
    native_source: native.source,
    native_status: native.status,
    plus_status: phone.status,
    has_method: phone.has_method,
  }
  const phoneSaysNothing = phone.status === 'unsupported' || phone.status === 'timeout'
  // The maker's result is kept if the phone adds nothing to it. For example, "huawei_hms" with
  // "empty" wins over a phone that timed out, but loses to a phone that also says "empty". A
  // maker's read that failed without a status has the source "none" and always gives way.
  const tellsMore = !phone.value && native.source !== 'none' && phoneSaysNothing ? native : phone
  // `steps` comes last, so that the report shows the status of both routes, whichever result was
  // chosen.
  return logOaidReadResult({ ...tellsMore, ...steps })
})

/** Reports the result to analytics, with the id's length and fingerprint instead of the id itself. */
function logOaidReadResult(result: OaidReadResult): OaidReadResult {
  // Takes the id out first, so that spreading `told` below can't send it.
  const { value, ...told } = result
  const { platform, brand, model, system } = getSystemInfoCached()
  const { versionName, versionCode } = getAppVersion()
  logservClient.track('device_identifier_read_result', {
    method: 'getOAID',
    result_key: 'oaid',
    ...told,
    has_value: value !== '',
    value_length: value.length,
    value_fingerprint: fnv1aHex(value),
    privacy_agreed: true,
    channel: getReleaseChannel(),
    platform,
    brand,
    model,
    os_version: system,
    app_version: versionName,
    version_code: versionCode,
  })
  return result
}
