/** Registers the links that users share. This server doesn't notice when friends open them. */
import { Hono } from 'hono'
import { answer } from '../answers'
import { API, area } from '../area'
import { areaState } from '../areaState'
import { bodyOf } from '../fields'
import { requireUser } from '../local'

/**
 * Tokens registered so far. Neither user nor song is kept with them, so a token sent again counts
 * as a duplicate even for another song.
 */
const registered = areaState(() => new Set<string>())

export default area(API, (local) => {
  const routes = new Hono()
  routes.post('/share/effective/register', async (context) => {
    // The result isn't needed; the call only refuses requests without a user.
    requireUser(local, context)
    const fields = await bodyOf(context)
    const token = fields.text('share_token')
    const isKnown = local.world.songs.has(fields.number('song_id'))
    // The song is checked first. A token sent with an unknown song isn't stored, so it can still
    // be registered later with a known one.
    const result_code = !isKnown
      ? 'not_found'
      : registered(local).has(token)
        ? 'duplicate'
        : 'registered'
    const recorded = result_code === 'registered'
    if (recorded) registered(local).add(token)
    return answer(context, { recorded, result_code })
  })
  return routes
})
