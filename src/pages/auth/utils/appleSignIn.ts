/** The phone's part of signing in with Apple. The server then takes the token. */
import { getNetworkType, onNetworkChange } from '@/runtime/network'
import { listSignInProviders } from '@/runtime/signin'

export class NetworkOfflineError extends Error {
  constructor() {
    super('NETWORK_OFFLINE')
  }
}

/** Resolves with the identity token. Going offline makes the running step fail. */
export async function signInWithApple(): Promise<string> {
  let fail!: (reason: Error) => void
  const offline = new Promise<never>((_, reject) => (fail = reject))
  offline.catch(() => {})
  const stopWatching = onNetworkChange(({ isConnected }) => {
    if (!isConnected) fail(new NetworkOfflineError())
  })
  const online = <T>(step: Promise<T>): Promise<T> => Promise.race([offline, step])

  try {
    const network = await online(getNetworkType().catch(() => 'unknown'))
    if (network === 'none') throw new NetworkOfflineError()
    const apple = (await online(listSignInProviders())).find(({ id }) => id === 'apple')
    if (!apple) throw new Error('APPLE_LOGIN_UNAVAILABLE')
    await online(apple.logOut()) // else the answer may be for an earlier user
    const { identityToken } = await online(apple.logIn({ scope: 'email' }))
    if (!identityToken) throw new Error('APPLE_TOKEN_MISSING')
    return identityToken
  } finally {
    stopWatching()
  }
}
