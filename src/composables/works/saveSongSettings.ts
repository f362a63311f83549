/** Saves a song's visibility and permissions, for every switch that shows them. */
import { unwrap } from '@/services/base/unwrap'
import type { ClientSong } from '@/services/songMapper'
import { patchSong } from '@/services/songRecords'
import { songService } from '@/services/songService'
import { songNumber } from '../player/playQueue'

export interface SongSettings {
  isPublic?: boolean
  allowRemix?: boolean
}

const FIELDS = { isPublic: 'is_public', allowRemix: 'allow_remix' } as const
type Setting = keyof typeof FIELDS
const SETTINGS = Object.keys(FIELDS) as Setting[]

/** A song that becomes private can't be downloaded any more, and loses its pin. */
const HIDDEN = {
  allowDownload: false,
  isPinned: false,
  pinPosition: undefined,
  pinnedAt: undefined,
} satisfies Partial<ClientSong>

interface Saving {
  /** The saved settings. */
  saved: Partial<ClientSong> & Record<Setting, boolean>
  wanted: SongSettings
  done: Promise<void>
}

const running = new Map<string, Saving>()

const withLosses = (facts: SongSettings): Partial<ClientSong> =>
  facts.isPublic === false ? { ...facts, ...HIDDEN } : facts

async function send(song: ClientSong, saving: Saving): Promise<void> {
  const { saved, wanted } = saving
  try {
    for (;;) {
      const news = SETTINGS.filter(
        (name) => wanted[name] !== undefined && wanted[name] !== saved[name],
      )
      if (!news.length) return
      const sent: SongSettings = Object.fromEntries(news.map((name) => [name, wanted[name]]))
      const body: Record<string, unknown> = Object.fromEntries(
        news.map((name) => [FIELDS[name], wanted[name]]),
      )
      if (sent.isPublic === false) body.allow_download = false
      unwrap(await songService.update(songNumber(song), body))
      Object.assign(saved, withLosses(sent))
    }
  } finally {
    running.delete(song.id)
    patchSong(song.id, saved)
  }
}

/**
 * Shows the new settings at once, then saves them. Each song has one save at a time, and the last choice
 * wins. If the server refuses, the song gets all its old values back, including its pin, and the promise
 * rejects with the reason.
 */
export function saveSongSettings(song: ClientSong, wanted: SongSettings): Promise<void> {
  const { isPublic, allowRemix, allowDownload, isPinned, pinPosition, pinnedAt } = song
  const earlier = running.get(song.id)
  patchSong(song.id, withLosses(wanted))
  if (earlier) {
    Object.assign(earlier.wanted, wanted)
    return earlier.done
  }
  const saving: Saving = {
    saved: { isPublic, allowRemix, allowDownload, isPinned, pinPosition, pinnedAt },
    wanted: { ...wanted },
    done: Promise.resolve(),
  }
  running.set(song.id, saving)
  return (saving.done = send(song, saving))
}
