/** The log server: takes one event a request and keeps the latest for tests to read. */
import { Hono } from 'hono'
import { areaState } from '../areaState'
import { bodyOf } from '../fields'
import type { Local } from '../local'

const KEPT_EVENTS = 5000

export const trackedEvents = areaState((): Record<string, unknown>[] => [])

export function logRoutes(local: Local): Hono {
  const routes = new Hono()
  routes.post('/track', async (context) => {
    const events = trackedEvents(local)
    events.push((await bodyOf(context)).all())
    if (events.length > KEPT_EVENTS) events.shift()
    return context.json({ ok: true })
  })
  return routes
}
