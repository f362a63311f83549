/** The object store's client: signed addresses and uploads with progress. */
import { hmacSha256, toBase64 } from './digest'
import { RuntimeError } from './error'
import { createEventBus } from './events'
import { type HttpResponse, request } from './http'
import { storeDomain } from './storeDomain'

export interface ObjectTarget {
  bucket: string
  region: string
  key: string
}

export interface PutObjectOptions extends ObjectTarget {
  body: Blob
  /** The body's own unless set. */
  contentType?: string
  signal?: AbortSignal
  /** 0 to 1. */
  onProgress?(fraction: number): void
}

export interface ObjectStore {
  /** For a PUT; signature and session token are in the query. */
  getSignedUrl(target: ObjectTarget): Promise<string>
  /** A refusal carries the store's own words: `code`, `statusCode` and `requestId`. */
  putObject(options: PutObjectOptions): Promise<void>
  /** A listener may replace the address of a request that the client sends itself. */
  onBeforeSend(handler: (request: { url: string }) => void): () => void
}

/** Where a bucket is reached when no origin of its own is known. */
export function defaultBucketHost(bucket: string, region: string): string {
  return `https://${bucket}.cos.${region}.${storeDomain}`
}

export function createObjectStore(credentials: {
  secretId: string
  secretKey: string
  securityToken: string
}): ObjectStore {
  const events = createEventBus<{ beforeSend: { url: string } }>()

  async function getSignedUrl({ bucket, region, key }: ObjectTarget): Promise<string> {
    const path = key.split('/').map(encodeURIComponent).join('/')
    const signature = toBase64(hmacSha256(credentials.secretKey, `put\n/${path}`))
    const query = new URLSearchParams({
      sign: `${credentials.secretId}:${signature}`,
      'security-token': credentials.securityToken,
    })
    return `${defaultBucketHost(bucket, region)}/${path}?${query}`
  }

  return {
    getSignedUrl,
    async putObject({ body, contentType = body.type, signal, onProgress, ...target }) {
      const outgoing = { url: await getSignedUrl(target) }
      events.emit('beforeSend', outgoing)
      const response = await request({
        url: outgoing.url,
        method: 'PUT',
        headers: { 'Content-Type': contentType || 'application/octet-stream' },
        body,
        responseType: 'text',
        signal,
        // Followed even when nobody listens: the time limit then counts from the last byte.
        onUploadProgress: (loaded, total) => onProgress?.(total > 0 ? loaded / total : 0),
      })
      if (response.statusCode < 200 || response.statusCode > 299) throw refusal(response)
    },
    onBeforeSend: (handler) => events.on('beforeSend', handler),
  }
}

export interface StoreRefusal extends RuntimeError {
  statusCode: number
  requestId: string
}

/** The store answers with an XML document that has Code, Message and RequestId. */
function refusal({ statusCode, headers, data }: HttpResponse): StoreRefusal {
  const text = String(data).slice(0, 8192)
  const field = (name: string) =>
    new RegExp(`<${name}>([^<]{0,1024})</${name}>`, 'i').exec(text)?.[1] ?? ''
  const failure = new RuntimeError(field('Message') || `HTTP ${statusCode}`, {
    code: field('Code') || `HTTP_${statusCode}`,
  })
  const requestId = field('RequestId') || (headers.get('x-cos-request-id') ?? '')
  return Object.assign(failure, { statusCode, requestId })
}
