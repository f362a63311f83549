/** Reads this server's own media files by their addresses. */
import { storedBytes } from '../areas/objectStore'
import type { Local } from '../local'
import { clipOf } from '../media/clips'
import { drawCover } from '../media/covers'
import { pngOf } from '../media/png'
import { recordingOf } from '../media/recording'
import { presetFilm } from './presetFilms'

/**
 * Decides which addresses belong to this server and finds the bytes behind them. mediaBytes tries
 * stored files first, then makes sample films, clips, recordings or covers from the number in the
 * file name. The pattern demands https and a slash right after the domain, so a longer host that
 * merely begins with it doesn't match.
 */
const OWN = /^https:\/\/(?:[\w-]+\.)*qova\.example\//

export const isOwnMedia = (url: string): boolean => OWN.test(url)

/** Undefined if there is no such file. */
export async function mediaBytes(local: Local, url: string): Promise<Uint8Array | undefined> {
  const stored = storedBytes(local, url)
  if (stored) return stored
  // For a path such as songs/12.mp3, the folder is "songs" and parseInt reads 12 from the name.
  const [, folder, name = ''] = /^https:\/\/media\.[^/]+\/(.+)\/([^/?]+)/.exec(url) ?? []
  const song = local.world.songs.get(Number.parseInt(name))
  // Must come before the check for a song, since a preset's number needn't belong to one.
  if (folder === 'director/presets') return presetFilm(local, Number.parseInt(name))
  if (!song) return undefined
  if (folder === 'clips') return clipOf(song)
  if (folder === 'songs') return recordingOf(song.arrangement).whole()
  if (folder === 'covers') return pngOf(drawCover(song.id, song.cover))
  return undefined
}
