/** A friend's song in the place of a page: who has sent it, and what its visit counts for. */
import { logservClient } from '@/services/logserv'
import type { ClientSong } from '@/services/songMapper'
import { songKey } from '../player/playQueue'
import { type ShareExperience, useShareExperimentContext } from './useShareExperimentContext'

/** @param page as analytics name it */
export function useSongLanding(
  page: string,
  experience: ShareExperience = useShareExperimentContext(),
) {
  const { initializeInbound, ensureRootContext, logContext, reportingChannel } = experience
  let settled: Promise<unknown> = Promise.resolve()

  const track = (event: string, facts: object = {}) =>
    logservClient.track(event, { page, ...facts, ...logContext.value })

  return {
    experience,
    track,
    /** Resolves once the server has told, or can't be reached: the song plays meanwhile. */
    arrive: (query: Record<string, string>): Promise<unknown> =>
      (settled = initializeInbound(query).then(ensureRootContext)),
    /** The song is there, often before the server's word. Who has left by then is still counted. */
    async welcome(song: ClientSong, facts: object = {}): Promise<void> {
      await settled
      experience.persistLandingAttribution(song)
      track('share_landing_view', {
        action: 'share_landing_view',
        song_id: songKey(song),
        song_name: song.title,
        creator_id: song.creator?.id,
        share_entry_channel: reportingChannel.value,
        ...facts,
      })
    },
  }
}

export type SongLanding = ReturnType<typeof useSongLanding>
