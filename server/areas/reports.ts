/** Complaints about songs, people and comments. */
import { Hono } from 'hono'
import { answer } from '../answers'
import { API, area } from '../area'
import { requireUser } from '../local'

export default area(API, (local) => {
  const routes = new Hono()

  routes.post('/:kind{songs|users|comments}/:id{\\d+}/report', (context) => {
    requireUser(local, context)
    return answer(context)
  })
  return routes
})
