/** The app's own sample films, made when first requested. */
import type { Local } from '../local'
import { encodeShot, joinShots } from '../media/film'
import { fileNamed, keepFile } from './files'
import type { FilmShot } from './film'
import { lookOf } from './looks'
import { type Preset, presetOf } from './presets'

/**
 * Builds a sample film from its preset: shotsOf lays out the shots, make encodes them and joins
 * them with a public song, and presetFilm keeps the result under a name. Scenes, moves and people
 * follow from the preset's id and the shot's position, not from chance.
 */
const moves = ['closer', 'left', 'away', 'right'] as const

function shotsOf({ id, scenes, light, lengths }: Preset): FilmShot[] {
  const person = lookOf('', `preset ${id}`)
  let at = 0
  // Lengths 3, 2, 3, 4 give shots at 0–3, 3–5, 5–8 and 8–12. Scenes repeat when there are more
  // shots than scenes, and every second shot shows the person.
  return lengths.map((length, index) => {
    const start = at
    at += length
    return {
      start,
      end: at,
      scene: scenes[index % scenes.length]!,
      light,
      move: moves[(id + index) % moves.length]!,
      ...(index % 2 === 1 && { person }),
    }
  })
}

async function make(local: Local, preset: Preset): Promise<Uint8Array> {
  const shots = shotsOf(preset)
  const options = { ratio: '9:16' as const, isSmall: local.pace === 0 }
  const encoded: Uint8Array[] = []
  // Shots are queued one by one, so that other jobs can use FFmpeg in between.
  for (const shot of shots) encoded.push(await encodeShot(shot, options))
  const songs = [...local.world.songs.values()].filter(({ isPublic }) => isPublic)
  // Spreads the presets over the songs: with 5 public songs, preset 2 gets position 14 % 5 = 4.
  const song = songs[(preset.id * 7) % songs.length]!
  return joinShots(encoded, { song, start: 0, end: shots.at(-1)!.end })
}

export function presetFilm(local: Local, id: number): Promise<Uint8Array> | undefined {
  const preset = presetOf(id)
  const name = `presets/${id}.mp4`
  const known = fileNamed(local, name)
  // A film already kept is returned as it is, so only the first request has to make it.
  if (known || !preset) return known
  keepFile(local, name, () => make(local, preset))
  return fileNamed(local, name)
}
