/** The files that a user has given to the agent. */
import { Hono } from 'hono'
import { answer } from '../answers'
import { API, area } from '../area'
import { requireUser } from '../local'

export default area(API, (local) => {
  const routes = new Hono()

  routes.get('/media-library/counts', (context) => {
    requireUser(local, context)
    return answer(context, { image: 0, video: 0, audio: 0, file: 0 })
  })
  return routes
})
