/** The log server: receives one event per request, and keeps the latest for tests to read. */
import { Hono } from 'hono'
import { area } from '../area'
import { areaState } from '../areaState'
import { bodyOf } from '../fields'

const KEPT_EVENTS = 5000

export const trackedEvents = areaState((): Record<string, unknown>[] => [])

export default area('/log', (local) => {
  const routes = new Hono()
  routes.post('/track', async (context) => {
    const events = trackedEvents(local)
    events.push((await bodyOf(context)).all())
    if (events.length > KEPT_EVENTS) events.shift()
    return context.json({ ok: true })
  })
  return routes
})
