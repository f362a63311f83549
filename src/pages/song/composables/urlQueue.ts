/** Reads a queue that another page passes in the address of the song's page. */
import { findSongIndex } from '@/composables/player/playQueue'
import { logservClient } from '@/services/logserv'
import type { ClientSong } from '@/services/songMapper'
import { addSong, findSong } from '@/services/songRecords'
import { parseJson, recordOf } from '@/utils/serverFields'

/** Returns undefined if the text is no list or doesn't contain the song, which then plays alone. */
export function readQueue(text: string, song: ClientSong): ClientSong[] | undefined {
  const list = parseJson(text)
  const facts = { page: 'song_detail_page', object_type: 'song', object_id: song.id }
  if (!Array.isArray(list)) {
    const error = 'no list'
    logservClient.track('song_detail_playlist_error', {
      action: 'playlist_parse_failed',
      error,
      ...facts,
    })
    return undefined
  }
  const records = list.filter((entry): entry is ClientSong => Boolean(recordOf(entry)?.id))
  if (findSongIndex(records, song) < 0) return undefined
  logservClient.track('song_detail_playlist_loaded', {
    action: 'playlist_parsed',
    playlist_length: records.length,
    ...facts,
  })
  return records.map(
    (record) => findSong(record.id) ?? addSong({ ...record, id: String(record.id) }),
  )
}
