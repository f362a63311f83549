/** The tasks that earn credits. */
import { randomBytes } from 'node:crypto'
import { Hono } from 'hono'
import { answer } from '../answers'
import { API, area } from '../area'
import { requireUser, userOf } from '../local'

const TASK_SESSION_MS = 30 * 60_000

export default area(API, (local) => {
  const routes = new Hono()

  routes.get('/tasks', (context) =>
    answer(context, { visible: false, visibility_reason: userOf(local, context) ? '' : 'guest' }),
  )
  routes.post('/tasks/:code/start', (context) => {
    requireUser(local, context)
    return answer(context, {
      destination: null,
      session_token: randomBytes(24).toString('hex'),
      expires_at: new Date(local.now() + TASK_SESSION_MS).toISOString(),
    })
  })
  return routes
})
