/**
 * Sockets. They can't have request headers, so tokens are in the query. That's why error messages must never
 * contain an address.
 */
import { getDefaultTimeout } from './definition'
import { utf8Bytes } from './digest'
import { getDeviceProfile, onDeviceProfileChange } from './device'
import { RuntimeError } from './error'
import { createEventBus } from './events'
import { resolveAddress } from './http'

export interface SocketClosure {
  code: number
  reason: string
}

export interface Socket {
  readonly isOpen: boolean
  send(data: string | ArrayBuffer | Uint8Array): Promise<void>
  close(code?: number, reason?: string): void
  onOpen(handler: () => void): () => void
  onMessage(handler: (data: string | ArrayBuffer) => void): () => void
  onError(handler: (error: RuntimeError) => void): () => void
  onClose(handler: (closure: SocketClosure) => void): () => void
}

interface SocketEvents {
  open: undefined
  message: string | ArrayBuffer
  error: RuntimeError
  close: SocketClosure
}

const LOST = 1006

/** Browsers only accept 1000 and 3000 to 4999, so other codes are moved into that range. */
const sendable = (code: number) =>
  code === 1000 || (code >= 3000 && code <= 4999) ? code : Math.min(3000 + code, 4999)

/** Cuts a text to 123 bytes without splitting a character. */
function shortReason(reason: string): string {
  let text = ''
  let size = 0
  for (const sign of reason) {
    size += utf8Bytes(sign).length
    if (size > 123) break
    text += sign
  }
  return text
}

function connect(url: string, protocols?: string[]): WebSocket {
  const address = resolveAddress(url)
  if (!/^wss?:\/\/[^/]/i.test(address)) throw new RuntimeError('socket:fail invalid url')
  try {
    return new WebSocket(address, protocols)
  } catch {
    throw new RuntimeError('socket:fail invalid url') // the browser's own message contains the address
  }
}

/** Throws at once for a bad address. An error comes before its close, and close comes exactly once. */
export function openSocket(options: {
  url: string
  protocols?: string[]
  /** The time limit for opening. */
  timeoutMs?: number
}): Socket {
  const { timeoutMs = getDefaultTimeout() } = options
  const events = createEventBus<SocketEvents>()
  const offline = getDeviceProfile().network === 'none'
  const transport = offline ? undefined : connect(options.url, options.protocols)
  let wanted: SocketClosure | undefined
  let closed = false

  function finish(closure: SocketClosure, error?: string): void {
    if (closed) return
    closed = true
    clearTimeout(timer)
    unwatch()
    if (error) events.emit('error', new RuntimeError(`socket:fail ${error}`))
    events.emit('close', closure)
  }

  function fail(error: string): void {
    finish({ code: LOST, reason: error }, error)
    transport?.close()
  }

  const unwatch = onDeviceProfileChange(({ network }) => {
    if (network === 'none') fail('NetworkError offline')
  })
  const timer = offline
    ? setTimeout(fail, 0, 'NetworkError offline')
    : timeoutMs > 0
      ? setTimeout(fail, timeoutMs, 'timeout')
      : undefined

  if (transport) {
    transport.binaryType = 'arraybuffer'
    let failed = false
    transport.addEventListener('open', () => {
      clearTimeout(timer)
      if (!closed && !wanted) events.emit('open')
    })
    transport.addEventListener('message', ({ data }) => {
      if (!closed && !wanted) events.emit('message', data)
    })
    transport.addEventListener('error', () => {
      failed = true
    })
    // The browser sends `close` after each error, too. If the app has closed the socket, nothing has failed.
    transport.addEventListener('close', ({ code, reason }) => {
      finish(wanted ?? { code, reason }, failed && !wanted ? 'NetworkError' : undefined)
    })
  }

  return {
    get isOpen() {
      return !closed && !wanted && transport?.readyState === WebSocket.OPEN
    },
    async send(data) {
      if (!this.isOpen) throw new RuntimeError('socket:fail not open')
      transport!.send(data as string | ArrayBuffer | Uint8Array<ArrayBuffer>)
    },
    close(code = 1000, reason = '') {
      if (closed || wanted) return
      wanted = { code, reason }
      if (transport) transport.close(sendable(code), shortReason(reason))
      else setTimeout(finish, 0, wanted)
    },
    onOpen: (handler) => events.on('open', handler),
    onMessage: (handler) => events.on('message', handler),
    onError: (handler) => events.on('error', handler),
    onClose: (handler) => events.on('close', handler),
  }
}
