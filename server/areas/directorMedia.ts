/** The video director's films and pictures, for anybody who has their address. */
import { Hono } from 'hono'
import { Refusal } from '../answers'
import { area } from '../area'
import { fileNamed } from '../director/files'
import { presetFilm } from '../director/presetFilms'
import { drawPreset, presetOf } from '../director/presets'
import { sendBytes } from '../ranges'

const types = { mp4: 'video/mp4', png: 'image/png' } as const

export default area('/media/director', (local) => {
  const routes = new Hono()
  // The pattern lets through only digits with one of two endings, so the split gives exactly two
  // parts: "12.mp4" becomes "12" and "mp4".
  routes.get('/presets/:file{\\d+\\.(svg|mp4)}', async (context) => {
    const [id, ending] = context.req.param('file').split('.')
    const preset = presetOf(Number(id))
    if (!preset) throw new Refusal('NOT_FOUND', { http: 404 })
    if (ending === 'mp4') {
      return sendBytes(context, (await presetFilm(local, preset.id))!, types.mp4)
    }
    return context.body(drawPreset(preset), 200, { 'Content-Type': 'image/svg+xml' })
  })
  // The patterns allow two folders and a name of word characters with a single dot, so the joined
  // name can't lead out of those folders.
  routes.get('/:folder{films|pictures}/:file{\\w+\\.(mp4|png)}', async (context) => {
    const { folder, file } = context.req.param()
    const bytes = await fileNamed(local, `${folder}/${file}`)
    if (!bytes) throw new Refusal('NOT_FOUND', { http: 404 })
    // Both endings have three letters, so the last three characters are a key of the types above.
    return sendBytes(context, bytes, types[file.slice(-3) as keyof typeof types])
  })
  return routes
})
