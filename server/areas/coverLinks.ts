/** Cover downloads, whose links lie outside the versioned API. */
import { Hono } from 'hono'
import { Refusal } from '../answers'
import { area } from '../area'
import { drawCover } from '../media/covers'
import { pngOf } from '../media/png'
import { sendBytes } from '../ranges'
import { attachment, isDrawn, links } from './downloads'

export default area('/serv/api/d', (local) => {
  const routes = new Hono()
  routes.get('/:token/:file', async (context) => {
    // The token is looked up in the same map that the download-token route fills. An unknown
    // token, a link of another kind and an expired one all end in the same 403.
    const link = links(local).get(context.req.param('token'))
    const song = link && local.world.songs.get(link.songId)
    if (!song || link.kind !== 'cover' || link.expiresAt <= local.now()) {
      throw new Refusal('OPEN_TOKEN_INVALID', { http: 403 })
    }
    // A drawn cover is rendered again from the song's id and design and sent as PNG, which matches
    // the name cover.png in its link.
    if (isDrawn(song)) {
      const picture = await pngOf(drawCover(song.id, song.cover))
      return sendBytes(context, picture, 'image/png', attachment(song, 'png'))
    }
    const { hostname, pathname } = new URL(song.coverUrl)
    // Keeps only the path of the cover's address. With path /a/b.jpg, a host starting with
    // "media." leads to /media/a/b.jpg, and any other host to /store/a/b.jpg.
    return context.redirect(`${hostname.startsWith('media.') ? '/media' : '/store'}${pathname}`)
  })
  return routes
})
