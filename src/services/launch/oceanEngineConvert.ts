/** Starts the advertising service's SDK, and passes it the links that open the app. */
import { getPlugin } from '@/native'
import type { ConvertAnswer } from '@/native/qovaOceanengineConvert'
import { getLogUserId } from '@/utils/logUserIds'
import { isPrivacyAgreed } from '@/utils/privacy'
import { detectAppPlatform, getReleaseChannel } from '@/utils/systemInfo'

const CONSENT_CHECK = 3_000

/** Failures after which trying again is of no use until the next launch. */
const finalFailures = new Set([
  'sdk_not_available',
  'register_selector_not_available',
  'launch_selector_not_available',
])
/** Answers of phones without the SDK, which are no errors. */
const expectedAnswers = new Set(['unsupported_on_android', 'sdk_not_available'])

/**
 * "on" means that no further start is needed or useful, so it also follows a final failure.
 * "starting" holds off a second start during the first.
 */
let state: 'off' | 'starting' | 'on' = 'off'
let retry: ReturnType<typeof setTimeout> | undefined
let waitingLink = ''
let linkCheck: ReturnType<typeof setTimeout> | undefined

const summaryOf = ({ success, status, platform, error_message }: ConvertAnswer) => ({
  success,
  status,
  platform,
  error_message: String(error_message ?? '').slice(0, 160),
})

/**
 * One timer at a time: further calls while it runs change nothing. It is cleared before the new
 * attempt, which may need to set the next one.
 */
function tryLater(delay: number): void {
  retry ??= setTimeout(() => {
    retry = undefined
    void initOceanEngineConvert(delay)
  }, delay)
}

/**
 * Without consent this returns at once and checks again after the delay, as often as needed.
 * Without the plugin it gives up and sets no timer.
 */
export async function initOceanEngineConvert(retryDelay = CONSENT_CHECK): Promise<void> {
  if (state !== 'off') return
  if (!isPrivacyAgreed()) return tryLater(retryDelay)
  const plugin = getPlugin('qovaOceanengineConvert')
  if (!plugin) return
  // Set before the `await`, so that a call made during the start returns at the top.
  state = 'starting'
  let answer: ConvertAnswer
  try {
    answer = await plugin.initOceanEngineConvertNative({
      privacy_agreed: true,
      channel: getReleaseChannel() || detectAppPlatform() || 'unknown',
      user_unique_id: getLogUserId(),
      enable_log: false,
    })
  } catch (error) {
    // An exception becomes an ordinary answer. Its status isn't among the final failures, so the
    // start is tried again.
    answer = { success: false, status: 'exception', platform: '', error_message: String(error) }
  }
  const isOver = answer.success || finalFailures.has(answer.status)
  state = isOver ? 'on' : 'off'
  if (answer.success) console.info('[OceanEngineConvert] init success', summaryOf(answer))
  else console.warn('[OceanEngineConvert] init failed', summaryOf(answer))
  if (!isOver) tryLater(retryDelay)
}

function analyse(url: string): void {
  try {
    const answer = getPlugin('qovaOceanengineConvert')?.analyseOceanEngineDeeplinkNative(url)
    // A missing plugin gives undefined and is passed over in silence, like the expected answers.
    if (!answer || answer.success || expectedAnswers.has(answer.status)) return
    console.warn('[OceanEngineConvert] deeplink analyse failed', summaryOf(answer))
  } catch (error) {
    console.warn('[OceanEngineConvert] deeplink analyse exception', error)
  }
}

/** Passes a link to the SDK. Until the user has agreed, only the newest link is kept. */
export function analyseOceanEngineDeeplink(url: string): void {
  if (!url) return
  if (isPrivacyAgreed()) return analyse(url)
  waitingLink = url
  // The timer calls this function again with the newest link. If consent is still missing, the
  // link goes back to waiting and a new timer starts, which is why `linkCheck` is cleared first.
  linkCheck ??= setTimeout(() => {
    linkCheck = undefined
    const link = waitingLink
    waitingLink = ''
    analyseOceanEngineDeeplink(link)
  }, CONSENT_CHECK)
}
