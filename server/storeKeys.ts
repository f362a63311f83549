/** Short-lived keys to the object store, each for one folder. */
import { createHash, createHmac, randomBytes } from 'node:crypto'
import { areaState } from './areaState'
import type { Local } from './local'

/**
 * The lifetime in seconds. `newStoreKey` multiplies it by 1000, as `local.now()` counts
 * milliseconds: 1800 becomes 1,800,000.
 */
export const KEY_SECONDS = 1800

interface StoreKey {
  secretKey: string
  sessionToken: string
  folder: string
  maxBytes: number
  expiresAt: number
}

/**
 * Found by the id that `newStoreKey` hands out, which a request sends back as `q-ak`.
 */
const keys = areaState(() => new Map<string, StoreKey>())

export function newStoreKey(local: Local, folder: string, maxBytes: number) {
  const tmpSecretId = `local${randomBytes(8).toString('hex')}`
  const key: StoreKey = {
    secretKey: randomBytes(16).toString('hex'),
    sessionToken: randomBytes(24).toString('hex'),
    folder,
    maxBytes,
    expiresAt: local.now() + KEY_SECONDS * 1000,
  }
  keys(local).set(tmpSecretId, key)
  // The folder and the size limit are left out. `refusalOfPut` reads them from the stored key, so
  // a client can't widen them.
  return { tmpSecretId, tmpSecretKey: key.secretKey, sessionToken: key.sessionToken }
}

export interface StoreFault {
  http: number
  code: string
  message: string
}

const denied = (message: string): StoreFault => ({ http: 403, code: 'AccessDenied', message })

const hmac = (key: string, text: string) => createHmac('sha1', key).update(text).digest('hex')

/**
 * Follows the provider's published method: a key derived from the time of the signature signs a digest of the request,
 * with the headers and parameters that the signature lists.
 */
function signatureOf(url: URL, headers: Headers, secretKey: string): string {
  // A missing parameter counts as empty text, so the signature comes out different and nothing
  // throws here.
  const field = (name: string) => url.searchParams.get(name) ?? ''
  // Turns the list "a;b" into "a=1&b=2", in the order of the list and with encoded values. An
  // empty list gives an empty line in the request.
  const listed = (names: string, read: (name: string) => string | null) =>
    names
      .split(';')
      .filter(Boolean)
      .map((name) => `${name}=${encodeURIComponent(read(name) ?? '')}`)
      .join('&')
  // The order of these parts is fixed, and the empty last part makes the text end with a line
  // break. The path is signed without "/store", which is only where this server mounts the store.
  const request = [
    'put',
    decodeURIComponent(url.pathname.replace(/^\/store/, '')),
    listed(field('q-url-param-list'), (name) => url.searchParams.get(name)),
    listed(field('q-header-list'), (name) => headers.get(name)),
    '',
  ].join('\n')
  const digest = createHash('sha1').update(request).digest('hex')
  const text = ['sha1', field('q-sign-time'), digest, ''].join('\n')
  return hmac(hmac(secretKey, field('q-key-time')), text)
}

/** The reason to refuse a PUT to this address, if there is one. */
export function refusalOfPut(
  local: Local,
  { url, headers, size }: { url: URL; headers: Headers; size: number },
): StoreFault | undefined {
  const key = keys(local).get(url.searchParams.get('q-ak') ?? '')
  if (!key) return denied('The access key is not known.')
  // "100;200" gives 100 and 200. Without an end, `end` is undefined, the comparison is false and
  // the request counts as expired.
  const [start, end] = (url.searchParams.get('q-sign-time') ?? '').split(';').map(Number)
  const seconds = local.now() / 1000
  const isInTime = seconds >= start! && seconds <= end!
  if (!isInTime || local.now() > key.expiresAt) return denied('Request has expired')
  if (url.searchParams.get('x-cos-security-token') !== key.sessionToken) {
    return denied('The session token does not belong to this key.')
  }
  if (url.searchParams.get('q-signature') !== signatureOf(url, headers, key.secretKey)) {
    return {
      http: 403,
      code: 'SignatureDoesNotMatch',
      message: 'The signature does not match the request.',
    }
  }
  // A plain prefix test, so a folder may also end in the start of a file name, such as "avatar_".
  if (!decodeURIComponent(url.pathname).startsWith(`/store/${key.folder}`)) {
    return denied('The key opens another folder.')
  }
  if (size > key.maxBytes) {
    return { http: 400, code: 'EntityTooLarge', message: 'The object is too large.' }
  }
  return undefined
}
