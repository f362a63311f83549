/** Signs in with a code or a password. */
import { computed, ref, watch } from 'vue'
import { formatPhoneMask } from '@/components/account/phoneMask'
import { translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import { resolveResponseUserId } from '@/services/auth/signInReports'
import { authService } from '@/services/authService'
import { readRefusal, type Refusal } from '@/services/base/refusal'
import { isSuccess } from '@/services/base/unwrap'
import {
  type AccountType,
  isLoginAccount,
  isLongEnough,
  normalizeLoginAccount,
} from '../utils/accountRules'
import type { Entrance } from './useEntrance'
import { useFormError } from './useFormError'
import { useSmsCode } from './useSmsCode'

type LoginMode = 'code' | 'password'

interface Surroundings {
  entrance: Entrance
  track: (event: string, properties: Record<string, unknown>) => void
  /** Returns true if the user has agreed to the terms. Otherwise asks them, and runs the action once they agree. */
  pass: (action: () => void) => boolean
}

const FAILED = '登录失败'

/**
 * Two refusals have their own text. For the others the server's message comes first, and the
 * general text is used only if there is none.
 */
function loginErrorText({ errorKey, message }: Refusal): string {
  if (errorKey === 'EMAIL_NOT_FOUND') return translate('auth.login.email_not_found')
  if (errorKey === 'PASSWORD_NOT_SET') return translate('auth.login.password_not_set')
  return message || translate('auth.login.login_failed_check_account_password')
}

export function useLoginForm({ entrance, track, pass }: Surroundings) {
  const { inviteUid, invited, busy, enter } = entrance
  const mode = ref<LoginMode>('code')
  const accountType = ref<AccountType>('phone')
  const email = ref('')
  const password = ref('')
  const errors = useFormError()
  const { errorAt, clearError, showRefusal } = errors

  // Uses `sms`, which is defined just below. That works because the function runs only on later
  // events, not during setup.
  const maskedPhone = () => formatPhoneMask(sms.cleanPhone, sms.countryCode)
  // The given properties come last, so an event can replace the phone or the method set here.
  const sms = useSmsCode(errors, (event, properties) =>
    track(event, { phone: maskedPhone(), login_method: 'phone_code', ...properties }),
  )

  const account = computed(() =>
    normalizeLoginAccount(accountType.value === 'email' ? email.value : sms.phone),
  )
  // A code is sent only to a phone, so in that mode the account type plays no part.
  const isAccountValid = computed(() =>
    mode.value === 'code' ? sms.isPhoneValid : isLoginAccount(account.value, accountType.value),
  )
  const isValid = computed(() =>
    mode.value === 'code' ? sms.isComplete : isAccountValid.value && isLongEnough(password.value),
  )

  // A password typed for one kind of account must not be sent with another, and an old error would
  // stand at the wrong field.
  watch([mode, accountType], () => {
    clearError()
    password.value = ''
  })

  function request() {
    if (mode.value === 'password') {
      // The phone field also takes an address with "@". That one is sent without a country, as
      // spreading `false` adds nothing.
      const hasRegion = accountType.value === 'phone' && !account.value.includes('@')
      return authService.login({
        account: account.value,
        password: password.value.trim(),
        ...(hasRegion && { country_code: sms.countryCode }),
      })
    }
    // Only this request carries the inviter; `invited` is empty if there is none.
    return authService.loginByCode({
      phone: sms.cleanPhone,
      country_code: sms.countryCode ?? '',
      code: sms.code,
      password: '',
      ...invited,
    })
  }

  async function submit(): Promise<void> {
    // If the terms are still open, `pass` keeps `submit` itself and runs it after the user agrees,
    // so all checks are made again with the values of that moment. `busy` is shared with the other
    // ways to sign in, so only one runs at a time.
    if (!isValid.value || !pass(submit) || busy.value) return
    busy.value = true
    clearError()
    // The mode is read once, as the user may switch it during the request. The error and the
    // reports must name the method that was really sent.
    const method = mode.value
    const attempt = { login_method: method, has_invite: !!inviteUid }
    const details =
      method === 'password' ? { account_type: accountType.value } : { phone: maskedPhone() }
    track('login_submit_click', { ...attempt, ...details })

    // Ends a failed attempt and frees the form. For a code, the text from `explainRefusal` goes
    // before the general one. `method` doubles as the field that shows an error without a field of
    // its own, since both modes are named like their fields.
    function refuse(event: string, from: unknown) {
      const refusal = readRefusal(from)
      const usedUp = method === 'code' && sms.explainRefusal(from)
      showRefusal(refusal, method, usedUp || loginErrorText(refusal))
      track(event, { login_method: method, error: refusal.message || FAILED, ...details })
      busy.value = false
    }
    try {
      const answer = await request()
      // A refusal by the server is reported as `login_failed`. A request that throws, or a success
      // without a token, ends below as `login_error`.
      if (!isSuccess(answer)) return refuse('login_failed', answer)
      if (!answer.data?.token) throw new Error('the answer holds no token')
      track('login_success', { ...attempt, user_id: resolveResponseUserId(answer) })
    } catch (failure) {
      return refuse('login_error', failure)
    }
    showToast(translate('auth.login_success'), { icon: 'success' })
    // `busy` stays true here, so nothing can be submitted again during the 1.5 seconds before the
    // page closes.
    await enter(1_500)
  }

  return {
    mode,
    accountType,
    email,
    password,
    errorAt,
    clearError,
    sms,
    isAccountValid,
    isValid,
    submit,
  }
}
