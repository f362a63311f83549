/** The data that the phone shares for the page of a song. */
import { songKey, songNumber } from '@/composables/player/playQueue'
import { useSongSharePayload } from '@/composables/share/useSongSharePayload'
import { loadSongStanding } from '@/composables/works/songStanding'
import { useAnalytics } from '@/composables/player/useAnalytics'
import { useMinorMode } from '@/composables/useMinorMode'
import { usePlayer } from '@/composables/player/usePlayer'
import { translate } from '@/locales/translate'
import type { SharePayload } from '@/runtime/lifecycle'
import { logservClient } from '@/services/logserv'
import { defaultSongCoverUrl } from '@/utils/mediaUrls'
import { withinTime } from '@/utils/withinTime'

const PAGE = 'song_detail_page'
/** ms */
const RANKING_IS_SLOW_AFTER = 1_500

/**
 * Builds what is shared and tracks the start of sharing on the way. The payload gets the event
 * name for the completed share, which pairs with the one tracked here.
 */
export async function buildSongPagePayload(): Promise<SharePayload> {
  // Comes first, so in minor mode no song is shared and nothing is tracked.
  if (useMinorMode().isEnabled.value) return { title: 'QOVA', path: '/pages/discover/index' }
  const song = usePlayer().currentSong.value
  if (!song) return { title: '', path: '' }
  logservClient.track('song_detail_share_initiated', {
    action: 'share_click',
    page: PAGE,
    share_type: 'wechat_chat',
    song_id: songKey(song),
    song_name: song.title,
    object_type: 'song',
    object_id: songKey(song),
  })
  const id = songNumber(song)
  // The count is not awaited, so it can't delay the sharing. A song without a number isn't
  // counted.
  if (id) void useAnalytics().trackShareCount(id, 'friend')
  // The ranking is an extra. If it fails, `standing` is null and the payload is built without it.
  const standing = await withinTime(loadSongStanding(id), RANKING_IS_SLOW_AFTER).catch(() => null)
  const value1 = song.styles || translate('song.download.music')
  const payload = useSongSharePayload(PAGE).buildSongSharePayload(song, {
    ranking: standing?.share,
    desc: translate('song.detail.creation_share_caption', { value1 }),
    completedEvent: 'song_detail_share_completed',
  })
  // Fills in the default cover, so that the shared card has a picture even if the payload brings
  // none.
  return { ...payload, imageUrl: payload.imageUrl || defaultSongCoverUrl }
}
