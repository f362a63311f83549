/** Signs in without typing: with Apple, or with the phone number known to the carrier. */
import { onBeforeUnmount } from 'vue'
import { type PlainMessageKey, translate } from '@/locales/translate'
import { wasCancelled } from '@/runtime/error'
import { showToast } from '@/runtime/feedback'
import { usePage } from '@/runtime/lifecycle'
import { listSignInProviders, type SignInProvider, type SignInResult } from '@/runtime/signin'
import { resolveResponseUserId } from '@/services/auth/signInReports'
import { authService } from '@/services/authService'
import { failureText, readRefusal } from '@/services/base/refusal'
import { isSuccess, unwrap } from '@/services/base/unwrap'
import { buildEnv } from '@/utils/buildEnv'
import { agreePrivacy, isPrivacyAgreed } from '@/utils/privacy'
import { asRecord } from '@/utils/serverFields'
import { NetworkOfflineError, signInWithApple } from '../utils/appleSignIn'
import type { Entrance } from './useEntrance'

const APPLE_CANCELLED = 1001

interface Surroundings {
  entrance: Entrance
  track: (event: string, properties: Record<string, unknown>) => void
  /** Returns true if the user has agreed to the terms. Otherwise asks them, and runs the action once they agree. */
  pass: (action: () => void) => boolean
  /** Shows the other ways to sign in. */
  showPhoneForm: () => void
  /** Closes the login page. */
  leave: () => void
}

/**
 * Chooses the toast for a failed Apple sign-in. Being offline is recognized by its class, a
 * cancellation gives an empty text, and the rest is left to failureText.
 */
function appleErrorText(failure: unknown): string {
  if (failure instanceof NetworkOfflineError) {
    return translate('song.actions.network_abnormality_try_again_later')
  }
  // The number may come as code or as errCode, which counts only if code is null or undefined.
  // Number() lets the string "1001" match too.
  const { code, errCode } = asRecord(failure)
  if (Number(code ?? errCode) === APPLE_CANCELLED) return ''
  return failureText(failure, 'auth.login.one_click_login_failed')
}

/**
 * A function rather than a constant, so the texts are translated each time the carrier's page
 * opens and not once when the module loads.
 */
const carrierTexts = () => ({
  slogan: translate('auth.login.carrier_authentication_notice'),
  logIn: translate('auth.login.one_click_login_own_number'),
  otherWays: translate('auth.login.other_login_methods'),
  agreePrefix: translate('auth.login.i_read_agree'),
  agreeSuffix: translate('auth.login.log_using_own_phone_number'),
})

const carrierDocuments = () => [
  { title: translate('settings.terms'), url: `${buildEnv.H5_BASE_URL}/pages/legal/agreement` },
  { title: translate('settings.policy'), url: `${buildEnv.H5_BASE_URL}/pages/legal/privacy` },
]

/**
 * Both ways in share the entrance's busy flag: continueWithApple doesn't start while it is set,
 * and offerCarrier gives up if it was set during the preparation. A refusal or a failed request
 * clears it; on success it is still set when enter is called.
 */
export function useProviderSignIn({ entrance, track, pass, showPhoneForm, leave }: Surroundings) {
  const { invited, busy, enter } = entrance
  const page = usePage()

  async function continueWithApple(): Promise<void> {
    // pass gets this same function, so once the user agrees, the sign-in starts again from the top
    // and checks busy anew.
    if (busy.value || !pass(continueWithApple)) return
    busy.value = true
    try {
      const identityToken = await signInWithApple()
      const answer = await authService.appleLogin({ identity_token: identityToken, ...invited })
      // An answer without a token counts as a failure. This has to come before agreePrivacy, so
      // that a failed sign-in doesn't record an agreement.
      if (!unwrap(answer)?.token) throw new Error('the answer holds no token')
      agreePrivacy()
      // The await keeps a rejection of enter inside this try, so it is shown and busy is cleared.
      // On success, the return skips the reset below.
      return await enter(0)
    } catch (failure) {
      showToast(appleErrorText(failure))
    }
    busy.value = false
  }

  async function enterByCarrier(carrier: SignInProvider, proof: SignInResult): Promise<void> {
    const { openid = '', access_token = '' } = proof
    agreePrivacy()
    busy.value = true
    carrier.closeView?.()

    // Ends a carrier sign-in that didn't work and hands over to the phone form. 'failed' means
    // that the server answered with a refusal, 'error' that something threw, a missing token
    // included; 'failed' is reported as login_univerify_failed.
    function refuse(result: 'failed' | 'error', from: unknown, otherwise: PlainMessageKey) {
      const { message } = readRefusal(from)
      showToast(message || translate(otherwise))
      showPhoneForm()
      const action = `univerify_${result}`
      track(`login_${action}`, { action, error: message || 'SERVER ERROR' })
      busy.value = false
    }
    try {
      const answer = await authService.univerifyLogin({ openid, access_token, ...invited })
      if (!isSuccess(answer)) return refuse('failed', answer, 'auth.login.one_click_login_failed')
      if (!answer.data?.token) throw new Error('the answer holds no token')
      const user_id = resolveResponseUserId(answer)
      track('login_univerify_success', { action: 'univerify_success', user_id })
    } catch (failure) {
      return refuse('error', failure, 'auth.login.one_click_login_exception')
    }
    showToast(translate('auth.login_success'), { icon: 'success' })
    // Outside the try above, so a rejection of enter isn't tracked as a failed login but reaches
    // the catch in offerCarrier.
    await enter(1_500)
  }

  let closeView = () => {}
  // Registered during setup, as Vue needs the current component for it. The arrow function reads
  // closeView only on unmount and so finds the one that offerCarrier has set by then.
  onBeforeUnmount(() => closeView())

  /**
   * Opens the carrier's own sign-in page if there is one, else the phone form stays. Users who haven't agreed
   * to the privacy policy always get the form, as the carrier's kit would read their phone number.
   */
  async function offerCarrier(): Promise<void> {
    if (!isPrivacyAgreed()) return
    let carrier: SignInProvider | undefined
    try {
      carrier = (await listSignInProviders()).find(({ id }) => id === 'univerify')
      if (!carrier) return
      await carrier.preLogIn?.()
    } catch (error) {
      return console.info('[Auth] the carrier offers no sign-in', error)
    }
    if (busy.value || !page.isVisible.value) return // the user has gone on meanwhile
    closeView = () => carrier?.closeView?.()
    try {
      const proof = await carrier.logIn({ texts: carrierTexts(), documents: carrierDocuments() })
      await enterByCarrier(carrier, proof)
    } catch (error) {
      carrier.closeView?.()
      // Cancelling closes the login page only while it is visible. After other failures, the user
      // goes on with the phone form.
      if (wasCancelled(error) && page.isVisible.value) leave()
      else showPhoneForm()
    }
  }

  return { continueWithApple, offerCarrier }
}
