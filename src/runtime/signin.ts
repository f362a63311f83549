/** Sign-in by the phone's maker or its carrier, both simulated together with the local server. */
import { getDeviceProfile } from './device'
import { RuntimeError } from './error'
import { askOutcome, closeSimulation, getPresetOutcome } from './simulation'

/**
 * Which fields are set depends on the provider: `apple` returns `identityToken`, `univerify`
 * returns `openid` and `access_token`.
 */
export interface SignInResult {
  identityToken?: string
  openid?: string
  access_token?: string
}

export interface SignInOptions {
  scope?: 'email'
  texts?: Record<string, string>
  documents?: { title: string; url: string }[]
}

export interface SignInProvider {
  id: 'apple' | 'univerify'
  logIn(options?: SignInOptions): Promise<SignInResult>
  logOut(): Promise<void>
  preLogIn?(): Promise<void>
  closeView?(): void
}

const apple: SignInProvider = {
  id: 'apple',
  async logIn() {
    const outcome = await askOutcome('appleSignIn', 'Apple ID')
    if (outcome === 'done') return { identityToken: 'simulated-apple:me' }
    if (outcome === 'cancelled') {
      throw new RuntimeError('logIn:fail cancel', { code: 1001, cancelled: true })
    }
    // Any outcome but "done" and "cancelled" counts as a failure here, whereas the carrier's
    // `logIn` treats unknown outcomes as cancelled.
    throw new RuntimeError('logIn:fail sign-in failed', { code: 1000 })
  },
  async logOut() {},
}

const carrier: SignInProvider = {
  id: 'univerify',
  // Rejects if "failed" is the preset outcome, so a caller can learn that there is no carrier
  // before it opens the sign-in view.
  async preLogIn() {
    if (getPresetOutcome('carrierSignIn', 'failed')) {
      throw new RuntimeError('preLogIn:fail no carrier')
    }
  },
  async logIn({ texts = {}, documents = [] } = {}) {
    // The carrier's view is loaded only when a sign-in starts, and gets the caller's texts and
    // documents as props.
    const outcome = await askOutcome('carrierSignIn', '', {
      load: () => import('./simulation/CarrierView.vue'),
      props: { texts, documents },
    })
    if (outcome === 'done') {
      return { openid: 'simulated-carrier:me', access_token: 'simulated-carrier:me' }
    }
    if (outcome === 'failed') throw new RuntimeError('logIn:fail no carrier')
    // The user wants to sign in differently, which is not marked as cancelled, so callers can tell
    // the two apart.
    if (outcome === 'other') throw new RuntimeError('logIn:fail another way is wanted')
    throw new RuntimeError('logIn:fail cancel', { cancelled: true })
  },
  async logOut() {},
  closeView: closeSimulation,
}

/** Lists the providers that this phone has. The app offers no others. */
export async function listSignInProviders(): Promise<SignInProvider[]> {
  if (import.meta.env.VITE_SIMULATIONS !== 'on') return []
  const { os, without } = getDeviceProfile()
  // iOS offers both, Android only the carrier, and any other system none. The profile's `without`
  // then removes entries by ID: iOS without "apple" leaves just "univerify".
  const offered = os === 'ios' ? [apple, carrier] : os === 'android' ? [carrier] : []
  return offered.filter(({ id }) => !without.includes(id))
}
