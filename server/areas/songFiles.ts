/** Files of finished jobs, for anybody who has their address. */
import { Hono } from 'hono'
import { Refusal } from '../answers'
import { area } from '../area'
import { songFiles } from '../media/songFiles'
import { sendBytes } from '../ranges'
import { songJobs } from './songJobs'

/**
 * Sends a file made from a song to whoever requests its job's key and a known file name, without
 * asking for a sign-in. The key leads to the job and the job to the song, while the name picks the
 * function that makes the bytes.
 */
const isKnown = (name: string): name is keyof typeof songFiles => Object.hasOwn(songFiles, name)

export default area('/media/made', (local) => {
  const routes = new Hono()
  routes.get('/:key/:name', async (context) => {
    const { key, name } = context.req.param()
    const job = songJobs(local).find((candidate) => candidate.key === key)
    const song = job && local.world.songs.get(job.songId)
    // An unknown key, a missing song and an unknown name all get the same answer.
    if (!song || !isKnown(name)) throw new Refusal('NOT_FOUND', { http: 404 })
    const author = local.world.users.get(song.userId)?.nickname ?? ''
    const { type, make } = songFiles[name]
    return sendBytes(context, await make(song, author), type)
  })
  return routes
})
