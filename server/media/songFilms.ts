/** The film of a part of a song: its cover on its own colour, with its sound. Made when first asked for. */
import type { Song } from '../world/types'
import { runFfmpeg } from './ffmpeg'
import { CHANNELS } from './music/mix'
import { SAMPLE_RATE } from './music/tones'
import { recordingOf } from './recording'

const HEADER_BYTES = 44
const FRAME_BYTES = 2 * CHANNELS

const films = new Map<string, Promise<Uint8Array>>()

/** As a WAV file; FFmpeg doesn't mind that its header tells of the whole song. */
async function soundOf({ arrangement }: Song, start: number, end: number): Promise<Uint8Array> {
  const recording = recordingOf(arrangement)
  const byteAt = (ms: number) =>
    Math.min(recording.length, HEADER_BYTES + Math.round((ms / 1000) * SAMPLE_RATE) * FRAME_BYTES)
  const parts = [
    { start: 0, end: HEADER_BYTES },
    { start: byteAt(start), end: byteAt(end) },
  ].map((range) => new Response(recording.read(range)).arrayBuffer())
  return new Uint8Array(await new Blob(await Promise.all(parts)).arrayBuffer())
}

export function filmOf(
  key: string,
  song: Song,
  { start, end }: { start: number; end: number },
  loadCover: () => Uint8Array | Promise<Uint8Array>,
): Promise<Uint8Array> {
  const make = async () => {
    const [cover, sound] = await Promise.all([loadCover(), soundOf(song, start, end)])
    const seconds = String((end - start) / 1000)
    const ground = song.coverColor.replace('#', '0x')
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
  film.catch(() => films.delete(key))
  return film
}
