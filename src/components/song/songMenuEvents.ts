/** Analytics events of a song's menu. */
import { songNumber } from '@/composables/player/playQueue'
import { logservClient } from '@/services/logserv'
import type { ClientSong } from '@/services/songMapper'

export function trackSongAction(
  song: ClientSong,
  actionType: string,
  facts: Record<string, unknown> = {},
): void {
  // `facts` is spread last, so a key in it replaces the standard one of the same name.
  logservClient.track('song_more_menu_action', {
    action_type: actionType,
    song_name: song.title,
    object_type: 'song',
    object_id: songNumber(song),
    ...facts,
  })
}
