/** Pictures that the app names by their path: medals, and the signs of memberships. */
import { Hono, type Context } from 'hono'
import { Refusal } from '../answers'
import { area } from '../area'
import { drawMedal, drawMembershipSign, isMedalMotif } from '../media/medals'
import { drawPlaque } from '../media/plaque'
import { taskPictures } from '../media/taskPictures'

const signs: Record<string, string> = {
  week_member: 'Hunter',
  month_member: 'Artist',
  year_member: 'Legend',
  non_member: 'Free',
}
/** The better the place on the chart, the nobler the metal. */
const chartLevels: Record<string, number> = { 1: 3, 10: 2, 100: 1 }

export default area('/media/icon', () => {
  const routes = new Hono()
  const send = (context: Context, picture: string) =>
    context.body(picture, 200, {
      'Content-Type': 'image/svg+xml',
      'Cache-Control': 'public, max-age=600',
      'Access-Control-Allow-Origin': '*',
    })

  routes.get('/badges/moon/:file{(front|1)\\.svg}', (context) =>
    send(context, drawPlaque(context.req.param('file') === 'front.svg' ? 'front' : 'medal')),
  )
  routes.get('/badges/:motif/:file{\\d\\.svg}', (context) => {
    const motif = context.req.param('motif')
    if (!isMedalMotif(motif)) throw new Refusal('NOT_FOUND', { http: 404 })
    return send(context, drawMedal(motif, Number.parseInt(context.req.param('file'))))
  })
  routes.get('/task_center/:file{sheaf-rank-(1|10|100)\\.png}', (context) => {
    const [place] = /\d+/.exec(context.req.param('file'))!
    return send(context, drawMedal('wave', chartLevels[place]!))
  })
  routes.get('/task_center/:file', (context) => {
    const name = context.req.param('file').replace(/\.\w+$/, '')
    const picture = taskPictures[name]
    if (!picture) throw new Refusal('NOT_FOUND', { http: 404 })
    return send(context, picture())
  })
  routes.get('/vip_icon/:language/:file', (context) => {
    const name = context.req.param('file').replace(/(-v2)?\.\w+$/, '')
    const sign = signs[name]
    if (!sign) throw new Refusal('NOT_FOUND', { http: 404 })
    return send(context, drawMembershipSign(sign, name !== 'non_member'))
  })
  return routes
})
