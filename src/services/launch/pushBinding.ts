/** Registers this phone with the server for push messages to its user. */
import { getPushClientId as readClientId, hasPushService } from '@/runtime/push'
import { readAuthToken } from '@/utils/authToken'
import { getStoredIdentityId } from '@/utils/installId'
import { isPrivacyAgreed } from '@/utils/privacy'
import { cleanIdentifier } from '../deviceIdentity/identifiers'
import { userService } from '../userService'

/** The push service needs a while to register a new phone. */
const pushBindRetryDelays = [3000, 6000, 12_000, 30_000, 60_000]

type Timer = ReturnType<typeof setTimeout>

let retries = 0
let consentTimer: Timer | undefined
let retryTimer: Timer | undefined
/** Token with which the running binding began. */
let runningFor: string | undefined
let isOutdated = false

/** Empty until the push service has registered the phone. */
export async function getPushClientId(): Promise<string> {
  try {
    return cleanIdentifier(await readClientId())
  } catch (error) {
    console.error('[DeviceIdentity] no push client id', error)
    return ''
  }
}

/** Never rejects. Waits for the user's consent, checking every `consentWait` ms. */
export async function bindPushDevice(consentWait = 3000): Promise<void> {
  if (!isPrivacyAgreed()) {
    consentTimer ??= setTimeout(() => {
      consentTimer = undefined
      void bindPushDevice(consentWait)
    }, consentWait)
    return
  }
  clearTimeout(consentTimer)
  consentTimer = undefined
  if (runningFor !== undefined) {
    // The running request may still bind the phone to the last user, whose messages would then arrive here.
    isOutdated = readAuthToken() !== runningFor
    return
  }
  runningFor = readAuthToken()
  try {
    if (await bind()) {
      clearTimeout(retryTimer)
      retryTimer = undefined
      retries = 0
    } else {
      retryLater()
    }
  } catch (error) {
    console.error('[DeviceIdentity] the phone was not bound for push messages', error)
    retryLater()
  } finally {
    runningFor = undefined
  }
  if (!isOutdated) return
  isOutdated = false
  await bindPushDevice(consentWait)
}

/** Returns false if the push service hasn't given the phone a client id yet. */
async function bind(): Promise<boolean> {
  // Loaded here, as the first screen doesn't need it.
  const { buildIdentityPayload, syncDeviceIdentity } = await import('../deviceIdentity')
  const payload = await buildIdentityPayload()
  const identityId = await syncDeviceIdentity(payload).catch((error: unknown) => {
    console.error('[DeviceIdentity] the identity was not synchronised', error)
    return getStoredIdentityId()
  })
  const clientId = await getPushClientId()
  if (!clientId) return !hasPushService
  await userService.bindDevice({
    ...payload,
    device_id: clientId,
    ...(identityId && { identity_id: identityId }),
  })
  return true
}

function retryLater(): void {
  if (retryTimer) return
  const delay = pushBindRetryDelays[retries]
  if (delay === undefined) {
    console.warn('[DeviceIdentity] push client id empty, stop retrying')
    return
  }
  retries++
  retryTimer = setTimeout(() => {
    retryTimer = undefined
    void bindPushDevice()
  }, delay)
}
