/*
 * Runs sockets against a real server on the local machine, with the client class of `ws` as the
 * global `WebSocket`. A test listens for the server's end of the connection before it opens a
 * socket, and collects that socket's events in one log that resolves after the close, so order and
 * number are checked together.
 */
import type { AddressInfo } from 'node:net'
import { afterAll, beforeAll, beforeEach, describe, expect, it, vi } from 'vitest'
import { WebSocket, WebSocketServer } from 'ws'
import { resetDevice, setDeviceProfile } from './device'
import { openSocket, type Socket } from './socket'

let server: WebSocketServer
let url = ''

beforeAll(async () => {
  await new Promise<void>((resolve) => {
    server = new WebSocketServer({ port: 0, host: '127.0.0.1' }, resolve)
  })
  // Port 0 lets the system pick a free port, which is known only once the server listens.
  url = `ws://127.0.0.1:${(server.address() as AddressInfo).port}/?token=secret`
})
beforeEach(() => {
  vi.stubGlobal('WebSocket', WebSocket)
  resetDevice()
})
afterAll(() => void server.close())

/** Resolves with all events of the socket in order, once it has closed. */
function follow(socket: Socket): Promise<unknown[]> {
  const log: unknown[] = []
  socket.onOpen(() => log.push('open'))
  socket.onMessage((data) => log.push(data))
  socket.onError((error) => log.push(error.errMsg))
  return new Promise((resolve) => {
    socket.onClose(({ code }) => {
      log.push(code)
      setTimeout(() => resolve(log), 20) // time for a second close, if there were one
    })
  })
}

const nextClient = () => new Promise<WebSocket>((resolve) => server.once('connection', resolve))

describe('a socket', () => {
  it('sends messages once it is open, and receives text and bytes', async () => {
    const client = nextClient()
    const socket = openSocket({ url })
    const told = follow(socket)
    await expect(socket.send('early')).rejects.toThrow('socket:fail not open')
    socket.onOpen(() => void socket.send(new Uint8Array([1, 2])))
    const far = await client
    far.on('message', (data) => {
      far.send('text')
      far.send(data)
      far.close(4001, 'bye')
    })
    expect(await told).toEqual(['open', 'text', new Uint8Array([1, 2]).buffer, 4001])
    expect(socket.isOpen).toBe(false)
  })

  // 1008 is outside the sendable range and becomes 3000 + 1008 = 4008; 4100 is inside and stays.
  it.each([
    { given: 1008, sent: 4008 },
    { given: 4100, sent: 4100 },
    { given: undefined, sent: 1000 },
  ])('closed with the code $given sends the code $sent to the server', async ({ given, sent }) => {
    const client = nextClient()
    const socket = openSocket({ url })
    const told = follow(socket)
    const far = await client
    const seen = new Promise((resolve) => {
      far.on('close', (code, reason) => resolve([code, reason.length]))
    })
    await new Promise<void>((resolve) => void socket.onOpen(resolve))
    // Each "é" takes two bytes in UTF-8, so 61 of them make 122 bytes; one more would exceed the
    // limit of 123.
    socket.close(given, 'é'.repeat(100))
    // Ignored, because the first call has already fixed the closure. The app is later told the
    // code it gave, not the converted one.
    socket.close(4999)
    expect(await seen).toEqual([sent, 122])
    expect(await told).toEqual(['open', given ?? 1000])
  })

  it('reports an error before it reports its close', async () => {
    expect(await follow(openSocket({ url: 'ws://127.0.0.1:1' }))).toEqual([
      'socket:fail NetworkError',
      1006,
    ])
  })

  it('fails when the phone is offline, and when it goes offline', async () => {
    const open = openSocket({ url })
    const told = follow(open)
    // The close is reported before the transport is closed, so the transport's own close event
    // adds nothing to the log.
    open.onOpen(() => void setDeviceProfile({ network: 'none' }))
    expect(await told).toEqual(['open', 'socket:fail NetworkError offline', 1006])
    // The network is still off, so no connection is tried. The failure comes from a timer of 0 ms,
    // which leaves time to add the handlers.
    expect(await follow(openSocket({ url }))).toEqual(['socket:fail NetworkError offline', 1006])
  })

  it.each(['https://host.example', 'ws:', 'nonsense'])('refuses the address %s', (bad) => {
    expect(() => openSocket({ url: bad })).toThrow('socket:fail invalid url')
  })
})
