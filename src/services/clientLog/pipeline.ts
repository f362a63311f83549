/**
 * Brings log entries to the log service while the user consents: asks the server for credentials, hands
 * them to the transport and lets the queue deliver. Consent is tested again after every wait.
 */
import { getPlugin } from '@/native'
import { onAppHide, onAppShow } from '@/runtime/lifecycle'
import { isPrivacyAgreed } from '@/utils/privacy'
import { singleFlight } from '@/utils/singleFlight'
import { detectAppPlatform } from '@/utils/systemInfo'
import type { WrittenLog } from '../clientLogger'
import { BackOff } from './backOff'
import { CredentialError, type LogCredentials, requestLogCredentials } from './credentials'
import { collectDeviceContext, refreshNetworkState } from './deviceContext'
import { buildLogEntry } from './entry'
import { LogQueue } from './logQueue'
import { RequestBudget } from './requestBudget'

/** Credentials are no longer used this many ms before they expire. */
const MARGIN = 30_000

export async function createLogPipeline() {
  let fetchedCredentials: LogCredentials | undefined
  /** The credentials that the transport uses. */
  let activeCredentials: LogCredentials | undefined
  let budget: RequestBudget | undefined
  const credentialRequestFailures = new BackOff()
  const nativeInitFailures = new BackOff()

  const queue = new LogQueue({
    activateLogCollection,
    refreshLogCredentials: () => void refreshLogCredentials(),
  })

  /** Returns false without the user's consent, and then deletes all collected entries. */
  function activateLogCollection(): boolean {
    const agreed = isPrivacyAgreed()
    collectDeviceContext(agreed)
    if (!agreed) {
      fetchedCredentials = activeCredentials = undefined
      queue.clear()
    }
    return agreed
  }

  /** Lets the queue use the present credentials until shortly before they expire. */
  function markLogTransportState(): void {
    if (activeCredentials && Date.now() < activeCredentials.expiredTime * 1000 - MARGIN) {
      letDeliver(activeCredentials)
    } else {
      queue.markUnavailable()
    }
  }

  function letDeliver({ environment, refreshAfter, expiredTime }: LogCredentials): void {
    queue.markReady(environment, refreshAfter * 1000, expiredTime * 1000)
  }

  function isDue(): boolean {
    if (!fetchedCredentials) return true
    const renewAt =
      fetchedCredentials === activeCredentials
        ? fetchedCredentials.refreshAfter * 1000
        : fetchedCredentials.expiredTime * 1000 - MARGIN
    return Date.now() >= renewAt
  }

  /** Fetches new credentials. Returns false if there are none for now. */
  async function renew(platform: 'android' | 'ios'): Promise<boolean> {
    budget ??= new RequestBudget()
    const earliest = Math.max(budget.earliest(), credentialRequestFailures.retryAt)
    if (Date.now() < earliest) {
      queue.deferPendingDelivery(earliest)
      markLogTransportState()
      return false
    }
    budget.spend()
    try {
      fetchedCredentials = await requestLogCredentials(platform)
      credentialRequestFailures.reset()
      return true
    } catch (error) {
      const { status, retryAfterMs } = error as CredentialError
      if (status === 429) budget.block(retryAfterMs)
      const retryAt = credentialRequestFailures.fail(budget.earliest())
      queue.deferPendingDelivery(retryAt)
      console.warn('[ClientLogger] no credentials for now', { status, retryAt })
      if (activateLogCollection()) markLogTransportState()
      return false
    }
  }

  async function startTransport(credentials: LogCredentials): Promise<void> {
    const transport = getPlugin('qovaClsNative')
    if (!transport) throw new Error('native_cls_init_failed')
    await transport.initNativeClsLogger({
      endpoint: credentials.endpoint,
      topic_id: credentials.topicId,
      tmp_secret_id: credentials.credentials.tmpSecretId,
      tmp_secret_key: credentials.credentials.tmpSecretKey,
      session_token: credentials.credentials.sessionToken,
      privacy_agreed: true,
    })
  }

  const refreshLogCredentials = singleFlight(async () => {
    const platform = detectAppPlatform()
    if (!activateLogCollection() || !queue.hasPendingLogs || platform === 'app') return
    if (!getPlugin('qovaClsNative')) return // credentials would be of no use
    try {
      if (isDue() && !(await renew(platform))) return
      if (!activateLogCollection() || !fetchedCredentials) return
      if (fetchedCredentials !== activeCredentials) {
        if (Date.now() < nativeInitFailures.retryAt) {
          queue.deferPendingDelivery(nativeInitFailures.retryAt)
          return
        }
        const credentials = fetchedCredentials
        await startTransport(credentials)
        if (!activateLogCollection()) return
        activeCredentials = credentials
        nativeInitFailures.reset()
      }
      letDeliver(activeCredentials)
    } catch (error) {
      activeCredentials = undefined
      queue.markUnavailable()
      console.warn('[ClientLogger] the log transport did not start', error)
      queue.deferPendingDelivery(nativeInitFailures.fail())
    } finally {
      if (activateLogCollection()) queue.deferPendingDelivery(Date.now() + 1000, true)
    }
  })

  function write(written: WrittenLog): void {
    try {
      if (activateLogCollection()) queue.add(buildLogEntry(written))
    } catch (error) {
      console.warn('[ClientLogger] an entry was lost', error)
    }
  }

  onAppShow(() => {
    if (!activateLogCollection()) return
    void refreshNetworkState()
    queue.requestPendingDelivery()
  })
  onAppHide(() => queue.flush())

  // Waits, so that the first entries also tell the kind of network.
  if (activateLogCollection()) await refreshNetworkState()
  return { write }
}
