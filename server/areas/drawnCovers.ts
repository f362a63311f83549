/** Pictures of finished cover jobs. */
import { Hono } from 'hono'
import { Refusal } from '../answers'
import { area } from '../area'
import { drawCover } from '../media/covers'
import { keptLately } from '../media/keptLately'
import { pngOf } from '../media/png'
import { sendBytes } from '../ranges'
import { drawnCover } from '../world/coverJobs'

/**
 * Keeps promises instead of finished bytes, so a request that comes while a picture is still being
 * drawn can wait for the same drawing.
 */
const picture = keptLately<Promise<Uint8Array>>(40)

export default area('/media/drawn-covers', (local) => {
  const routes = new Hono()
  routes.get('/:file{\\d+\\.png}', async (context) => {
    // Parsing stops at the dot, so "17.png" gives 17.
    const id = Number.parseInt(context.req.param('file'))
    const cover = drawnCover(local, id)
    if (!cover) throw new Refusal('NOT_FOUND', { http: 404 })
    const { scene, variant } = cover.design
    // Scene and variant are part of the key, so another design under the same id isn't answered
    // with the old picture.
    const drawn = picture(`${id} ${scene} ${variant}`, () => pngOf(drawCover(id, cover.design)))
    return sendBytes(context, await drawn, 'image/png')
  })
  return routes
})
