/** Bare HTTP: no retry, merging, token or cookie. Any answer of a server resolves, whatever its status. */
import { getDefaultTimeout } from '@/runtime/definition'
import { utf8Bytes } from '@/runtime/digest'
import { resolveAddress } from './address'
import { readBody, startCall } from './call'

export { loadedOrigin, publicAddress, resolveAddress, setOriginMap } from './address'

export interface HttpRequest {
  url: string
  method?: 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE'
  headers?: Record<string, string>
  /** Joined behind the URL's own parameters; absent values are dropped, null is sent as "null". */
  query?: Record<string, unknown>
  /** A record or list goes as JSON; text, bytes and Blobs go byte for byte. */
  body?: unknown
  /**
   * The app's own limit unless set, 0 = none. A streamed answer, or a body whose progress is followed, may
   * take longer, as long as bytes keep moving.
   */
  timeoutMs?: number
  /** "auto": JSON when it parses, else the text. "bytes": a Uint8Array. */
  responseType?: 'auto' | 'text' | 'bytes'
  signal?: AbortSignal
  onChunk?(bytes: Uint8Array): void
  onUploadProgress?(loaded: number, total: number): void
}

export interface HttpResponse<T = unknown> {
  statusCode: number
  headers: Headers
  data: T
}

export function createAbortController(): AbortController {
  return new AbortController()
}

/** The outgoing form of a request, the same for both transports. */
export interface Outgoing {
  url: string
  method: string
  headers: Headers
  body?: Blob | Uint8Array<ArrayBuffer> | FormData
}

export async function request<T = unknown>(options: HttpRequest): Promise<HttpResponse<T>> {
  const {
    timeoutMs = getDefaultTimeout(),
    responseType = 'auto',
    onChunk,
    onUploadProgress,
  } = options
  const call = startCall('request', options.signal)
  try {
    call.limit(timeoutMs)
    const outgoing = prepare(options)
    const canTellProgress = typeof XMLHttpRequest !== 'undefined'
    const response =
      onUploadProgress && canTellProgress
        ? await (
            await import('./upload')
          ).send(outgoing, call.signal, (loaded, total) => {
            call.limit(timeoutMs)
            onUploadProgress(loaded, total)
          })
        : await fetch(outgoing.url, { ...outgoing, credentials: 'omit', signal: call.signal })

    const parts: Uint8Array<ArrayBuffer>[] = []
    await readBody(response, call.signal, (bytes) => {
      parts.push(bytes)
      if (!onChunk) return
      call.limit(timeoutMs)
      deliver(onChunk, bytes)
    })
    const { status: statusCode, headers } = response
    return { statusCode, headers, data: decode(join(parts), responseType) as T }
  } catch (cause) {
    throw call.failure(cause)
  } finally {
    call.end()
  }
}

/** Catches errors of the listener. Otherwise the request would seem to have failed, and might be sent again. */
function deliver(onChunk: (bytes: Uint8Array) => void, bytes: Uint8Array): void {
  try {
    onChunk(bytes)
  } catch (error) {
    console.error('[http] a chunk listener failed', error)
  }
}

function prepare({ url, method = 'GET', headers, query, body }: HttpRequest): Outgoing {
  const outgoing: Outgoing = {
    url: withQuery(resolveAddress(url), query),
    method,
    headers: new Headers(headers),
  }
  if (body === undefined || method === 'GET') return outgoing
  outgoing.body = encodeBody(body)
  if (isJson(body) && !outgoing.headers.has('content-type')) {
    outgoing.headers.set('content-type', 'application/json')
  }
  return outgoing
}

function withQuery(url: string, query: Record<string, unknown> = {}): string {
  const pairs = Object.entries(query)
    .filter(([, value]) => value !== undefined)
    .map(([name, value]) => `${encodeURIComponent(name)}=${encodeURIComponent(asText(value))}`)
  if (pairs.length === 0) return url
  const [address, ...fragment] = url.split('#')
  const joint = address!.includes('?') ? '&' : '?'
  return [address + joint + pairs.join('&'), ...fragment].join('#')
}

const asText = (value: unknown) =>
  typeof value === 'object' ? JSON.stringify(value) : String(value)

const isBinary = (body: unknown) =>
  body instanceof Blob || body instanceof ArrayBuffer || ArrayBuffer.isView(body)

const isJson = (body: unknown) =>
  typeof body !== 'string' && !isBinary(body) && !(body instanceof FormData)

/** Text goes as bytes and a Blob without its type, else the browser would add its own `Content-Type`. */
function encodeBody(body: unknown): Outgoing['body'] {
  if (body instanceof FormData) return body
  if (body instanceof Blob) return body.slice(0, body.size, '')
  if (body instanceof ArrayBuffer) return new Uint8Array(body)
  if (ArrayBuffer.isView(body)) return body as Uint8Array<ArrayBuffer>
  const text = typeof body === 'string' ? body : JSON.stringify(body)
  return utf8Bytes(text) as Uint8Array<ArrayBuffer>
}

function join(parts: Uint8Array[]): Uint8Array {
  if (parts.length === 1) return parts[0]!
  const whole = new Uint8Array(parts.reduce((size, part) => size + part.length, 0))
  let offset = 0
  for (const part of parts) {
    whole.set(part, offset)
    offset += part.length
  }
  return whole
}

function decode(bytes: Uint8Array, type: NonNullable<HttpRequest['responseType']>): unknown {
  if (type === 'bytes') return bytes
  const text = new TextDecoder().decode(bytes)
  if (type === 'text') return text
  try {
    return JSON.parse(text)
  } catch {
    return text
  }
}
