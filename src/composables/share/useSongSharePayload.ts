/** Builds what the phone shares from a page: the current song or list, counted in the share experiment. */
import { translate } from '@/locales/translate'
import type { SharePayload } from '@/runtime/lifecycle'
import { buildUrl } from '@/runtime/navigation'
import { logservClient } from '@/services/logserv'
import type { ClientSong } from '@/services/songMapper'
import { buildShareExperimentFields } from '@/utils/shareExperiment'
import { songKey } from '../player/playQueue'
import { getCachedSongRanking, type ShareRanking } from '../works/songStanding'
import { useAuth } from '../useAuth'
import { useInvite } from './useInvite'
import { buildSongShareTitle } from './shareTexts'
import { useShare } from './useShare'
import {
  isSongShareable,
  type ShareExperience,
  useShareExperimentContext,
} from './useShareExperimentContext'

interface SongShareOptions {
  /** Leaves the sharer's id out of the link, as for songs of the chart. */
  isAnonymous?: boolean
  ranking?: ShareRanking | null
  desc?: string
  /** The page's own facts for the event. */
  facts?: Record<string, unknown>
  /** The page's own event for a completed payload. */
  completedEvent?: string
}

/** @param page the page's name in analytics */
export function useSongSharePayload(
  page: string,
  experience: ShareExperience = useShareExperimentContext(),
) {
  const { currentUser } = useAuth()
  const { generateInvitePath } = useInvite()
  const { getActiveShareSong, getSharePlaylist, getPlaylistPayload } = useShare()

  function buildSongSharePayload(song: ClientSong, options: SongShareOptions = {}): SharePayload {
    const id = songKey(song)
    const { isAnonymous, ranking, desc, completedEvent } = options
    const title = buildSongShareTitle(song, ranking ?? getCachedSongRanking(id))
    const isReshare =
      isSongShareable(song) && experience.context.value?.assignmentSource === 'share_link'
    const outbound = isSongShareable(song) ? experience.createOutboundContext('wechat_chat') : null
    const link = buildUrl('/pages/song/share', { id, from: 'share' })
    const path = generateInvitePath(link, isAnonymous ? '' : currentUser.value?.id)
    const facts = {
      page,
      share_type: 'wechat_chat',
      song_id: id,
      song_name: song.title,
      share_title: title,
      creator_id: song.creator?.id,
      object_type: 'song',
      object_id: id,
      is_reshare: isReshare,
      path,
      ...options.facts,
      ...buildShareExperimentFields(outbound),
    }
    for (const event of ['share_payload_generated', ...(isReshare ? ['share_reshare'] : [])]) {
      logservClient.track(event, { action: event, ...facts })
    }
    if (completedEvent) {
      logservClient.track(completedEvent, { ...facts, deprecated_semantics: true })
    }
    return {
      title,
      path,
      imageUrl: song.coverUrl,
      desc: desc ?? translate('discovery.home.songwriting_slogan'),
    }
  }

  /** Returns the payload for the song or list that the user is sharing, or undefined if there is none. */
  function getSharePayload(options?: SongShareOptions): SharePayload | undefined {
    const list = getSharePlaylist()
    if (list) return getPlaylistPayload(list, currentUser.value?.id)
    const song = getActiveShareSong()
    return song && buildSongSharePayload(song, options)
  }

  return { experience, buildSongSharePayload, getSharePayload }
}
