/** Helpers for tests of the local server: signed-in users, control calls, and a port for the app's own clients. */
import { randomBytes } from 'node:crypto'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { getRequestListener } from '@hono/node-server'
import { watch } from 'vue'
import type * as messages from '@/runtime/feedback/messages'
import { createLocalServer, type LocalServer, type LocalServerOptions } from './app'
import type { SentMessage } from './codes'
import type { PersonName } from './seed/people'
import { signatureOf } from './signatures'

/**
 * `http` is the status of the response itself. The other fields come from its JSON body, whose own
 * `status` uses other numbers, such as 20000 for success.
 */
export interface Reply<T = any> {
  http: number
  status: number
  msg: string
  errorKey?: string
  code?: string
  data: T
}

/**
 * `token` replaces the caller's token for this call alone. An empty string sends the call without
 * a user, because `send` falls back only on undefined.
 */
export interface SignedCall {
  token?: string
  /** Changes the signing headers, to test what the server refuses. */
  forge?: (headers: Record<string, string>) => void
}

const ROOT = 'http://localhost/serv/api'

/** Makes a control call (`server/README.md` lists them): a POST if it has a body, else a GET. */
export async function control<T = any>(
  server: LocalServer,
  path: string,
  body?: object,
): Promise<T> {
  // Even an empty object makes a POST, since only a missing body leaves `request` undefined.
  const request = body && { method: 'POST', body: JSON.stringify(body) }
  const answer = await server.fetch(new Request(`http://localhost/control/${path}`, request))
  return answer.json() as Promise<T>
}

/** The latest code that was "sent". */
export const lastCode = async (server: LocalServer): Promise<string> =>
  (await control<SentMessage[]>(server, 'outbox')).at(-1)!.code

/** Signs in as the demo user, or as another user from `seed/people.ts`. */
export async function signIn(server: LocalServer, as?: PersonName): Promise<Caller> {
  const caller = new Caller(server)
  // Only the token is set here. The signing session is opened by the first request that needs it.
  caller.token = (await control(server, 'sign-in', { as })).token
  return caller
}

/** Opens a local server on a port of its own. */
export async function openPort(options: LocalServerOptions = {}) {
  // The options come last, so a test can bring back the log or the pace.
  const local = createLocalServer({ log() {}, pace: 0, ...options })
  const server = createServer(
    getRequestListener((request, environment) => local.fetch(request, environment)),
  )
  // The sockets are attached before the server listens, so no client can connect too early for
  // them.
  local.attachSockets(server)
  // Port 0 lets the system choose a free port, so several servers can run side by side. The number
  // is known only once the server listens.
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  const address = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
  return {
    address,
    // The default body makes each call through here a POST, unlike `control` itself.
    control: (path: string, body: object = {}) => control(local, path, body),
    async close() {
      // `close` waits for open connections, and a client that keeps one alive would hold up the
      // end of the test.
      server.closeAllConnections()
      await new Promise((resolve) => server.close(resolve))
    },
  }
}
export type OpenPort = Awaited<ReturnType<typeof openPort>>

/** Signs its requests like the app. */
export class Caller {
  token = ''
  private readonly server: LocalServer
  /**
   * Kept by the whole Authorization header, with an empty string for calls without a user. A
   * caller whose token changes thus gets a new session and never signs with that of another user.
   */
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
    // The signature covers exactly what is sent, so the body is turned into text once and used for
    // both. For "/v1/songs?page=2" the signed path is "/v1/songs" and the query is "page=2",
    // without the question mark.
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
    // Runs after signing, so a changed header no longer fits the signature. The function changes
    // the object in place, and what it returns is ignored.
    call.forge?.(headers)
    // A GET request may not have a body, not even an empty string, so that becomes undefined.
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

/** Dismisses every question that the app asks. `choice` is the answer to whether to pay again. */
export const closeQuestions = (
  { questions }: typeof messages,
  choice: () => number | undefined = () => undefined,
) =>
  watch(questions, () => {
    // Loops over a copy, since an answer may take its question out of the list.
    for (const question of [...questions]) {
      if (question.kind === 'choice') question.answer(choice())
      else question.answer(undefined as never)
    }
  })
