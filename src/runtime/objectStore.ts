/** Uploads files to the object store. The provider's own client creates the signatures. */
import { RuntimeError } from './error'
import { type HttpResponse, request } from './http'

export interface PutObjectOptions {
  key: string
  body: Blob
  /** Default: the body's own type. */
  contentType?: string
  signal?: AbortSignal
  /** 0 to 1. */
  onProgress?(fraction: number): void
}

export interface ObjectStore {
  /** If the store refuses the file, the error has the store's `code`, `statusCode` and `requestId`. */
  putObject(options: PutObjectOptions): Promise<void>
}

/** No credentials are valid for longer, in seconds. */
const LONGEST_VALIDITY = 36 * 3600

export interface StoreCredentials {
  secretId: string
  secretKey: string
  securityToken: string
  /** In seconds of the server's time. */
  expiresAt?: number
}

/** @param origin the address of the bucket */
export function createObjectStore(origin: string, credentials: StoreCredentials): ObjectStore {
  const { expiresAt } = credentials
  /** Without it, the client takes the time from the phone, whose clock may be wrong. */
  const validity = expiresAt ? `${expiresAt - LONGEST_VALIDITY};${expiresAt}` : undefined

  /** Returns an address for a PUT, with signature and session token in the query. */
  async function signedUrl(key: string): Promise<string> {
    const { default: client } = await import('cos-js-sdk-v5') // large, and only uploads need it
    const signature = client.getAuthorization({
      SecretId: credentials.secretId,
      SecretKey: credentials.secretKey,
      Method: 'PUT',
      Key: key,
      KeyTime: validity,
    })
    const path = key.split('/').map(encodeURIComponent).join('/')
    const token = encodeURIComponent(credentials.securityToken)
    return `${origin}/${path}?${signature}&x-cos-security-token=${token}`
  }

  return {
    async putObject({ key, body, contentType = body.type, signal, onProgress }) {
      const response = await request({
        url: await signedUrl(key),
        method: 'PUT',
        headers: { 'Content-Type': contentType || 'application/octet-stream' },
        body,
        responseType: 'text',
        signal,
        // Always set, because the time limit then starts again with each part that was sent.
        onUploadProgress: (loaded, total) => onProgress?.(total > 0 ? loaded / total : 0),
      })
      if (response.statusCode < 200 || response.statusCode > 299) throw refusal(response)
    },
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
