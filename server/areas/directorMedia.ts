/** The films and pictures of the video director: who knows the address may have them. */
import { Hono } from 'hono'
import { Refusal } from '../answers'
import { area } from '../area'
import { drawPreset, presetOf } from '../director/presets'

export default area('/media/director', () => {
  const routes = new Hono()
  routes.get('/presets/:file{\\d+\\.svg}', (context) => {
    const preset = presetOf(Number.parseInt(context.req.param('file')))
    if (!preset) throw new Refusal('NOT_FOUND', { http: 404 })
    return context.body(drawPreset(preset), 200, { 'Content-Type': 'image/svg+xml' })
  })
  return routes
})
