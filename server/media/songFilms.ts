/** Films of a part of a song: its cover on a plain background, with the sound. Made when first requested. */
import type { Song } from '../world/types'
import { runFfmpeg } from './ffmpeg'
import { recordingOf } from './recording'

/**
 * Holds promises, not finished bytes, so requests that come while a film is being made share one
 * ffmpeg run.
 */
const films = new Map<string, Promise<Uint8Array>>()

export function filmOf(
  key: string,
  song: Song,
  { start, end }: { start: number; end: number },
  loadCover: () => Uint8Array | Promise<Uint8Array>,
): Promise<Uint8Array> {
  const make = async () => {
    const [cover, sound] = await Promise.all([
      loadCover(),
      recordingOf(song.arrangement).part(start, end),
    ])
    // From milliseconds: 15000 to 45500 gives "30.5". The looped cover has no end of its own, so
    // `-t` sets the film's length.
    const seconds = String((end - start) / 1000)
    const ground = song.coverColor.replace('#', '0x')
    // The cover is fitted into a 600 px square and centred by the -1 offsets: 1200x600 becomes
    // 600x300, with 60 px left and right and 490 px above and below.
    const picture = `scale=600:600:force_original_aspect_ratio=decrease,pad=720:1280:-1:-1:${ground},format=yuv420p`
    return runFfmpeg({
      args: [
        ...['-loop', '1', '-framerate', '6', '-i', 'cover', '-i', 'sound.wav', '-t', seconds],
        ...['-vf', picture, '-c:v', 'libx264', '-preset', 'ultrafast', '-tune', 'stillimage'],
        ...['-c:a', 'aac', '-b:a', '128k', '-movflags', '+faststart', 'film.mp4'],
      ],
      inputs: { cover, 'sound.wav': sound },
      output: 'film.mp4',
    })
  }
  const film = films.get(key) ?? make()
  films.set(key, film)
  // Drops a failed film so that the next request tries again. The caller still gets the failure
  // from `film` itself.
  film.catch(() => films.delete(key))
  return film
}
