/** Covers travel by a link of their own, outside the versioned API. */
import { Hono } from 'hono'
import { Refusal } from '../answers'
import { area } from '../area'
import { drawCover } from '../media/covers'
import { attachment, links } from './downloads'

export default area('/serv/api/d', (local) => {
  const routes = new Hono()
  routes.get('/:token', (context) => {
    const link = links(local).get(context.req.param('token'))
    const song = link && local.world.songs.get(link.songId)
    if (!song || link.kind !== 'cover' || link.expiresAt <= local.now()) {
      throw new Refusal('OPEN_TOKEN_INVALID', { http: 403 })
    }
    const { hostname, pathname } = new URL(song.coverUrl)
    if (hostname.endsWith('store.qova.example')) return context.redirect(`/store${pathname}`)
    return context.body(drawCover(song.id, song.cover), 200, {
      'Content-Type': 'image/svg+xml',
      ...attachment(song, 'svg'),
    })
  })
  return routes
})
