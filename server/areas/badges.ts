/** Badges and their celebrations. */
import { Hono } from 'hono'
import { answer } from '../answers'
import { API, area } from '../area'

export default area(API, () => {
  const routes = new Hono()

  routes.get('/badges/celebrations/pending', (context) => answer(context, { list: [] }))
  routes.post('/badges/celebrations/:id/ack', (context) => answer(context))
  return routes
})
