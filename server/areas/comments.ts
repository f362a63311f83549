/** What people write below a song. */
import { Hono } from 'hono'
import { answer } from '../answers'
import { API, area } from '../area'
import { mapPage, pageOf, queryOf } from '../fields'
import { userOf } from '../local'
import { commentsOf, publicUser, serverTime } from '../world/views'
import { songOf } from './songs'

export default area(API, (local) => {
  const routes = new Hono()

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
  return routes
})
