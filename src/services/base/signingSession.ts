/** The short-lived keys that requests are signed with: one session per server, sign-in and app version. */
import { request } from '@/runtime/http'
import { onAppShow } from '@/runtime/lifecycle'
import { onNetworkChange } from '@/runtime/network'
import { singleFlight } from '@/utils/singleFlight'
import { asRecord } from '@/utils/serverFields'
import { parseJsonLenient } from './apiError'
import { ServerClock } from './serverClock'
import { SigningError } from './signingError'

const SECURITY_TIMEOUT = 10_000
const RENEWAL_PAUSE = 30
const MOST_SESSIONS = 8

export interface SigningSession {
  session_id: string
  /** Held in memory only. */
  session_key: string
  sign_version: '1'
  /** Server time in seconds, like `server_time`. */
  expires_at: number
  server_time: number
  renew_before: number
}

export interface ClientIdentity {
  client_type: string
  versionCode: number
}

function checkSession(value: unknown): SigningSession {
  const session = asRecord(value) as unknown as SigningSession
  const isValid =
    /^[a-f0-9]{48}$/.test(session.session_id) &&
    /^[a-f0-9]{64}$/.test(session.session_key) &&
    session.sign_version === '1' &&
    Number.isFinite(session.expires_at) &&
    session.expires_at > session.server_time &&
    session.renew_before === 3600
  if (!isValid) throw new SigningError('SIGN_SESSION_INVALID')
  return session
}

export class SigningSessionManager {
  readonly clock = new ServerClock()
  private session?: SigningSession
  /** Server time before which a failed renewal is not tried again. */
  private retryRenewAt = 0

  constructor(
    private readonly issue: () => Promise<unknown>,
    private readonly fetchTime: () => Promise<unknown>,
  ) {}

  readonly syncTime = singleFlight(async () => {
    const started = this.clock.start()
    this.clock.sync(asRecord(await this.fetchTime()).server_time, started)
  })

  /** Returns a valid session. In its last hour it is renewed first. */
  async get(): Promise<SigningSession> {
    if (this.session && this.clock.now() === undefined) await this.syncTime()
    const { session } = this
    const now = this.clock.now()
    if (session && now !== undefined && session.expires_at > now) {
      const isFresh = session.expires_at - now >= session.renew_before
      if (isFresh || now < this.retryRenewAt) return session
    }
    return this.renew()
  }

  private readonly renew = singleFlight(async () => {
    try {
      const started = this.clock.start()
      const session = checkSession(await this.issue())
      this.clock.sync(session.server_time, started)
      this.session = session
      this.retryRenewAt = 0
      return session
    } catch (error) {
      const now = this.clock.now()
      if (!this.session || now === undefined || this.session.expires_at <= now) throw error
      this.retryRenewAt = now + RENEWAL_PAUSE
      return this.session
    }
  })

  /**
   * Drops the refused session. When several requests are refused together, only the first does so, and the
   * others find the renewed one.
   */
  invalidateSession(refused: SigningSession): void {
    if (refused !== this.session) return
    this.session = undefined
    this.retryRenewAt = 0
  }
}

export async function requestSigningEndpoint(
  url: string,
  method: 'GET' | 'POST',
  body?: string,
  authorization?: string,
): Promise<unknown> {
  const answer = await request<unknown>({
    url,
    method,
    body,
    timeoutMs: SECURITY_TIMEOUT,
    headers: {
      'Content-Type': 'application/json',
      ...(authorization && { Authorization: authorization }),
    },
  }).catch(() => {
    throw new SigningError('SIGN_SESSION_UNAVAILABLE')
  })
  const data = parseJsonLenient(answer.data)
  if (typeof data === 'string') throw new SigningError('SIGN_SESSION_INVALID', answer)
  const envelope = asRecord(data)
  if (answer.statusCode === 200 && envelope.status === 200) return envelope.data
  throw new SigningError(String(envelope.code || 'SIGN_SESSION_UNAVAILABLE'), answer)
}

const managers = new Map<string, SigningSessionManager>()

export function getSigningManager(
  origin: string,
  securityBase: string,
  authorization: string,
  { client_type, versionCode }: ClientIdentity,
): SigningSessionManager {
  const identity = JSON.stringify({ client_type, versionCode })
  const scope = [origin, authorization, identity].join()
  const known = managers.get(scope)
  if (known) return known

  const issueUrl = `${securityBase}/v1/security/request-session`
  const manager = new SigningSessionManager(
    () => requestSigningEndpoint(issueUrl, 'POST', identity, authorization),
    () => requestSigningEndpoint(`${securityBase}/v1/security/time`, 'GET'),
  )
  managers.set(scope, manager)
  if (managers.size > MOST_SESSIONS) managers.delete(managers.keys().next().value!)
  return manager
}

/** Returns the server's time in seconds, or the phone's if no signed request has told the server's. */
export function serverNow(): number {
  for (const { clock } of managers.values()) {
    const now = clock.now()
    if (now !== undefined) return now
  }
  return Date.now() / 1000
}

export function invalidateSigningClocks(): void {
  for (const manager of managers.values()) manager.clock.invalidate()
}

// The clock can't be trusted after the phone has slept or was offline.
onAppShow(invalidateSigningClocks)
onNetworkChange(({ isConnected }) => {
  if (isConnected) invalidateSigningClocks()
})
