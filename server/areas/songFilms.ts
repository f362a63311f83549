/** The files of songs' videos, for anybody who has their address. */
import { Hono } from 'hono'
import { Refusal } from '../answers'
import { area } from '../area'
import { drawCover } from '../media/covers'
import { pngOf } from '../media/png'
import { filmOf } from '../media/songFilms'
import { sendBytes } from '../ranges'
import { storedBytes } from './objectStore'
import { songVideos } from './songVideos'

/**
 * Finds a video by the key in its file name and sends its film as MP4, without asking for a
 * sign-in.
 */
export default area('/media/song-videos', (local) => {
  const routes = new Hono()
  routes.get('/:file{\\w+\\.mp4}', async (context) => {
    const key = context.req.param('file').replace('.mp4', '')
    const video = songVideos(local).find((one) => one.key === key)
    const song = video && local.world.songs.get(video.songId)
    if (!song) throw new Refusal('NOT_FOUND', { http: 404 })
    // The picture comes from a callback, so it is loaded only if filmOf calls it. The video's own
    // cover goes before the song's, and a cover without stored bytes is drawn anew as a PNG.
    const film = await filmOf(key, song, video, async () => {
      const given = storedBytes(local, video.coverUrl ?? song.coverUrl)
      return given ?? pngOf(drawCover(song.id, song.cover))
    })
    return sendBytes(context, film, 'video/mp4')
  })
  return routes
})
