/** Ends sessions on the server. Those that it couldn't be told of are ended when the app starts again. */
import { storage } from '@/runtime/storage'
import { recordsOf } from '@/utils/serverFields'
import { apiClient } from '../base/apiClient'
import { isUnanswered } from '../base/refusal'

const LEFT = 'unended_sessions'

interface SignOut {
  token: string
  logout_at: string
}

const leftOpen = () => recordsOf(storage.get(LEFT)) as SignOut[]

async function send({ token, logout_at }: SignOut): Promise<void> {
  const { buildDeviceContextPayload } = await import('./signInContext')
  const body = await buildDeviceContextPayload({ logout_at })
  await apiClient.post('/serv/api/v1/auth/logout', body, {
    skipToken: true,
    clearTokenOnUnauthorized: false,
    header: { Authorization: `Bearer ${token}` },
    repeatable: true,
  })
}

async function end(session: SignOut): Promise<void> {
  try {
    await send(session)
  } catch (error) {
    if (isUnanswered(error)) throw error
    console.warn('[Auth] the session had ended before', error)
  }
  const others = leftOpen().filter(({ token }) => token !== session.token)
  if (others.length) storage.keep(LEFT, others)
  else storage.remove(LEFT)
}

/** Rejects if the server gave no answer. */
export async function endSession(token: string): Promise<void> {
  const session = { token, logout_at: new Date().toISOString() }
  storage.keep(LEFT, [...leftOpen(), session])
  await end(session)
}

/** Rejects if the server gave no answer. */
export async function endLeftSessions(): Promise<void> {
  for (const session of leftOpen()) await end(session)
}
