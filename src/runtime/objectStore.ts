/** The object store's client: signed addresses and uploads with progress. */
import { hmacSha256, toBase64 } from './digest'
import { RuntimeError } from './error'
import { createEventBus } from './events'
import { createAbortController, request, type HttpResponse } from './http'

export interface ObjectTarget {
  bucket: string
  region: string
  key: string
}

export interface PutObjectOptions extends ObjectTarget {
  body: Blob | Uint8Array
  storageClass?: 'STANDARD'
  onProgress?(progress: { loaded: number; total: number; percent: number }): void
  onTaskReady?(id: string): void
}

export interface ObjectStore {
  /** For a PUT; signature and session token are in the query. */
  getSignedUrl(target: ObjectTarget): Promise<string>
  putObject(options: PutObjectOptions): Promise<{ statusCode: number }>
  cancelTask(id: string): void
  /** A listener may replace the address of a request that the client sends itself. */
  onBeforeSend(handler: (request: { url: string }) => void): () => void
}

const SERVICE_DOMAIN = 'store.qova.example'

/** Where a bucket is reached when no origin of its own is known. */
export function defaultBucketHost(bucket: string, region: string): string {
  return `https://${bucket}.cos.${region}.${SERVICE_DOMAIN}`
}

let tasks = 0

export function createObjectStore(credentials: {
  secretId: string
  secretKey: string
  securityToken: string
  protocol?: 'https:'
}): ObjectStore {
  const running = new Map<string, AbortController>()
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

  async function putObject(options: PutObjectOptions): Promise<{ statusCode: number }> {
    const { body, onProgress, onTaskReady } = options
    const controller = createAbortController()
    tasks += 1
    const id = `put-${tasks}`
    running.set(id, controller)
    try {
      const outgoing = { url: await getSignedUrl(options) }
      onTaskReady?.(id)
      events.emit('beforeSend', outgoing)
      const response = await request({
        url: outgoing.url,
        method: 'PUT',
        body,
        responseType: 'text',
        signal: controller.signal,
        onUploadProgress: (loaded, total) =>
          onProgress?.({ loaded, total, percent: total > 0 ? loaded / total : 0 }),
      })
      if (response.statusCode >= 300) throw refusal(response)
      return { statusCode: response.statusCode }
    } catch (error) {
      if (controller.signal.aborted) throw new RuntimeError('putObject:fail cancel')
      throw error
    } finally {
      running.delete(id)
    }
  }

  return {
    getSignedUrl,
    putObject,
    cancelTask: (id) => running.get(id)?.abort(),
    onBeforeSend: (handler) => events.on('beforeSend', handler),
  }
}

/** Carries what the store says about itself: an XML document with Code, Message and RequestId. */
function refusal({ statusCode, headers, data }: HttpResponse): RuntimeError {
  const field = (name: string) =>
    new RegExp(`<${name}>([^<]*)</${name}>`).exec(String(data))?.[1] ?? ''
  const error = { Code: field('Code'), Message: field('Message'), RequestId: field('RequestId') }
  const failure = new RuntimeError(`putObject:fail ${error.Message || `HTTP ${statusCode}`}`, {
    code: error.Code || `HTTP_${statusCode}`,
  })
  return Object.assign(failure, { statusCode, headers: Object.fromEntries(headers), error })
}
