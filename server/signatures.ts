/** Signing sessions, and the check of a request's signature. */
import { createHmac, randomBytes, timingSafeEqual } from 'node:crypto'
import { Hono, type Context, type MiddlewareHandler } from 'hono'
import type { ContentfulStatusCode } from 'hono/utils/http-status'
import { sha256, type Local } from './local'

const SESSION_SECONDS = 12 * 3600
/**
 * The server only reports this value to the client as renew_before. The check itself accepts a
 * session until it expires.
 */
const RENEW_BEFORE_SECONDS = 3600
const ALLOWED_SKEW_SECONDS = 300

/**
 * What the server remembers of a session. The time of expiry is in seconds, and "authorization" is
 * the hash of the Authorization header that was sent when the session was opened. After a login or
 * logout the header differs, so the client needs a new session.
 */
interface SigningSession {
  key: Buffer
  expiresAt: number
  authorization: string
  usedNonces: Set<string>
}

/** Paths that need no signature: those that prepare the signing, and those that web pages or downloads open. */
const unsignedPaths = [
  /^\/v1\/security\/(request-session|time)$/,
  /^\/v1\/songs\/\d+\/(lyrics-|stem-|transcription-|midi-)?download$/,
  /^\/v1\/auth\/restore-from-open-token$/,
]

/**
 * encodeURIComponent leaves the characters !'()* as they are. They are encoded here too, so "("
 * becomes "%28" and both sides get the same text.
 */
function percentEncode(text: string): string {
  return encodeURIComponent(text).replace(
    /[!'()*]/g,
    (character) => `%${character.charCodeAt(0).toString(16).toUpperCase()}`,
  )
}

/**
 * Brings a query into one form, however the client wrote it: decodes it, encodes it again and
 * sorts the pairs. For example, "b=2&a=1+x" becomes "a=1%20x&b=2". The comparison goes by code
 * units and not by locale, so the order is the same on every machine.
 */
export function canonicalQuery(query: string): string {
  return [...new URLSearchParams(query)]
    .map(([key, value]) => `${percentEncode(key)}=${percentEncode(value)}`)
    .toSorted((a, b) => (a < b ? -1 : Number(a > b)))
    .join('&')
}

export interface SignedRequest {
  method: string
  /** The path below the API's root, e.g. "/v1/songs". */
  path: string
  /**
   * Without the leading question mark.
   */
  query: string
  body: string
  session: string
  timestamp: string
  nonce: string
  /**
   * The whole header, or an empty text if the request has none.
   */
  authorization: string
}

/**
 * Signs nine lines in a fixed order, so any change to their order or form must be made in the
 * client as well. The body and the Authorization header enter as hashes, which keeps each of them
 * on one line whatever its length or content.
 */
export function signatureOf(request: SignedRequest, key: Buffer): string {
  const lines = [
    'QOVA-SIGN-1',
    request.method.toUpperCase(),
    request.path,
    canonicalQuery(request.query),
    sha256(request.body),
    request.session,
    request.timestamp,
    request.nonce,
    sha256(request.authorization),
  ]
  return createHmac('sha256', key).update(lines.join('\n')).digest('hex')
}

function sameText(a: string, b: string): boolean {
  return a.length === b.length && timingSafeEqual(Buffer.from(a), Buffer.from(b))
}

/**
 * The check and the routes share the map of sessions: the route fills it, the check reads it. It
 * lives in memory only, so a restarted server knows no earlier session and clients have to open
 * new ones.
 */
export function createSigning(local: Local): { check: MiddlewareHandler; routes: Hono } {
  const sessions = new Map<string, SigningSession>()
  const seconds = () => Math.floor(local.now() / 1000)

  const reject = (context: Context, code: string, data: Record<string, unknown> = {}) =>
    context.json(
      { status: 403, code, msg: code, data: { server_time: seconds(), ...data } },
      403 as ContentfulStatusCode,
    )

  const check: MiddlewareHandler = async (context, next) => {
    const url = new URL(context.req.url)
    // The signature covers the path below the API's root: "/serv/api/v1/songs" is signed as
    // "/v1/songs". Paths that don't start with a version, such as those of media files, pass
    // without a check.
    const path = url.pathname.replace(/^\/serv\/api/, '')
    if (!/^\/v\d+\//.test(path) || unsignedPaths.some((free) => free.test(path))) return next()

    const header = (name: string) => context.req.header(`X-Qova-${name}`) ?? ''
    const id = header('Session')
    if (header('Sign-Version') !== '1' || !id) return reject(context, 'SIGN_REQUIRED')

    const authorization = context.req.header('Authorization') ?? ''
    const session = sessions.get(id)
    // Unknown and expired sessions get the same answer, since the remedy is the same: the client
    // opens a new one. pre_execution says that the request has not been carried out.
    if (!session || session.expiresAt <= seconds()) {
      return reject(context, 'SIGN_SESSION_EXPIRED', { pre_execution: true })
    }
    if (session.authorization !== sha256(authorization)) {
      return reject(context, 'SIGN_SESSION_MISMATCH')
    }
    const timestamp = header('Timestamp')
    // The clock may differ by up to 300 seconds in either direction: a difference of 300 passes,
    // 301 is refused. The digits are tested first because Number() would also accept other
    // notations.
    if (
      !/^\d+$/.test(timestamp) ||
      Math.abs(Number(timestamp) - seconds()) > ALLOWED_SKEW_SECONDS
    ) {
      return reject(context, 'SIGN_TIME_SKEW', { pre_execution: true })
    }
    const nonce = header('Nonce')
    if (!/^[a-f0-9]{32}$/.test(nonce) || session.usedNonces.has(nonce)) {
      return reject(context, 'SIGN_NONCE_INVALID')
    }
    const expected = signatureOf(
      {
        method: context.req.method,
        path,
        query: url.search.slice(1),
        body: await context.req.text(),
        session: id,
        timestamp,
        nonce,
        authorization,
      },
      session.key,
    )
    if (!sameText(expected, header('Signature'))) return reject(context, 'SIGN_INVALID')
    // The nonce is recorded only after the signature has matched. A request refused with
    // SIGN_INVALID therefore doesn't use it up.
    session.usedNonces.add(nonce)
    return next()
  }

  const routes = new Hono()
  routes.post('/security/request-session', (context) => {
    const id = randomBytes(24).toString('hex')
    const key = randomBytes(32)
    const expiresAt = seconds() + SESSION_SECONDS
    // Expired sessions are dropped whenever a new one is opened, so no timer is needed. A Map
    // allows deletion while it is being iterated.
    for (const [old, session] of sessions) if (session.expiresAt <= seconds()) sessions.delete(old)
    sessions.set(id, {
      key,
      expiresAt,
      authorization: sha256(context.req.header('Authorization') ?? ''),
      usedNonces: new Set(),
    })
    // The client gets the key as hex digits but must sign with the 32 bytes they stand for, since
    // signatureOf() uses the bytes.
    return context.json({
      status: 200,
      msg: 'success',
      data: {
        session_id: id,
        session_key: key.toString('hex'),
        sign_version: '1',
        expires_at: expiresAt,
        server_time: seconds(),
        renew_before: RENEW_BEFORE_SECONDS,
      },
    })
  })
  routes.get('/security/time', (context) =>
    context.json({ status: 200, msg: 'success', data: { server_time: local.now() / 1000 } }),
  )
  return { check, routes }
}
