/** A caller that signs its requests as the app does, for the tests of the local server. */
import { randomBytes } from 'node:crypto'
import type { LocalServer } from './app'
import { signatureOf } from './signatures'

export interface Reply<T = any> {
  http: number
  status: number
  msg: string
  errorKey?: string
  code?: string
  data: T
}

export interface SignedCall {
  token?: string
  /** Changes the signing headers, to see what the server refuses. */
  forge?: (headers: Record<string, string>) => void
}

const ROOT = 'http://localhost/serv/api'

export class Caller {
  token = ''
  private readonly server: LocalServer
  private readonly sessions = new Map<string, { session_id: string; session_key: string }>()

  constructor(server: LocalServer) {
    this.server = server
  }

  get<T = any>(path: string, call?: SignedCall): Promise<Reply<T>> {
    return this.send('GET', path, undefined, call)
  }

  post<T = any>(path: string, body: object = {}, call?: SignedCall): Promise<Reply<T>> {
    return this.send('POST', path, body, call)
  }

  async send<T = any>(
    method: string,
    path: string,
    data?: object,
    call: SignedCall = {},
  ): Promise<Reply<T>> {
    const url = new URL(ROOT + path)
    const token = call.token ?? this.token
    const authorization = token && `Bearer ${token}`
    const { session_id, session_key } = await this.session(authorization)
    const request = {
      method,
      path: url.pathname.replace('/serv/api', ''),
      query: url.search.slice(1),
      body: data ? JSON.stringify(data) : '',
      session: session_id,
      timestamp: String(Math.floor(Date.now() / 1000)),
      nonce: randomBytes(16).toString('hex'),
      authorization,
    }
    const headers: Record<string, string> = {
      'Content-Type': 'application/json',
      ...(authorization && { Authorization: authorization }),
      'X-Qova-Sign-Version': '1',
      'X-Qova-Session': session_id,
      'X-Qova-Timestamp': request.timestamp,
      'X-Qova-Nonce': request.nonce,
      'X-Qova-Signature': signatureOf(request, Buffer.from(session_key, 'hex')),
    }
    call.forge?.(headers)
    const response = await this.server.fetch(
      new Request(url, { method, headers, body: request.body || undefined }),
    )
    return { http: response.status, ...((await response.json()) as Omit<Reply<T>, 'http'>) }
  }

  private async session(authorization: string) {
    const known = this.sessions.get(authorization)
    if (known) return known
    const response = await this.server.fetch(
      new Request(`${ROOT}/v1/security/request-session`, {
        method: 'POST',
        headers: authorization ? { Authorization: authorization } : {},
        body: '{}',
      }),
    )
    const { data } = (await response.json()) as Reply
    this.sessions.set(authorization, data)
    return data
  }
}
