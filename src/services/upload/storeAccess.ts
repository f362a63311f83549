/** Short-lived access to the object store, for one purpose at a time. */
import { createObjectStore, type ObjectStore } from '@/runtime/objectStore'
import { onUserChanged, readAuthToken } from '@/utils/authToken'
import { buildEnv } from '@/utils/buildEnv'
import { asRecord } from '@/utils/serverFields'
import { apiClient } from '../base/apiClient'
import { serverNow } from '../base/signingSession'
import { unwrap } from '../base/unwrap'
import { scopeKeyOf } from './fileNames'
import { defaultMaxUploadBytes } from './fileSizes'
import type { UploadScope } from './uploadTypes'

interface CosCredentials {
  credentials?: { tmpSecretId: string; tmpSecretKey: string; sessionToken: string }
  bucket?: string
  region?: string
  /** The bucket's address for uploads, and the public one of its objects. */
  upload_origin_url?: string
  upload_cdn_url?: string
  base_dir?: string
  baseDir?: string
  max_upload_size_bytes?: unknown
  /** In seconds. */
  expiredTime?: number
}

export interface StoreAccess {
  store: ObjectStore
  /** "" when the server names none. */
  baseDir: string
  maxUploadSizeBytes: number
  /** The address without a "/" at its end. */
  publicBase: string
  /** Time to renew the access: in ms, by the phone's clock, even if that is wrong. */
  renewAt: number
}

/** Seconds before the end at which the access is renewed, so that it outlasts an upload. */
const RENEWED_BEFORE_END = 300

type Origins = Pick<CosCredentials, 'upload_origin_url' | 'upload_cdn_url'>

const LABEL = '[a-z\\d]+(?:-+[a-z\\d]+)*'
const HTTPS_ORIGIN = new RegExp(`^https://(${LABEL}(?:\\.${LABEL})*)(?::(\\d{1,5}))?/?$`, 'i')

/** Returns undefined unless the text is an https origin without a path. */
export function normalizeHttpsOrigin(text: unknown): string | undefined {
  const [, host, port = '443'] = HTTPS_ORIGIN.exec(typeof text === 'string' ? text : '') ?? []
  if (!host || Number(port) < 1 || Number(port) > 65_535) return undefined
  return `https://${host.toLowerCase()}${Number(port) === 443 ? '' : `:${Number(port)}`}`
}

/** Returns the address for uploads, which also publishes the files. */
export const uploadBaseUrl = (bucket: string, region: string, origins: Origins): string =>
  normalizeHttpsOrigin(origins.upload_cdn_url) ??
  normalizeHttpsOrigin(origins.upload_origin_url) ??
  `https://${bucket}.cos.${region}.${buildEnv.STORE_DOMAIN}`

function normalizeMaxUploadSize(value: unknown): number {
  const size = Number(value)
  return Number.isFinite(size) && size > 0 ? size : defaultMaxUploadBytes
}

async function requestStoreAccess(scope: UploadScope): Promise<StoreAccess> {
  const envelope = await apiClient.get<CosCredentials>('/serv/api/v1/cos/credentials', {
    source: 'dareru5',
    type: scope.type,
    attachment_type: scope.attachmentType,
  })
  // The status only matters without credentials: it then tells the reason.
  const answer: CosCredentials = asRecord(envelope.data)
  const { credentials, bucket, region, base_dir, baseDir } = answer
  if (!credentials) {
    unwrap(envelope)
    throw new Error('COS credentials missing')
  }
  const expiresAt = typeof answer.expiredTime === 'number' ? answer.expiredTime : 0
  const secondsLeft = expiresAt - serverNow() - RENEWED_BEFORE_END
  const publicBase = uploadBaseUrl(bucket || 'music-temp', region || 'ap-beijing', answer)
  return {
    publicBase,
    store: createObjectStore(publicBase, {
      secretId: credentials.tmpSecretId,
      secretKey: credentials.tmpSecretKey,
      securityToken: credentials.sessionToken,
      expiresAt,
    }),
    baseDir: base_dir || baseDir || '',
    maxUploadSizeBytes: normalizeMaxUploadSize(answer.max_upload_size_bytes),
    renewAt: Date.now() + secondsLeft * 1000,
  }
}

/** Purposes whose files need a folder of the user's own, so that they aren't mixed with everybody's. */
const withFolder = new Set<string>(['creation', 'chat_attachment', 'avatar', 'songgen'])

const known = new Map<string, StoreAccess>()
onUserChanged(() => known.clear())

/** Reuses earlier access until shortly before its end. */
export async function getStoreAccess(scope: UploadScope): Promise<StoreAccess> {
  const key = scopeKeyOf(scope)
  const before = known.get(key)
  if (before && Date.now() < before.renewAt) return before

  const token = readAuthToken()
  const access = await requestStoreAccess(scope)
  if (!access.baseDir && withFolder.has(scope.type)) {
    throw new Error(`COS credentials missing base_dir for scope ${key}`)
  }
  // Isn't kept if the user has changed meanwhile, as each user has a folder of their own.
  if (access.baseDir && token === readAuthToken()) known.set(key, access)
  return access
}
