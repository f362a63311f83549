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

/** Credentials are left alone this long before they end. */
const MARGIN = 30_000

export async function createLogPipeline() {
  let fetched: LogCredentials | undefined
  /** Those that the transport works with. */
  let active: LogCredentials | undefined
  let budget: RequestBudget | undefined
  const requests = new BackOff()
  const starts = new BackOff()

  const queue = new LogQueue({ mayCollect, refreshCredentials: () => void refresh() })

  function mayCollect(): boolean {
    const agreed = isPrivacyAgreed()
    collectDeviceContext(agreed)
    if (!agreed) {
      fetched = active = undefined
      queue.clear()
    }
    return agreed
  }

  /** What there is serves until shortly before its end. */
  function goOnWithActive(): void {
    if (!active || Date.now() >= active.expiredTime * 1000 - MARGIN) queue.markUnavailable()
    else letDeliver(active)
  }

  function letDeliver({ environment, refreshAfter, expiredTime }: LogCredentials): void {
    queue.markReady(environment, refreshAfter * 1000, expiredTime * 1000)
  }

  function isDue(): boolean {
    if (!fetched) return true
    const renewAt =
      fetched === active ? fetched.refreshAfter * 1000 : fetched.expiredTime * 1000 - MARGIN
    return Date.now() >= renewAt
  }

  /** False when there is nothing new to go on with. */
  async function renew(platform: 'android' | 'ios'): Promise<boolean> {
    budget ??= new RequestBudget()
    const earliest = Math.max(budget.earliest(), requests.retryAt)
    if (Date.now() < earliest) {
      queue.wakeUpAt(earliest)
      goOnWithActive()
      return false
    }
    budget.spend()
    try {
      fetched = await requestLogCredentials(platform)
      requests.reset()
      return true
    } catch (error) {
      const { status, retryAfter } = error as CredentialError
      if (status === 429) budget.block(retryAfter)
      const retryAt = requests.fail(budget.earliest())
      queue.wakeUpAt(retryAt)
      console.warn('[ClientLogger] no credentials for now', { status, retryAt })
      if (mayCollect()) goOnWithActive()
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

  const refresh = singleFlight(async () => {
    const platform = detectAppPlatform()
    if (!mayCollect() || !queue.hasPending || platform === 'app') return
    try {
      if (isDue() && !(await renew(platform))) return
      if (!mayCollect() || !fetched) return
      if (fetched !== active) {
        if (Date.now() < starts.retryAt) {
          queue.wakeUpAt(starts.retryAt)
          return
        }
        const credentials = fetched
        await startTransport(credentials)
        if (!mayCollect()) return
        active = credentials
        starts.reset()
      }
      letDeliver(active)
    } catch (error) {
      active = undefined
      queue.markUnavailable()
      console.warn('[ClientLogger] the log transport did not start', error)
      queue.wakeUpAt(starts.fail())
    } finally {
      if (mayCollect()) queue.wakeUpAt(Date.now() + 1000, true)
    }
  })

  function write(written: WrittenLog): void {
    try {
      if (mayCollect()) queue.add(buildLogEntry(written))
    } catch (error) {
      console.warn('[ClientLogger] an entry was lost', error)
    }
  }

  onAppShow(() => {
    if (!mayCollect()) return
    void refreshNetworkState()
    queue.requestDelivery()
  })
  onAppHide(() => queue.flush())

  // The first entries shall know the network as well.
  if (mayCollect()) await refreshNetworkState()
  return { write }
}
