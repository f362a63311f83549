/** Logging in by code or by password. */
import { computed, reactive, ref, type Ref, watch } from 'vue'
import { formatPhoneMask } from '@/components/account/phoneMask'
import { translate } from '@/locales/translate'
import type { SignInAnswer } from '@/services/auth/signInReports'
import { authService } from '@/services/authService'
import { readRefusal, type Refusal } from '@/services/base/refusal'
import { type ApiResponse, isSuccess } from '@/services/base/unwrap'
import {
  type AccountType,
  isLoginAccount,
  isLongEnough,
  normalizeLoginAccount,
} from '../utils/accountRules'
import { type FormError, formError } from '../utils/formError'
import { useSmsCode } from './useSmsCode'

export type LoginMode = 'code' | 'password'

interface Surroundings {
  /** One for every way to sign in. */
  busy: Ref<boolean>
  inviteUid: string | null
  track: (event: string, properties: Record<string, unknown>) => void
  /** Asks for the agreement where it is missing. */
  pass: (action: () => void) => boolean
  succeed: (answer: ApiResponse<SignInAnswer>, method: LoginMode) => Promise<void>
}

const FAILED = '登录失败'

function loginErrorText({ errorKey, message }: Refusal): string {
  if (errorKey === 'EMAIL_NOT_FOUND') return translate('auth.login.email_not_found')
  if (errorKey === 'PASSWORD_NOT_SET') return translate('auth.login.password_not_set')
  return message || translate('auth.login.login_failed_check_account_password')
}

export function useLoginForm({ busy, inviteUid, track, pass, succeed }: Surroundings) {
  const mode = ref<LoginMode>('code')
  const accountType = ref<AccountType>('phone')
  const email = ref('')
  const password = ref('')
  const error = ref<FormError>()

  const maskedPhone = () => formatPhoneMask(sms.cleanPhone, sms.countryCode)
  const sms = reactive(
    useSmsCode(error, (event, properties) =>
      track(event, { phone: maskedPhone(), login_method: 'phone_code', ...properties }),
    ),
  )

  const account = computed(() =>
    normalizeLoginAccount(accountType.value === 'email' ? email.value : sms.phone),
  )
  const isValid = computed(() =>
    mode.value === 'code'
      ? sms.isComplete
      : isLoginAccount(account.value, accountType.value) && isLongEnough(password.value),
  )

  watch([mode, accountType], () => {
    error.value = undefined
    password.value = ''
  })

  function request() {
    if (mode.value === 'password') {
      const hasRegion = accountType.value === 'phone' && !account.value.includes('@')
      return authService.login({
        account: account.value,
        password: password.value.trim(),
        ...(hasRegion && { country_code: sms.countryCode }),
      })
    }
    return authService.loginByCode({
      phone: sms.cleanPhone,
      country_code: sms.countryCode ?? '',
      code: sms.code,
      password: '',
      ...(inviteUid && { invite_uid: inviteUid }),
    })
  }

  async function submit(): Promise<void> {
    if (!isValid.value || !pass(submit) || busy.value) return
    busy.value = true
    error.value = undefined
    const method = mode.value
    const details =
      method === 'password' ? { account_type: accountType.value } : { phone: maskedPhone() }
    track('login_submit_click', { login_method: method, has_invite: !!inviteUid, ...details })

    function refuse(event: string, from: unknown) {
      const refusal = readRefusal(from)
      error.value = formError(refusal.errorKey, loginErrorText(refusal), method)
      track(event, { login_method: method, error: refusal.message || FAILED, ...details })
      busy.value = false
    }
    try {
      const answer = await request()
      if (isSuccess(answer)) await succeed(answer, method)
      else refuse('login_failed', answer)
    } catch (failure) {
      refuse('login_error', failure)
    }
  }

  return { mode, accountType, email, password, error, sms, isValid, submit }
}
