import { getDefaultTimeout } from '@/runtime/definition'
import { addFile, extensionOf, extensionOfType, writeFile } from '@/runtime/files'
import { resolveAddress } from './address'
import { readBody, startCall } from './call'

export interface DownloadOptions {
  url: string
  /** Without one the file lands in `_tmp/`, named after the address. */
  target?: string
  timeoutMs?: number
  /** Until the server begins to answer. */
  connectTimeoutMs?: number
  signal?: AbortSignal
  headers?: Record<string, string>
  /** A total of 0 is unknown. */
  onProgress?(progress: { received: number; total: number }): void
}

export interface Downloaded {
  statusCode: number
  path: string
  size: number
  /** As the server names it; "" when it doesn't. */
  type: string
}

/** Any status resolves. A download that fails or is given up leaves no file. */
export async function download(options: DownloadOptions): Promise<Downloaded> {
  const { url, target, headers, onProgress, timeoutMs = getDefaultTimeout() } = options
  const call = startCall('download', options.signal)
  const startedAt = performance.now()
  try {
    call.limit(connectLimit(timeoutMs, options.connectTimeoutMs))
    const response = await fetch(resolveAddress(url), {
      headers,
      credentials: 'omit',
      signal: call.signal,
    })
    call.limit(timeoutMs && Math.max(1, timeoutMs - (performance.now() - startedAt)))

    const total = totalOf(response)
    const parts = collectParts()
    let received = 0
    await readBody(response, call.signal, (bytes) => {
      received += bytes.length
      onProgress?.({ received, total })
      return parts.add(bytes)
    })

    const type = response.headers.get('content-type') ?? ''
    const content = parts.join(type)
    if (target) await writeFile(target, content)
    const path = target ?? addFile(content, fileName(url, type))
    return { statusCode: response.status, path, size: received, type }
  } catch (cause) {
    throw call.failure(cause)
  } finally {
    call.end()
  }
}

const PART = 512 * 1024

/** Put together bit by bit: a whole song at once would hold up the page. */
function collectParts() {
  const parts: Blob[] = []
  let waiting: Uint8Array<ArrayBuffer>[] = []
  let size = 0

  function fold(): void {
    if (size) parts.push(new Blob(waiting))
    waiting = []
    size = 0
  }

  return {
    async add(bytes: Uint8Array<ArrayBuffer>): Promise<void> {
      waiting.push(bytes)
      size += bytes.length
      if (size < PART) return
      fold()
      await new Promise((resolve) => setTimeout(resolve)) // the page's turn
    },
    join(type: string): Blob {
      fold()
      return new Blob(parts, { type })
    },
  }
}

function connectLimit(timeoutMs: number, connectTimeoutMs = 0): number {
  if (!connectTimeoutMs || !timeoutMs) return connectTimeoutMs || timeoutMs
  return Math.min(connectTimeoutMs, timeoutMs)
}

/** The length of a packed body says nothing about the bytes that come out of it. */
function totalOf({ headers }: Response): number {
  return headers.has('content-encoding') ? 0 : Number(headers.get('content-length')) || 0
}

function fileName(url: string, type: string): string {
  const last = url.split(/[?#]/, 1)[0]!.split('/').pop() ?? ''
  let name = last
  try {
    name = decodeURIComponent(last)
  } catch {
    // A bare percent sign: the name stays as it is written.
  }
  if (!name) name = 'download'
  if (extensionOf(name)) return name
  const extension = extensionOfType(type)
  return extension ? `${name}.${extension}` : name
}
