/** The facts sent along with a sign-in: how the user came to the app, and which phone it is. */
import { localePreference } from '@/locales/translate'
import { storage } from '@/runtime/storage'
import { getInstallId, getStoredIdentityId } from '@/utils/installId'
import { buildLocaleProfile, type LocaleProfile } from '@/utils/localeProfile'
import { isPrivacyAgreed } from '@/utils/privacy'
import { mergeShareSourceData } from '@/utils/shareSource'
import { getSystemInfoCached } from '@/utils/systemInfo'
import { withinTime } from '@/utils/withinTime'
import { getTimeZoneParams } from '../base/commonParams'

const LONGEST_READING = 5000

export type Body = Record<string, unknown>

export function registrationLocaleProfile(): LocaleProfile & { preferred_language: string } {
  const { osLanguage, language } = getSystemInfoCached()
  return {
    preferred_language: localePreference.value,
    ...buildLocaleProfile(osLanguage || language, getTimeZoneParams().timezone),
  }
}

/** A source record that cannot be read is passed on as it is. */
function sourceData(): unknown {
  const stored = storage.get('app_source_data') || '{}'
  try {
    const source: unknown = typeof stored === 'string' ? JSON.parse(stored) : stored
    if (typeof source !== 'object' || source === null || Array.isArray(source)) return stored
    const merged = mergeShareSourceData(source as Body)
    return JSON.stringify({ ...merged, locale_profile: registrationLocaleProfile() })
  } catch (error) {
    console.warn('[Auth] the source of this user is unreadable', error)
    return stored
  }
}

export function appendSource(body: Body): Body {
  return {
    ...body,
    source_type: storage.get('app_source_type') || 'h5',
    source_data: sourceData(),
  }
}

/** Leaves out everything that identifies the phone until the user has agreed. */
export async function buildDeviceContextPayload(extra: Body = {}): Promise<Body> {
  const context: Body = { ...extra, privacy_agreed: isPrivacyAgreed() }
  if (!context.privacy_agreed) return context
  const storedIdentityId = getStoredIdentityId()
  return {
    ...context,
    install_id: getInstallId(),
    ...(storedIdentityId && { stored_identity_id: storedIdentityId }),
    ...(await readIdentity()),
    ...extra,
  }
}

/** Returns no values if the phone takes too long or fails, so that signing in goes on. */
async function readIdentity(): Promise<Body> {
  try {
    const { buildIdentityPayload } = await import('../deviceIdentity')
    const { getPushClientId } = await import('../launch/pushBinding')
    const [identity, deviceId] = await withinTime(
      Promise.all([buildIdentityPayload(), getPushClientId()]),
      LONGEST_READING,
    )
    return { ...identity, ...(deviceId && { device_id: deviceId }) }
  } catch (error) {
    console.warn('[Auth] the phone was not identified', error)
    return {}
  }
}

export async function appendRegistrationDevice(body: Body): Promise<Body> {
  return { ...appendSource(body), ...(await buildDeviceContextPayload()) }
}
