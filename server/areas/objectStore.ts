/** The object store: keeps what is PUT under any name and gives it back. */
import { Hono } from 'hono'
import { Refusal } from '../answers'
import { area } from '../area'
import { areaState } from '../areaState'
import { sendFile } from '../ranges'

const LARGEST_OBJECT = 512 * 1024 * 1024

const objects = areaState(() => new Map<string, { bytes: Uint8Array; type: string }>())

export default area('/store', (local) => {
  const routes = new Hono()

  routes.put('/*', async (context) => {
    const bytes = new Uint8Array(await context.req.arrayBuffer())
    if (bytes.length > LARGEST_OBJECT) throw new Refusal('INVALID_REQUEST', { http: 413 })
    const type = context.req.header('Content-Type') || 'application/octet-stream'
    objects(local).set(context.req.path, { bytes, type })
    return context.body(null, 200, { ETag: `"${bytes.length}"` })
  })

  routes.get('/*', (context) => {
    const object = objects(local).get(context.req.path)
    if (!object) throw new Refusal('NOT_FOUND', { http: 404 })
    return sendFile(context, {
      length: object.bytes.length,
      type: object.type,
      read: ({ start, end }) => object.bytes.subarray(start, end),
      // A page of this origin must not run what somebody has uploaded.
      headers: { 'Content-Security-Policy': 'sandbox', 'X-Content-Type-Options': 'nosniff' },
    })
  })
  return routes
})
