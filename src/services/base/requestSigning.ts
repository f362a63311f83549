/**
 * Signs requests to versioned paths of the API, so that the server can detect changes and repetitions. The
 * key belongs to a session issued by the server (signingSession.ts).
 */
import { hmacSha256, sha256Hex } from '@/runtime/digest'
import { buildEnv } from '@/utils/buildEnv'
import { hexBytes, hexString } from '@/utils/hex'
import { jsonBody } from './jsonBody'
import { canonicalQuery, parseSignTarget, withSortedQuery } from './signedUrl'
import { SigningError } from './signingError'
import {
  type ClientIdentity,
  getSigningManager,
  type SigningSession,
  type SigningSessionManager,
} from './signingSession'

const FIRST_SIGNING_VERSION = 10500
const SIGNABLE = /^https?:\/\/[^/?#]+\/(?:serv\/api\/|v[0-9]+\/|index\.php\?)/
const UNSIGNED_PATHS = new Set(['v1/security/request-session', 'v1/security/time'])

export function shouldSignRequest(url: string, baseUrl: string, versionCode: unknown): boolean {
  const setting = buildEnv.REQUEST_SIGNING_ENABLED
  if (setting === 'false') return false
  const isRecent = Number.isSafeInteger(versionCode) && Number(versionCode) >= FIRST_SIGNING_VERSION
  if (setting !== 'true' && !isRecent) return false
  if (!SIGNABLE.test(url)) return false
  const { origin, path } = parseSignTarget(url)
  if (origin !== parseSignTarget(baseUrl).origin) return false
  return /^v[0-9]+\//.test(path) && !UNSIGNED_PATHS.has(path)
}

export interface SignatureParts {
  method: string
  path: string
  /** In the canonical form that `canonicalQuery` returns. */
  query: string
  body: string
  sessionId: string
  timestamp: string
  nonce: string
  authorization: string
  sessionKey: string
}

/** Returns the signature of the canonical string, not the string itself: 64 hexadecimal digits. */
export function buildCanonicalString(parts: SignatureParts): string {
  if (!/^[a-f0-9]{64}$/.test(parts.sessionKey)) throw new SigningError('SIGN_SESSION_INVALID')
  const lines = [
    'QOVA-SIGN-1',
    parts.method.toUpperCase(),
    `/${parts.path}`,
    parts.query,
    sha256Hex(parts.body),
    parts.sessionId,
    parts.timestamp,
    parts.nonce,
    sha256Hex(parts.authorization),
  ]
  return hexString(hmacSha256(hexBytes(parts.sessionKey), lines.join('\n')))
}

export interface SignedRequest {
  url: string
  /** The exact text to send; none for a GET. */
  body?: string
  headers: Record<string, string>
  manager: SigningSessionManager
  session: SigningSession
  /** Reading of the manager's clock just before sending. */
  started: number
}

/** Headers that signing sets itself, in place of the caller's. */
const OWN_HEADER = /^(x-qova-(sign.*|session|timestamp|nonce)|content-type|authorization)$/i

export async function signRequest(
  url: string,
  method: string,
  data: Record<string, unknown> | undefined,
  headers: Record<string, string>,
  identity: ClientIdentity,
): Promise<SignedRequest> {
  const isRead = method === 'GET'
  const signedUrl = isRead ? withSortedQuery(url, data) : url
  const { origin, path, query } = parseSignTarget(signedUrl)
  // `withSortedQuery` has made the query canonical, unless it contains a `_path`.
  const isCanonical = isRead && !query.includes('_path')
  const authorization = headers.Authorization ?? headers.authorization ?? ''
  const manager = getSigningManager(origin, securityBase(url, origin), authorization, identity)

  const session = await manager.get()
  const body = isRead ? '' : jsonBody(data)
  if (manager.clock.now() === undefined) await manager.syncTime()
  const now = manager.clock.now()
  if (now === undefined || now >= session.expires_at)
    throw new SigningError('SIGN_TIME_SYNC_FAILED')

  const timestamp = String(Math.floor(now))
  const nonce = crypto.randomUUID().replaceAll('-', '')
  const signature = buildCanonicalString({
    method,
    path,
    query: isCanonical ? query : canonicalQuery(query, path),
    body,
    sessionId: session.session_id,
    timestamp,
    nonce,
    authorization,
    sessionKey: session.session_key,
  })
  return {
    url: signedUrl,
    ...(!isRead && { body }),
    headers: {
      ...Object.fromEntries(Object.entries(headers).filter(([name]) => !OWN_HEADER.test(name))),
      ...(authorization && { Authorization: authorization }),
      'Content-Type': 'application/json',
      'X-Qova-Sign-Version': '1',
      'X-Qova-Session': session.session_id,
      'X-Qova-Timestamp': timestamp,
      'X-Qova-Nonce': nonce,
      'X-Qova-Signature': signature,
    },
    manager,
    session,
    started: manager.clock.start(),
  }
}

function securityBase(url: string, origin: string): string {
  return /\/serv\/api\/|\/index\.php/.test(url) ? `${origin}/serv/api` : origin
}
