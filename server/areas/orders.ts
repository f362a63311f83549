/** Payments that the app asks to verify. */
import { Hono } from 'hono'
import { answer, Refusal } from '../answers'
import { API, area } from '../area'
import { bodyOf } from '../fields'
import { requireUser } from '../local'
import { isSettled, payments } from './simulation'

export default area(API, (local) => {
  const routes = new Hono()

  routes.post('/orders/google-play/verify', async (context) => {
    requireUser(local, context)
    const token = (await bodyOf(context)).text('purchase_token')
    const payment = payments(local).find(({ transactionId }) => transactionId === token)
    if (!payment) throw new Refusal('NOT_FOUND')
    return answer(context, { state: isSettled(local, payment) ? 'paid' : 'pending' })
  })
  return routes
})
