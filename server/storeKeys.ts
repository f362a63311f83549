/** Short-lived keys to the object store, each for one folder. */
import { createHmac, randomBytes } from 'node:crypto'
import { areaState } from './areaState'
import type { Local } from './local'

export const KEY_SECONDS = 1800

interface StoreKey {
  secretKey: string
  sessionToken: string
  folder: string
  maxBytes: number
  expiresAt: number
}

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
  return { tmpSecretId, tmpSecretKey: key.secretKey, sessionToken: key.sessionToken }
}

export interface StoreFault {
  http: number
  code: string
  message: string
}

const denied = (message: string): StoreFault => ({ http: 403, code: 'AccessDenied', message })

/** Why a PUT to this address is refused, if it is. The path is signed as it was sent: encoded. */
export function refusalOfPut(local: Local, url: URL, size: number): StoreFault | undefined {
  const path = url.pathname.replace(/^\/store\//, '')
  const [id = '', signature] = (url.searchParams.get('sign') ?? '').split(':')
  const key = keys(local).get(id)
  if (!key) return denied('The access key is not known.')
  if (local.now() > key.expiresAt) return denied('Request has expired')
  if (url.searchParams.get('security-token') !== key.sessionToken) {
    return denied('The session token does not belong to this key.')
  }
  const expected = createHmac('sha256', key.secretKey).update(`put\n/${path}`).digest('base64')
  if (signature !== expected) {
    return {
      http: 403,
      code: 'SignatureDoesNotMatch',
      message: 'The signature does not match the request.',
    }
  }
  if (!decodeURIComponent(path).startsWith(key.folder)) {
    return denied('The key opens another folder.')
  }
  if (size > key.maxBytes) {
    return { http: 400, code: 'EntityTooLarge', message: 'The object is too large.' }
  }
  return undefined
}
