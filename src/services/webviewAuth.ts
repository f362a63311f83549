/** The web sites that may know the signed-in user and send requests to the app. */
import { recordOf } from '@/utils/serverFields'
import { apiClient } from './base/apiClient'
import { unwrap } from './base/unwrap'

const ADAPTER = 'qova-h5-v1'
const MOST_SITES = 32
const LONGEST_ORIGIN = 253
const ANSWERS_WITHIN = 4_000

const httpsOriginPattern =
  /^https:\/\/(?:[a-z0-9](?:[a-z0-9-]{0,61}[a-z0-9])?\.)+[a-z](?:[a-z0-9-]*[a-z0-9])?$/
// oxlint-disable-next-line no-control-regex -- control characters are what it refuses
const UNSAFE = /[\s\\\u0000-\u001f]/

/** Returns undefined unless the address is https, with a domain name but no port or user name. */
export function httpsOriginOf(url: unknown): string | undefined {
  if (typeof url !== 'string' || UNSAFE.test(url)) return undefined
  const origin = /^https:\/\/[^/?#]*/.exec(url)?.[0] ?? ''
  return httpsOriginPattern.test(origin) ? origin : undefined
}

const hasOnly = (record: object, ...keys: string[]) =>
  Object.keys(record).every((key) => keys.includes(key))

function originOfSite(value: unknown): string | undefined {
  const site = recordOf(value)
  if (!site || !hasOnly(site, 'origin', 'adapter') || site.adapter !== ADAPTER) return undefined
  const { origin } = site
  const isOrigin = typeof origin === 'string' && origin.length <= LONGEST_ORIGIN
  return isOrigin && httpsOriginPattern.test(origin) ? origin : undefined
}

/** Returns the trusted origins. A single fault in the policy makes it empty. */
export function readTrustedOrigins(value: unknown): string[] {
  const policy = recordOf(value)
  if (!policy || !hasOnly(policy, 'enabled', 'sites') || policy.enabled !== true) return []
  const { sites } = policy
  if (!Array.isArray(sites) || sites.length > MOST_SITES) return []
  const origins = sites.map(originOfSite)
  return origins.every((origin) => origin !== undefined) ? [...new Set(origins)] : []
}

/** Never rejects. Without an answer no site is trusted. */
export async function fetchWebviewAuthConfig(): Promise<string[]> {
  try {
    const answer = await apiClient.get<{ app_webview_auth?: unknown }>(
      '/serv/api/v1/config/global',
      undefined,
      { timeout: ANSWERS_WITHIN, skipToken: true },
    )
    return readTrustedOrigins(unwrap(answer).app_webview_auth)
  } catch (error) {
    console.warn('[WebView] no site is trusted', error)
    return []
  }
}
