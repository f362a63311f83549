/** The sockets of all areas: access, paths, and the effects of rules. */
import { type IncomingMessage, STATUS_CODES, type Server } from 'node:http'
import type { Duplex } from 'node:stream'
import { setTimeout } from 'node:timers/promises'
import { WebSocketServer, type WebSocket } from 'ws'
import { isLocalRequest } from './access'
import type { Area } from './area'
import { guarded } from './guard'
import type { Local } from './local'
import { replacementOf, takeRule, withData, type Replacement, type Rule } from './rules'

const BROKEN = 1011

/** The server's end of a socket, as areas use it. */
export interface Line {
  send(message: string): void
  close(code?: number, reason?: string): void
  onMessage(handler: (text: string) => void): void
  onBytes(handler: (bytes: Buffer) => void): void
  /** The handler is called however the connection ends. */
  onClose(handler: (code: number, reason: string) => void): void
}

export interface SocketCall {
  local: Local
  line: Line
  query: URLSearchParams
}

export type SocketHandler = (call: SocketCall) => void

/** Wraps a socket for an area. Messages stay in order if a rule delays them, and an error closes only this socket. */
function lineOver(local: Local, socket: WebSocket, rule: Rule | undefined) {
  // How many messages still pass unchanged before the rule takes effect.
  let left = rule?.after ?? 0
  // The end of the queue: each new piece of work is chained to this promise.
  let last = Promise.resolve()
  socket.on('error', () => {}) // "close" follows
  const safely = (work: () => unknown) =>
    guarded(local, 'A socket', work, () => socket.close(BROKEN))
  // Returns the extended chain, so guarded() also learns of errors that happen later. Once a piece
  // of work has failed, the ones queued behind it no longer run.
  const inTurn = (work: () => void | Promise<void>) => safely(() => (last = last.then(work)))

  // Sends one message as the rule demands. With "after" set to 2, the first two messages pass and
  // lower the count to 0. The third finds 0, lowers it to -1 and meets the delay, the cut or the
  // replacement. Without "after", the rule has already acted on opening, and only its data is
  // applied to messages.
  async function disturb(message: string, by: Rule): Promise<void> {
    if (left-- > 0) return socket.send(message)
    if (by.after !== undefined) {
      // Only the first affected message is delayed. For later ones the count is already below -1.
      if (left === -1 && by.delayMs) await setTimeout(by.delayMs)
      // Ends the connection without the closing handshake, as a lost network would.
      if (by.cut) return socket.terminate()
      const replacement = replacementOf(by)
      if (replacement) {
        socket.send(replacement.text)
        return socket.close(BROKEN)
      }
    }
    return socket.send(withData(message, by.data))
  }

  const line: Line = {
    send: (message) => (rule ? inTurn(() => disturb(message, rule)) : socket.send(message)),
    // Closing waits in the same queue, or it would overtake messages that are still delayed.
    close: (code, reason) =>
      rule ? inTurn(() => socket.close(code, reason)) : socket.close(code, reason),
    // The library reports text and bytes through one event, so each of the two methods skips the
    // other kind.
    onMessage: (handler) =>
      void socket.on(
        'message',
        (data, isBinary) => isBinary || safely(() => handler(String(data))),
      ),
    onBytes: (handler) =>
      void socket.on(
        'message',
        (data, isBinary) => isBinary && safely(() => handler(data as Buffer)),
      ),
    onClose: (handler) =>
      void socket.on('close', (code, reason) => safely(() => handler(code, String(reason)))),
  }
  return { line, safely }
}

/** Refuses a socket with a plain HTTP answer. */
function refuse(stream: Duplex, { http, type, text }: Replacement): void {
  // No handshake has taken place yet and there is no response object, so the answer is written to
  // the raw stream by hand. Its length is counted in bytes, since "é" takes two.
  const head = [
    `HTTP/1.1 ${http} ${STATUS_CODES[http] ?? ''}`,
    'Connection: close',
    `Content-Type: ${type}`,
    `Content-Length: ${Buffer.byteLength(text)}`,
  ]
  stream.end(`${head.join('\r\n')}\r\n\r\n${text}`)
}

export function attachSockets(server: Server, local: Local, areas: Area[]): void {
  const handlers = new Map(
    areas.flatMap(({ path, sockets }) =>
      Object.entries(sockets).map(([rest, handler]) => [path + rest, handler] as const),
    ),
  )
  // With noServer, the library leaves the upgrade event alone, so access and rules can be handled
  // before the handshake.
  const sockets = new WebSocketServer({ noServer: true })
  async function open(request: IncomingMessage, stream: Duplex, head: Buffer): Promise<void> {
    const url = new URL(request.url ?? '/', `http://${request.headers.host}`)
    const handler = handlers.get(url.pathname)
    if (!handler) return // another server on this port may answer it
    stream.on('error', () => {}) // the client may leave at any time
    if (!isLocalRequest(url.href, request.headers.origin)) return void stream.destroy()

    const rule = takeRule(local, 'WS', url.pathname)
    // A rule without "after" acts here, before the socket opens. One with "after", even 0, lets it
    // open and is applied to its messages by lineOver().
    if (rule && rule.after === undefined) {
      if (rule.delayMs) await setTimeout(rule.delayMs)
      if (rule.cut) return void stream.destroy()
      const replacement = replacementOf(rule)
      if (replacement) return refuse(stream, replacement)
    }
    sockets.handleUpgrade(request, stream, head, (socket) => {
      const { line, safely } = lineOver(local, socket, rule)
      safely(() => handler({ local, line, query: url.searchParams }))
    })
  }
  server.on('upgrade', (request, stream, head) =>
    guarded(
      local,
      'Opening a socket',
      () => open(request, stream, head),
      () => stream.destroy(),
    ),
  )
}
