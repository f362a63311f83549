/** The sockets of all areas: who may connect, and to what. */
import type { Server } from 'node:http'
import { WebSocketServer, type WebSocket } from 'ws'
import { isLocalRequest } from './access'
import type { Area } from './area'
import type { Local } from './local'

export interface SocketCall {
  local: Local
  socket: WebSocket
  query: URLSearchParams
}

export type SocketHandler = (call: SocketCall) => void

export function attachSockets(server: Server, local: Local, areas: Area[]): void {
  const handlers = new Map(
    areas.flatMap(({ path, sockets }) =>
      Object.entries(sockets).map(([rest, handler]) => [path + rest, handler] as const),
    ),
  )
  const sockets = new WebSocketServer({ noServer: true })
  server.on('upgrade', (request, line, head) => {
    const url = new URL(request.url ?? '/', `http://${request.headers.host}`)
    const handler = handlers.get(url.pathname)
    if (!handler) return // the app's own server may know it
    if (!isLocalRequest(url.href, request.headers.origin)) return void line.destroy()
    sockets.handleUpgrade(request, line, head, (socket) =>
      handler({ local, socket, query: url.searchParams }),
    )
  })
}
