/** Pictures that the app requests by their path: medals and membership icons. */
import { Hono, type Context } from 'hono'
import { Refusal } from '../answers'
import { area } from '../area'
import { isSolidMotif, medalPhoto, type SolidMotif } from '../media/medalPhotos'
import { drawMedal, drawMembershipSign, isMedalMotif } from '../media/medals'
import { drawPlaque } from '../media/plaque'
import { taskPictures } from '../media/taskPictures'
import { languageOf, type Text, texts } from '../texts'
import { tiers } from '../world/membership'

/**
 * Taken by position, so this depends on the order of the tiers. If they were reordered, the signs
 * would show the wrong names without any error.
 */
const [hunter, artist, legend] = tiers.map(({ name }) => name)
/**
 * The keys are the file names that the app requests, without extension and "-v2". The type admits
 * undefined, so the route has to handle unknown names.
 */
const signs: Record<string, Text | undefined> = {
  week_member: hunter,
  month_member: artist,
  year_member: legend,
  non_member: texts('Free', '免费', 'Gratis', 'مجاني'),
}
/** Levels of the chart's medals, by the rank that earns them. */
const chartLevels: Record<string, number> = { 1: 1, 10: 2, 100: 3 }

/**
 * The routes differ in how they read the file name, but all end in send, which sets the headers.
 * Order matters for /task_center: the medals of the chart must be registered before the general
 * route, which matches their names as well.
 */
export default area('/media/icon', () => {
  const routes = new Hono()
  // The kind of value decides the content type: drawings are SVG text and photos are WebP bytes.
  // The extension in the path has no say, so a path ending in .png can deliver either. Caches may
  // keep the picture for 600 seconds, and pages of any origin may read it.
  const send = (context: Context, picture: string | Uint8Array<ArrayBuffer>) =>
    context.body(picture, 200, {
      'Content-Type': typeof picture === 'string' ? 'image/svg+xml' : 'image/webp',
      'Cache-Control': 'public, max-age=600',
      'Access-Control-Allow-Origin': '*',
    })
  // A valid motif can still lack a photo at the requested level, which is why the result is
  // checked again here.
  async function sendPhoto(context: Context, motif: SolidMotif, level: number) {
    const photo = await medalPhoto(motif, level)
    if (!photo) throw new Refusal('NOT_FOUND', { http: 404 })
    return send(context, photo)
  }

  routes.get('/badges/moon/front.svg', (context) => send(context, drawPlaque()))
  // The pattern admits exactly one digit before the extension, and parseInt stops at the dot:
  // "3.webp" gives level 3.
  routes.get('/badges/:motif/:file{\\d\\.webp}', (context) => {
    const motif = context.req.param('motif')
    if (!isSolidMotif(motif)) throw new Refusal('NOT_FOUND', { http: 404 })
    return sendPhoto(context, motif, Number.parseInt(context.req.param('file')))
  })
  routes.get('/badges/:motif/:file{\\d\\.svg}', (context) => {
    const motif = context.req.param('motif')
    if (!isMedalMotif(motif)) throw new Refusal('NOT_FOUND', { http: 404 })
    return send(context, drawMedal(motif, Number.parseInt(context.req.param('file'))))
  })
  // The pattern allows only 1, 10 and 100, so neither the match nor the lookup can come up empty.
  // "sheaf-rank-10.png" gives "10" and therefore level 2. A new rank needs a change both here and
  // in chartLevels.
  routes.get('/task_center/:file{sheaf-rank-(1|10|100)\\.png}', (context) => {
    const [place] = /\d+/.exec(context.req.param('file'))!
    return sendPhoto(context, 'wave', chartLevels[place]!)
  })
  routes.get('/task_center/:file', (context) => {
    // Only the last extension is removed, whichever it is, so the same picture answers to .png and
    // .svg.
    const name = context.req.param('file').replace(/\.\w+$/, '')
    // The entries are functions, so a picture is produced only when it is requested.
    const picture = taskPictures[name]
    if (!picture) throw new Refusal('NOT_FOUND', { http: 404 })
    return send(context, picture())
  })
  routes.get('/vip_icon/:language/:file', (context) => {
    // The version suffix is optional: "year_member-v2.png" and "year_member.png" both lead to
    // year_member.
    const name = context.req.param('file').replace(/(-v2)?\.\w+$/, '')
    const sign = signs[name]
    if (!sign) throw new Refusal('NOT_FOUND', { http: 404 })
    // The language comes from the path and not from the request's headers, so each language has
    // its own address and caches can't mix them up.
    const words = sign.in(languageOf(context.req.param('language')))
    // The second argument is false only for non_member, which sets the free sign apart from the
    // paid ones.
    return send(context, drawMembershipSign(words, name !== 'non_member'))
  })
  return routes
})
