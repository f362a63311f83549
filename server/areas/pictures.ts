/** Covers and portraits, drawn when first asked for. */
import { Hono, type Context } from 'hono'
import { Refusal } from '../answers'
import { areaState } from '../areaState'
import type { Local } from '../local'
import { drawAvatar, drawCover, drawStudioMark } from '../media/covers'

/**
 * Sends an SVG cover for a song or a portrait for a user, and keeps each drawing as text for the
 * next request. The routes look up the song or user first, so an unknown number ends in a 404
 * before anything is drawn or kept.
 */
const drawn = areaState(() => new Map<string, string>())

export function pictureRoutes(local: Local): Hono {
  const routes = new Hono()

  // `draw` is passed as a function so that it runs only when the path has no picture yet. Using
  // the path as key keeps `/covers/7.svg` and `/avatars/7.svg` apart.
  const send = (context: Context, draw: () => string) => {
    const pictures = drawn(local)
    const name = context.req.path
    let picture = pictures.get(name)
    if (picture === undefined) pictures.set(name, (picture = draw()))
    return context.body(picture, 200, {
      'Content-Type': 'image/svg+xml',
      'Cache-Control': 'public, max-age=86400',
      'Access-Control-Allow-Origin': '*',
    })
  }

  routes.get('/covers/:file{\\d+\\.svg}', (context) => {
    // `parseInt` stops at the dot, so `12.svg` gives 12. The route's pattern ensures that digits
    // come first.
    const song = local.world.songs.get(Number.parseInt(context.req.param('file')))
    if (!song) throw new Refusal('NOT_FOUND', { http: 404 })
    return send(context, () => drawCover(song.id, song.cover))
  })

  routes.get('/avatars/:file{\\d+\\.svg}', (context) => {
    const user = local.world.users.get(Number.parseInt(context.req.param('file')))
    if (!user) throw new Refusal('NOT_FOUND', { http: 404 })
    return send(context, user.username === 'studio' ? drawStudioMark : () => drawAvatar(user.id))
  })
  return routes
}
