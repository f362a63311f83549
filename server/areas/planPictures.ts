/** Backgrounds of the plans on sale. Sent as pixels, because drawing SVGs would hold up the page. */
import { Hono } from 'hono'
import { Refusal } from '../answers'
import { area } from '../area'
import { drawCover, type CoverDesign } from '../media/covers'
import { keptLately } from '../media/keptLately'
import { pngOf } from '../media/png'
import { sendBytes } from '../ranges'

/**
 * Draws the background of a known plan as SVG, turns it into a PNG of this width and keeps the
 * result for later requests.
 */
const WIDTH = 780

const designs = new Map<string, CoverDesign>([
  ['hunter', { scene: 'road', variant: 0 }],
  ['artist', { scene: 'lanterns', variant: 1 }],
  ['legend', { scene: 'sunrays', variant: 0 }],
])
/**
 * Has room for as many pictures as there are designs. It holds promises, so requests during the
 * first drawing can wait for the same one.
 */
const picture = keptLately<Promise<Uint8Array>>(designs.size)

export default area('/media/plans', () => {
  const routes = new Hono()
  routes.get('/:file{[a-z]+\\.png}', async (context) => {
    const name = context.req.param('file').replace('.png', '')
    // The route accepts any name in small letters; this lookup limits it to the plans above.
    const design = designs.get(name)
    if (!design) throw new Refusal('NOT_FOUND', { http: 404 })
    const drawn = picture(name, () => pngOf(drawCover(designs.size, design), WIDTH))
    return sendBytes(context, await drawn, 'image/png')
  })
  return routes
})
