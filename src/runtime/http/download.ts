import { getDefaultTimeout } from '@/runtime/definition'
import { addFile, extensionOf, extensionOfType, writeFile } from '@/runtime/files'
import { decoded } from '@/runtime/navigation/url'
import { resolveAddress } from './address'
import { readBody, startCall } from './call'

export interface DownloadOptions {
  url: string
  /** The path for the file. By default it is in `_tmp/` and named after the address. */
  target?: string
  timeoutMs?: number
  /** The time limit until the server begins to answer. */
  connectTimeoutMs?: number
  signal?: AbortSignal
  headers?: Record<string, string>
  /** `total` is 0 if it is unknown. */
  onProgress?(progress: { received: number; total: number }): void
}

export interface Downloaded {
  statusCode: number
  path: string
  size: number
  /** The server's content type; "" without one. */
  type: string
}

/** Resolves whatever the status is. A download that fails or is aborted leaves no file. */
export async function download(options: DownloadOptions): Promise<Downloaded> {
  const { url, target, timeoutMs = getDefaultTimeout() } = options
  const call = startCall('download', options.signal)
  const startedAt = performance.now()
  try {
    call.limit(connectLimit(timeoutMs, options.connectTimeoutMs))
    const fetchContent = typeof XMLHttpRequest === 'undefined' ? readContent : putContentAside
    const { statusCode, type, content } = await fetchContent(resolveAddress(url), {
      ...options,
      signal: call.signal,
      onAnswer: () =>
        call.limit(timeoutMs && Math.max(1, timeoutMs - (performance.now() - startedAt))),
    })
    if (target) await writeFile(target, content)
    const path = target ?? addFile(content, fileName(url, type))
    return { statusCode, path, size: content.size, type }
  } catch (cause) {
    throw call.failure(cause)
  } finally {
    call.end()
  }
}

interface Transfer extends Pick<DownloadOptions, 'headers' | 'onProgress'> {
  signal: AbortSignal
  /** Called when the server begins to answer. */
  onAnswer(): void
}

interface Content {
  statusCode: number
  type: string
  content: Blob
}

/** Lets the browser collect the body, because reading a song in code would block the page for a second. */
function putContentAside(
  url: string,
  { headers = {}, signal, onAnswer, onProgress }: Transfer,
): Promise<Content> {
  return new Promise((resolve, reject) => {
    const transport = new XMLHttpRequest()
    transport.open('GET', url)
    transport.responseType = 'blob'
    for (const [name, value] of Object.entries(headers)) transport.setRequestHeader(name, value)
    transport.addEventListener('readystatechange', () => {
      if (transport.readyState === XMLHttpRequest.HEADERS_RECEIVED) onAnswer()
    })
    transport.addEventListener('progress', ({ loaded, total }) => {
      if (!signal.aborted) onProgress?.({ received: loaded, total })
    })
    transport.addEventListener('load', () =>
      resolve({
        statusCode: transport.status,
        type: transport.getResponseHeader('content-type') ?? '',
        content: transport.response as Blob,
      }),
    )
    transport.addEventListener('error', () => reject(new Error('Failed to fetch')))
    transport.addEventListener('abort', () => reject(new Error('abort')))
    signal.addEventListener('abort', () => transport.abort(), { once: true })
    transport.send()
  })
}

/** Used by Node.js in tests. */
async function readContent(
  url: string,
  { headers, signal, onAnswer, onProgress }: Transfer,
): Promise<Content> {
  const response = await fetch(url, { headers, credentials: 'omit', signal })
  onAnswer()
  const total = totalOf(response)
  const parts: Uint8Array<ArrayBuffer>[] = []
  let received = 0
  await readBody(response, signal, (bytes) => {
    parts.push(bytes)
    received += bytes.length
    onProgress?.({ received, total })
  })
  const type = response.headers.get('content-type') ?? ''
  return { statusCode: response.status, type, content: new Blob(parts, { type }) }
}

function connectLimit(timeoutMs: number, connectTimeoutMs = 0): number {
  if (!connectTimeoutMs || !timeoutMs) return connectTimeoutMs || timeoutMs
  return Math.min(connectTimeoutMs, timeoutMs)
}

/** Returns 0 for a compressed body, whose real length isn't known. */
function totalOf({ headers }: Response): number {
  return headers.has('content-encoding') ? 0 : Number(headers.get('content-length')) || 0
}

function fileName(url: string, type: string): string {
  const name = decoded(url.split(/[?#]/, 1)[0]!.split('/').pop()!) || 'download'
  if (extensionOf(name)) return name
  const extension = extensionOfType(type)
  return extension ? `${name}.${extension}` : name
}
