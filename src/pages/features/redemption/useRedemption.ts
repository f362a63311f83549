/** Redeems a code, typed in any form, and shows the reward. */
import { computed, ref, shallowRef } from 'vue'
import { mayAct, renewSession } from '@/composables/renewSession'
import { onLogout } from '@/composables/useAuth'
import { translate } from '@/locales/translate'
import { getClipboard } from '@/runtime/device'
import { appEvents } from '@/runtime/events'
import { showToast } from '@/runtime/feedback'
import { surely } from '@/services/base/surely'
import { unwrap } from '@/services/base/unwrap'
import { logservClient } from '@/services/logserv'
import {
  redemptionApi,
  type RedemptionResult,
  type RedemptionScene,
} from '@/services/redemptionApi'

const PREFIX = 'QOVA'
/**
 * Counts letters and digits including the prefix, but not the hyphens.
 */
const LENGTH = 16
const GROUPS = /.{1,4}/g

/** Turns "qova arti st30 days" into "QOVA-ARTI-ST30-DAYS". */
export function formatCode(text: string): string {
  const code = text.replaceAll(/[^a-z\d]/gi, '').toUpperCase()
  // `match` returns null for an empty text, which then becomes an empty code.
  return (code.slice(0, LENGTH).match(GROUPS) ?? []).join('-')
}

/**
 * Expects a formatted code. The prefix is as long as one group, so no hyphen can fall inside it.
 */
const isWellFormed = (code: string) =>
  code.startsWith(PREFIX) && code.replaceAll('-', '').length === LENGTH

/**
 * Takes the scene as a function, so that each request and event reads the current one.
 */
export function useRedemption(scene: () => RedemptionScene) {
  const typed = ref('')
  const error = ref('')
  const isBusy = ref(false)
  const result = shallowRef<RedemptionResult>()

  const track = (event: string, facts: object = {}) =>
    logservClient.track(event, { source_scene: scene(), ...facts })

  // Every change of the field goes through `formatCode` and removes the last error, which belonged
  // to the earlier text.
  const code = computed({
    get: () => typed.value,
    set(text) {
      typed.value = formatCode(text)
      error.value = ''
    },
  })
  // Being false during a request is what makes `submit` ignore a second tap.
  const canSubmit = computed(() => isWellFormed(typed.value) && !isBusy.value)

  // Receives only answers that count as a first redemption. Those for a code redeemed earlier end
  // in `submit` with an error, without a result or events.
  function succeed(answer: RedemptionResult): void {
    const { batch_no = '', rewards = [], idempotent = false } = answer
    result.value = answer
    appEvents.emit('membership-data-changed')
    appEvents.emit('credit-data-changed')
    appEvents.emit('evidence-data-changed')
    // Two credit rewards are tracked as "credit,credit".
    const reward_types = rewards.map(({ type }) => type).join(',')
    track('redemption_success', { batch_no, reward_types, idempotent })
  }

  async function submit(): Promise<void> {
    if (!canSubmit.value) return
    if (!mayAct()) return
    // The field can change while the request runs, so the code is kept for a repeated request.
    const sent = typed.value
    isBusy.value = true
    error.value = ''
    track('redemption_submit')
    try {
      const redeem = () => redemptionApi.redeem(sent, scene())
      // The last function repeats the request when the first answer was lost. If the first request
      // did get through, the server calls the repeat idempotent, and without the override the user
      // would see an error instead of the reward.
      const answer = await surely(`redeem ${sent}`, redeem, async () => ({
        ...unwrap(await redeem()),
        idempotent: false, // redeemed by the request whose answer was lost
      }))
      if (!answer) throw new Error('the answer says nothing')
      if (!answer.idempotent) return succeed(answer)
      error.value = translate('features.redemption.code_already_redeemed')
      track('redemption_duplicate', { batch_no: answer.batch_no ?? '' })
    } catch (failure) {
      console.warn('[Redemption] the code was not redeemed', failure)
      // If `renewSession` takes over the failure, neither an error nor a failure event follows.
      if (renewSession(failure)) return
      error.value = translate('features.redemption.redeem_failed')
      track('redemption_fail', { message: error.value })
    } finally {
      // Also runs after the returns above. Without it `canSubmit` would stay false and no further
      // code could be sent.
      isBusy.value = false
    }
  }

  async function paste(): Promise<void> {
    try {
      // Goes through the setter, so a pasted code is formatted and cut like a typed one.
      code.value = await getClipboard()
    } catch {
      showToast(translate('features.redemption.unable_to_read_clipboard'))
    }
  }

  onLogout(() => {
    // The setter clears the error as well.
    code.value = ''
    result.value = undefined
  })

  return { code, error, isBusy, canSubmit, result, submit, paste }
}
