/** The object store: keeps files uploaded with a signature, and serves them to everybody. */
import { randomBytes } from 'node:crypto'
import { Hono } from 'hono'
import { Refusal } from '../answers'
import { area } from '../area'
import { areaState } from '../areaState'
import type { Local } from '../local'
import { frameOf } from '../media/ffmpeg'
import { sendFile } from '../ranges'
import { refusalOfPut } from '../storeKeys'

/**
 * Takes files by PUT, holds their bytes in memory under the path of the request, and sends them by
 * GET. A GET with `ci-process=snapshot` gets a still picture of the stored video instead, which is
 * then kept with the object. The same map answers `storedBytes`, by which other server code reads
 * an upload without a request.
 */
interface StoredObject {
  bytes: Uint8Array
  type: string
  /** Still pictures of a video, by the second that they show. */
  frames: Map<number, Promise<Uint8Array>>
}

const objects = areaState(() => new Map<string, StoredObject>())

/** The file at a public address of the store. */
export function storedBytes(local: Local, address: string): Uint8Array | undefined {
  // Only the path of the address counts, not its host. `/a.mp3` is looked up as `/store/a.mp3`,
  // because PUT stores under the full request path, with the prefix of this area.
  const path = URL.canParse(address) ? new URL(address).pathname : ''
  return objects(local).get(`/store${path}`)?.bytes
}

export default area('/store', (local) => {
  const routes = new Hono()

  routes.put('/*', async (context) => {
    const url = new URL(context.req.url)
    const bytes = new Uint8Array(await context.req.arrayBuffer())
    const requestId = randomBytes(12).toString('hex')
    context.header('x-cos-request-id', requestId)
    // The size is that of the bytes received, which is why the body is read before the check.
    // Nothing is stored unless the check passes.
    const fault = refusalOfPut(local, {
      url,
      headers: context.req.raw.headers,
      size: bytes.length,
    })
    if (fault) {
      const body =
        `<?xml version="1.0" encoding="utf-8" ?><Error><Code>${fault.code}</Code>` +
        `<Message>${fault.message}</Message><RequestId>${requestId}</RequestId></Error>`
      return new Response(body, {
        status: fault.http,
        headers: { 'Content-Type': 'application/xml', 'x-cos-request-id': requestId },
      })
    }
    const type = context.req.header('Content-Type') || 'application/octet-stream'
    // A new upload to the same path replaces the whole object. The empty `frames` map matters:
    // stills of the earlier video would otherwise be served for the new one.
    objects(local).set(url.pathname, { bytes, type, frames: new Map() })
    // The tag is the length in quotes: 2048 bytes give `"2048"`.
    return context.body(null, 200, { ETag: `"${bytes.length}"` })
  })

  routes.get('/*', async (context) => {
    const url = new URL(context.req.url)
    const object = objects(local).get(url.pathname)
    if (!object) throw new Refusal('NOT_FOUND', { http: 404 })
    let { bytes, type } = object
    if (url.searchParams.get('ci-process') === 'snapshot') {
      // A missing time or one that isn't a number becomes 0.
      const second = Number(url.searchParams.get('time')) || 0
      const frame = object.frames.get(second) ?? frameOf(bytes, second)
      // The promise is kept before it settles, so requests for the same second that arrive
      // meanwhile share one run of `frameOf`.
      object.frames.set(second, frame)
      bytes = await frame.catch(() => {
        throw new Refusal('INVALID_REQUEST', { http: 400 })
      })
      type = 'image/jpeg'
    }
    return sendFile(context, {
      length: bytes.length,
      type,
      // `subarray` gives a view of the stored bytes without copying them, and leaves out the byte
      // at `end`.
      read: ({ start, end }) => bytes.subarray(start, end),
      // Uploaded files must not run scripts in this origin.
      headers: { 'Content-Security-Policy': 'sandbox', 'X-Content-Type-Options': 'nosniff' },
    })
  })
  return routes
})
