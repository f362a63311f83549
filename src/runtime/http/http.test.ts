/*
 * Sends real requests and downloads to an HTTP server on this machine, so that headers, bytes and
 * broken connections pass through `fetch`; only the upload test puts a fake transport in its
 * place. One server lasts for the whole run, and a test that needs it sets `answer` before its
 * call. The origin map, device profile, file store and stubbed globals are shared by the tests, so
 * they are reset after each one.
 */
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http'
import type { AddressInfo } from 'node:net'
import { afterAll, afterEach, beforeAll, describe, expect, it, vi } from 'vitest'
import { resetDevice, setDeviceProfile } from '@/runtime/device'
import { fileExists, listFolder, readText, resetFiles, writeFile } from '@/runtime/files'
import { createAbortController, request, resolveAddress, setOriginMap } from '.'
import { download } from './download'

const encoder = new TextEncoder()
/**
 * The server looks this variable up at each request, so a test can change the behaviour without a
 * restart.
 */
let answer: (request: IncomingMessage, response: ServerResponse) => void
const server = createServer((request, response) => answer(request, response))
let origin = ''

beforeAll(async () => {
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  // Port 0 lets the system choose a free port, so the origin is known only now. The tables of
  // `it.each` are built earlier, when it is still "", and therefore hold paths or leave the origin
  // to the test body.
  origin = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
})
afterAll(() => {
  // `close` alone would wait for connections that are still busy, such as those whose answer never
  // ends.
  server.closeAllConnections()
  server.close()
})
afterEach(() => {
  vi.unstubAllGlobals()
  setOriginMap({})
  resetDevice()
  resetFiles()
})

async function readAll(request: IncomingMessage): Promise<string> {
  const parts: Buffer[] = []
  for await (const part of request) parts.push(part as Buffer)
  return Buffer.concat(parts).toString()
}

/** Answers with the request that it has received. */
const echo: typeof answer = async (request, response) => {
  const { url, method, headers } = request
  // JSON drops undefined but keeps null, so a request without a content type can be told by an
  // explicit null.
  const type = headers['content-type'] ?? null
  response.end(JSON.stringify({ url, method, type, body: await readAll(request) }))
}

describe('addresses', () => {
  it.each([
    ['https://media.qova.example/a.mp3?x=1', 'http://localhost:1/media/a.mp3?x=1'],
    ['https://MEDIA.qova.example', 'http://localhost:1/media/'],
    ['wss://media.qova.example/live', 'ws://localhost:1/media/live'],
    ['https://media.qova.example.evil.example/a', 'https://media.qova.example.evil.example/a'],
    ['https://one.store.qova.example/a', '/store/a'],
    ['https://evil.example/.store.qova.example/a', 'https://evil.example/.store.qova.example/a'],
    ['/static/icon.svg', '/static/icon.svg'],
    ['_doc/missing.mp3', '_doc/missing.mp3'],
  ])('%s leads to %s', (from, to) => {
    // The slash at the end of the first target is dropped before joining, so "/a.mp3" doesn't get
    // two. An origin must be followed by "/", "?", "#" or the end, which rules out a longer host
    // name; "*" matches no slash, so it can't reach into the path.
    setOriginMap({
      'https://media.qova.example': 'http://localhost:1/media/',
      'https://*.store.qova.example': '/store',
    })
    expect(resolveAddress(from)).toBe(to)
  })

  it('of a stored file stay the same until it is replaced', async () => {
    await writeFile('_doc/a b.txt', 'one')
    const first = resolveAddress('/app/_doc/a b.txt')
    expect(first).toMatch(/^blob:/)
    // Both forms of the path come to the same stored file, hence to one blob address.
    expect(resolveAddress('_doc/a b.txt')).toBe(first)
    await writeFile('_doc/a b.txt', 'two')
    expect(resolveAddress('_doc/a b.txt')).not.toBe(first)
  })
})

describe('a request', () => {
  it.each([
    ['a record', { a: 1 }, {}, 'application/json', '{"a":1}'],
    ['a list with its own type', [1], { 'Content-Type': 'text/x' }, 'text/x', '[1]'],
    ['text', 'plain', {}, null, 'plain'],
    ['bytes', encoder.encode('bytes'), {}, null, 'bytes'],
    ['a typed Blob', new Blob(['blob'], { type: 'image/png' }), {}, null, 'blob'],
  ])('sends %s', async (_, body, headers, type, text) => {
    answer = echo
    // DELETE, because a GET would drop the body. Text and the Blob arrive without a type, since
    // they are sent as plain bytes and as an untyped slice; otherwise `fetch` would add a type of
    // its own.
    const { data } = await request({ url: origin, method: 'DELETE', body, headers })
    expect(data).toMatchObject({ method: 'DELETE', type, body: text })
  })

  it("adds the query to the URL's own parameters", async () => {
    answer = echo
    const query = { b: 'ü &', none: undefined, nothing: null, zero: 0 }
    // The URL has a "?" already, so the pairs follow with "&", and they go in front of "#part",
    // which isn't sent to the server.
    const { data } = await request({ url: `${origin}/p?a=1#part`, query })
    expect(data).toMatchObject({ url: '/p?a=1&b=%C3%BC%20%26&nothing=null&zero=0' })
  })

  it.each([
    ['auto', '{"a":[1]}', { a: [1] }],
    ['auto', '<html>', '<html>'],
    ['text', '{"a":1}', '{"a":1}'],
    ['bytes', 'hi', encoder.encode('hi')],
  ] as const)('reads an answer as %s: %s', async (responseType, body, data) => {
    // Status 502 shows that a server's error resolves like any other answer.
    answer = (_, response) => response.writeHead(502, { 'X-Id': '7' }).end(body)
    const response = await request({ url: origin, responseType })
    expect(response).toMatchObject({ statusCode: 502, data })
    expect(response.headers.get('x-id')).toBe('7')
  })

  it('passes on bytes as they arrive, even beyond the time limit and if the listener throws', async () => {
    // Only these two are faked: the network keeps running in real time, while the time limit moves
    // only when the listener advances it.
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
    const parts = ['one', 'two', 'three', 'four']
    let sendNext!: () => void
    answer = (_, response) => {
      // Sends one part per call, and the listener makes the next call, so parts can't merge into
      // one chunk. The call after the fourth part ends the answer.
      sendNext = () => void (parts.length > 0 ? response.write(parts.shift()) : response.end())
      sendNext()
    }
    const chunks: string[] = []
    vi.spyOn(console, 'error').mockImplementation(() => {})
    const { data } = await request({
      url: origin,
      timeoutMs: 200,
      onChunk(bytes) {
        chunks.push(new TextDecoder().decode(bytes))
        // The limit restarts before the listener is called, so 150 of 200 ms pass for each chunk.
        // Together that is 600 ms, which would time out without the restarts.
        vi.advanceTimersByTime(150)
        sendNext()
        // Must come after `sendNext`, or the server would wait for ever. The error is caught and
        // logged, and the request goes on.
        throw new Error('a fault of the listener')
      },
    })
    vi.useRealTimers()
    expect(chunks).toEqual(['one', 'two', 'three', 'four'])
    expect(data).toBe('onetwothreefour')
  })

  it.each([
    {
      bytes: 'succeeds while bytes are being sent',
      leaving: [1, 2, 3, 4],
      end: expect.objectContaining({ statusCode: 200 }),
    },
    { bytes: 'times out when no bytes are sent', leaving: [1], end: 'request:fail timeout' },
  ])('that reports its upload progress $bytes', async ({ leaving, end }) => {
    class Transport extends EventTarget {
      upload = new EventTarget()
      status = 200
      response = new ArrayBuffer(0)
      open() {}
      getAllResponseHeaders = () => ''
      abort = () => this.dispatchEvent(new Event('abort'))
      async send() {
        // Progress comes at 60, 120, 180 and 240 ms, and each event restarts the limit of 200 ms,
        // so the full upload ends in time. With a single event at 60 ms the limit runs out at 260
        // ms.
        for (const loaded of leaving) {
          await new Promise((resolve) => setTimeout(resolve, 60))
          this.upload.dispatchEvent(Object.assign(new Event('progress'), { loaded, total: 4 }))
        }
        if (leaving.length === 4) this.dispatchEvent(new Event('load'))
      }
    }
    vi.stubGlobal('XMLHttpRequest', Transport)
    // Were the import still pending, the fake second could use up the limit before anything is
    // sent.
    await import('./upload') // otherwise it would only be loaded with the first upload
    vi.useFakeTimers()
    const onUploadProgress = vi.fn<(loaded: number, total: number) => void>()
    const running = request({ url: origin, method: 'PUT', timeoutMs: 200, onUploadProgress })
    // The handler is attached before time moves on, so the rejection is never unhandled. It also
    // turns a failure into its text, which lets one `expect` serve both cases.
    const ended = running.catch(({ errMsg }) => errMsg)
    await vi.advanceTimersByTimeAsync(1000)
    vi.useRealTimers()
    expect(await ended).toEqual(end)
    expect(onUploadProgress).toHaveBeenLastCalledWith(leaving.at(-1), 4)
  })

  it.each([
    { fault: 'time-out', options: { timeoutMs: 20 }, errMsg: /^request:fail timeout$/ },
    { fault: 'no server', options: { url: 'http://127.0.0.1:1' }, errMsg: /^request:fail Network/ },
    { fault: 'offline', network: 'none', errMsg: /^request:fail NetworkError offline$/ },
  ] as const)('names the reason of its failure: $fault', async ({ options, errMsg, ...rest }) => {
    // Never answers, which only the time-out case depends on: "no server" replaces the URL, and
    // "offline" fails before anything is sent.
    answer = () => {}
    if ('network' in rest) setDeviceProfile({ network: rest.network })
    await expect(request({ url: origin, ...options })).rejects.toMatchObject({
      errMsg: expect.stringMatching(errMsg),
      cancelled: false,
    })
  })

  it.each(['before', 'during'])('is cancelled if its caller aborts %s the call', async (moment) => {
    const controller = createAbortController()
    // Leaves the answer open after one part, so the listener gets a chunk and can abort in the
    // middle of the body. When aborted before, the call fails without sending.
    answer = (_, response) => void response.write('part')
    if (moment === 'before') controller.abort()
    const running = request({
      url: origin,
      signal: controller.signal,
      onChunk: () => controller.abort(),
    })
    await expect(running).rejects.toMatchObject({
      name: 'AbortError',
      errMsg: 'request:fail abort',
      cancelled: true,
    })
  })
})

describe('a download', () => {
  // The first name loses its query, is decoded and keeps its own extension. The second has none,
  // so "png" is taken from the content type without its parameter.
  it.each([
    ['/a%20song.mp3?token=1', 'audio/mpeg', /^_tmp\/.+\/a song\.mp3$/],
    ['/cover', 'image/png; charset=x', /^_tmp\/.+\/cover\.png$/],
  ])('of %s is named after the address', async (url, type, path) => {
    answer = (_, response) =>
      response.writeHead(200, { 'Content-Type': type, 'Content-Length': 4 }).end('data')
    const onProgress = vi.fn<(progress: object) => void>()
    const result = await download({ url: origin + url, onProgress })
    expect(result).toMatchObject({ statusCode: 200, size: 4, path: expect.stringMatching(path) })
    expect(onProgress).toHaveBeenLastCalledWith({ received: 4, total: 4 })
    expect(await readText(result.path)).toBe('data')
  })

  it('that breaks off leaves no new file, and keeps an existing one', async () => {
    answer = (_, response) => {
      // Promises 100 bytes but sends 4 before the connection breaks, so reading the body fails.
      // Files are written only once the body is complete, which is why the old one keeps its
      // content.
      response.writeHead(200, { 'Content-Length': 100 }).write('part')
      setTimeout(() => response.destroy(), 10)
    }
    await writeFile('_doc/old.bin', 'old')
    const failed = { errMsg: expect.stringMatching(/^download:fail NetworkError/) }
    await expect(download({ url: origin, target: '_doc/old.bin' })).rejects.toMatchObject(failed)
    await expect(download({ url: origin, target: '_doc/new.bin' })).rejects.toMatchObject(failed)
    expect(await readText('_doc/old.bin')).toBe('old')
    expect(await fileExists('_doc/new.bin')).toBe(false)
    expect(await listFolder('_tmp')).toEqual([])
  })

  it('gives up when the server does not begin to answer', async () => {
    answer = () => {}
    // The shorter limit of 20 ms holds until the answer begins, which never happens here, so it is
    // not replaced by the overall limit.
    await expect(download({ url: origin, connectTimeoutMs: 20 })).rejects.toThrow(
      'download:fail timeout',
    )
  })
})
