/** Sends a request and reports how much of its body has been sent, which `fetch` can't do. */
import type { Outgoing } from './index'

export function send(
  { url, method, headers, body }: Outgoing,
  signal: AbortSignal,
  onProgress: (loaded: number, total: number) => void,
): Promise<Response> {
  return new Promise((resolve, reject) => {
    // A throw inside the executor rejects the promise, so an aborted signal ends here without any
    // request.
    signal.throwIfAborted() // the request was aborted while this file was loading
    const transport = new XMLHttpRequest()
    transport.open(method, url)
    transport.responseType = 'arraybuffer'
    for (const [name, value] of headers) transport.setRequestHeader(name, value)
    // Upload listeners have to be added before `send`, or the browser may not report progress to
    // them.
    transport.upload.addEventListener('progress', ({ loaded, total }) => {
      if (!signal.aborted) onProgress(loaded, total)
    })
    transport.addEventListener('load', () => resolve(asResponse(transport)))
    // Only a failed connection gets here. A status such as 404 or 500 still fires `load` and
    // resolves, as with `fetch`.
    transport.addEventListener('error', () => reject(new Error('Failed to fetch')))
    transport.addEventListener('abort', () => reject(new Error('abort')))
    signal.addEventListener('abort', () => transport.abort(), { once: true })
    transport.send(body)
  })
}

function asResponse(transport: XMLHttpRequest): Response {
  const headers = new Headers()
  // Without headers this yields one empty line, which has no colon and is skipped.
  for (const line of transport.getAllResponseHeaders().trim().split('\r\n')) {
    const colon = line.indexOf(':')
    if (colon > 0) headers.append(line.slice(0, colon), line.slice(colon + 1).trim())
  }
  // The `Response` constructor throws if one of these statuses comes with a body, even an empty
  // buffer.
  const bodyless = [204, 205, 304].includes(transport.status)
  const body = bodyless ? null : (transport.response as ArrayBuffer)
  return new Response(body, { status: transport.status, headers })
}
