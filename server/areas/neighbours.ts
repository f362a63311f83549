/** Small answers that the shell needs of areas whose screens are still to come. */
import { randomBytes } from 'node:crypto'
import { Hono } from 'hono'
import { answer, Refusal } from '../answers'
import { bodyOf, mapPage, pageOf, queryOf } from '../fields'
import { requireUser, userOf, type Local } from '../local'
import { commentsOf, publicUser, serverTime } from '../world/views'
import { isSettled, payments } from './simulation'
import { songOf } from './songs'

const TASK_SESSION_MS = 30 * 60_000

export function neighbourRoutes(local: Local): Hono {
  const routes = new Hono()

  routes.get('/notifications/unread_count', (context) => {
    const user = requireUser(local, context)
    const unread = local.world.notifications.filter(
      (notification) => notification.userId === user.id && !notification.isRead,
    )
    return answer(context, { unread: unread.length })
  })

  routes.get('/media-library/counts', (context) => {
    requireUser(local, context)
    return answer(context, { image: 0, video: 0, audio: 0, file: 0 })
  })

  routes.get('/badges/celebrations/pending', (context) => answer(context, { list: [] }))
  routes.post('/badges/celebrations/:id/ack', (context) => answer(context))

  routes.get('/songs/:id{\\d+}/comments', (context) => {
    const { world } = local
    const viewer = userOf(local, context)
    const song = songOf(local, context, viewer)
    const newest = commentsOf(world, song).toSorted((a, b) => b.createdAt - a.createdAt)
    const page = mapPage(pageOf(newest, queryOf(context)), (comment) => ({
      id: comment.id,
      user: publicUser(world, world.users.get(comment.userId)!, viewer),
      content: comment.text,
      created_at: serverTime(comment.createdAt),
    }))
    return answer(context, page)
  })
  routes.post('/:kind{songs|users|comments}/:id{\\d+}/report', (context) => {
    requireUser(local, context)
    return answer(context)
  })

  routes.post('/orders/google-play/verify', async (context) => {
    requireUser(local, context)
    const token = (await bodyOf(context)).text('purchase_token')
    const payment = payments(local).find(({ transactionId }) => transactionId === token)
    if (!payment) throw new Refusal('NOT_FOUND')
    return answer(context, { state: isSettled(local, payment) ? 'paid' : 'pending' })
  })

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
}
